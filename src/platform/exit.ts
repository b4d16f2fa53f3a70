import { historyRests } from './history'

/** Leaves the app: closes its window, or leaves it blank where the browser keeps it open. */
export async function quit() {
  await historyRests()
  window.close()
  location.replace('about:blank')
}

export async function restart() {
  await historyRests()
  location.reload()
}
