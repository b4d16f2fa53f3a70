/**
 * The splash screen covers the start until a page is ready. Its button works even before the app's own scripts have
 * loaded.
 */
const splash = () => document.getElementById('splash')

export function offerWayIn(text: string) {
  if (wayTaken()) return
  const way = document.createElement('button')
  way.className = 'countdown'
  way.textContent = text
  way.onclick = () => {
    splash()!.dataset.taken = 'true'
    way.remove()
  }
  splash()?.append(way)
}

const SKIPPED = 'skipsSplash'

/** The next start in this window shows no advert. */
export const skipSplash = () => sessionStorage.setItem(SKIPPED, '1')

export const wayTaken = () => !!splash()?.dataset.taken || !!sessionStorage.getItem(SKIPPED)

export function hideSplash() {
  splash()?.remove()
  sessionStorage.removeItem(SKIPPED)
}
