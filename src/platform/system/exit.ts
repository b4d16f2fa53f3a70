import { historySettled } from '../navigation/history'
import { plugins, shell } from './shell'

/** Ends the app. A browser window that can't be closed becomes blank. On iPhones only the user can end an app. */
export async function quit() {
  if (shell === 'ios') return
  if (shell) return (await plugins()).exitApp()
  await historySettled()
  window.close()
  location.replace('about:blank')
}

export async function restart() {
  await historySettled()
  location.reload()
}
