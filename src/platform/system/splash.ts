/**
 * What covers the start until a page shows itself. It can hold the way in, which is then open before the app's own scripts have
 * come.
 */
const splash = () => document.getElementById('splash')

export function offerWayIn(text: string) {
  const way = document.createElement('button')
  way.className = 'countdown'
  way.textContent = text
  way.onclick = () => {
    splash()!.dataset.taken = 'true'
    way.remove()
  }
  splash()?.append(way)
}

export const wayTaken = () => !!splash()?.dataset.taken

export const hideSplash = () => splash()?.remove()
