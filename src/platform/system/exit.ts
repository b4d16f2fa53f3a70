import { historyRests } from '../navigation/history'
import { plugins, shell } from './shell'

/** Leaves the app: closes its window, or leaves it blank where the browser keeps it open. Only people end an iPhone's app. */
export async function quit() {
  if (shell === 'ios') return
  if (shell) return (await plugins()).exitApp()
  await historyRests()
  window.close()
  location.replace('about:blank')
}

export async function restart() {
  await historyRests()
  location.reload()
}
