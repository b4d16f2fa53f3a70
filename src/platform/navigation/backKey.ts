import { computed } from 'vue'
import { closeTopDialog, dialogs } from '../dialogs'
import { quit } from '../system/exit'
import { foremost } from './findView'
import { mirrorDepth, stepBack } from './history'
import { outermost, overlays, pages, removePage, topPage, type Hold, type ShownView } from './stack'

/** The back key closes the topmost dialog, else the topmost overlay, web view or page. */

/** The overlay that the back key closes first. Overlays below a view that was opened later don't count. */
function topOverlay() {
  const page = topPage()
  const last = foremost(page)
  const view = last && outermost(last)
  return [...overlays].findLast(
    overlay => overlay.page === page && (overlay.view ? outermost(overlay.view) === view : !view?.over),
  )
}

/** Inner views are asked before outer ones. */
const holdsOf = (view?: ShownView): Hold[] => (view ? [...holdsOf(view.within), ...view.holds] : [])

async function held(holds: Hold[]) {
  for (const hold of [...holds].reverse()) if (await hold()) return true
  return false
}

/** Handles the back key and the arrow of a title bar. The arrow never leaves the app. */
export async function pressBack(by: 'key' | 'arrow', leaveLast: () => void) {
  if (closeTopDialog()) return
  const page = topPage()
  if (!page) return
  const overlay = topOverlay()
  if (overlay) return overlay.close()
  const view = foremost(page)
  if (await held(view ? holdsOf(view) : page.holds)) return
  // While the page was asked, another press may have closed it.
  if (page !== topPage() || view !== foremost(page)) return
  const covered = page.opened.length > 0
  const last = pages.length === 1 && page.opened.length <= (page.emptied ? 1 : 0)
  if (last && by === 'key') quit()
  else if (view && covered) outermost(view).close()
  else if (last) leaveLast()
  else {
    page.left = true
    removePage(page)
  }
}

/** In ms. Within this time a site that redirects has loaded its next page. */
const FORWARDED = 8000

/**
 * Goes back within the iframe in front, if it may have navigated: only the browser knows whether it has. Some sites then redirect
 * to the page that the user has just left. Since these could never be left, `leave` is called.
 */
export function backInFrame(leave: () => void) {
  const view = foremost(topPage())
  const frame = !dialogs.value.length && !topOverlay() && view?.frame
  if (!frame || outermost(view).closesWhole || (pages.length === 1 && frame.loads < 2)) return false
  const { loads } = frame
  const pressed = Date.now()
  // A tap in the frame focuses it again. Without one, the next navigation is a redirect.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  frame.loaded = () => {
    if (frame.loads < loads + 2) return
    frame.loaded = undefined
    const byItself = Date.now() < pressed + FORWARDED && !(document.activeElement instanceof HTMLIFrameElement)
    if (byItself && foremost(topPage()) === view) leave()
  }
  stepBack()
  return true
}

const depth = computed(
  () =>
    Math.max(0, pages.length - 1) +
    pages.reduce((sum, page) => sum + page.opened.length, 0) +
    overlays.size +
    dialogs.value.length,
)

export const followHistory = (pressed: () => void) => mirrorDepth(() => depth.value, pressed)
