/**
 * The splash screen, which may show an advert, covers the app until the first page is ready. Its button to skip the advert works
 * even before the app's own scripts have loaded.
 */
const splash = () => document.getElementById('splash')

/** Adds a button to the splash screen. A tap on it skips the advert. */
export function offerSkip(text: string) {
  if (isAdvertSkipped()) return
  const button = document.createElement('button')
  button.className = 'countdown'
  button.textContent = text
  button.onclick = () => {
    splash()!.dataset.skipped = 'true'
    button.remove()
  }
  splash()?.append(button)
}

const SKIPS_NEXT = 'skipsSplash'

/** The next start in this window shows no advert. */
export const skipSplash = () => sessionStorage.setItem(SKIPS_NEXT, '1')

/** Whether the user has skipped the advert, or this start shows none. */
export const isAdvertSkipped = () => !!splash()?.dataset.skipped || !!sessionStorage.getItem(SKIPS_NEXT)

export function hideSplash() {
  splash()?.remove()
  sessionStorage.removeItem(SKIPS_NEXT)
}
