/**
 * The splash screen covers the start until a page is ready. Its button works even before the app's own scripts have
 * loaded.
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
