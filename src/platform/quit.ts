/** Leaves the app: closes its window, or leaves it blank where the browser keeps it open. */
export function quit() {
  window.close()
  location.replace('about:blank')
}
