import { computed } from 'vue'
import { closeTopDialog, dialogs } from '../dialogs'
import { quit } from '../system/exit'
import { frontView } from './findView'
import { mirrorDepth, stepBack } from './history'
import { outermost, overlays, pages, removePage, topPage, type BackHandler, type ShownView } from './stack'

/** The topmost overlay of the top page, unless a web view lies over it. */
function topOverlay() {
  const page = topPage()
  const front = frontView(page)
  const view = front && outermost(front)
  return [...overlays].findLast(
    overlay => overlay.page === page && (overlay.view ? outermost(overlay.view) === view : !view?.liesOverPage),
  )
}

/** The back handlers of a view and of those around it, the innermost last. */
const handlersOf = (view?: ShownView): BackHandler[] => (view ? [...handlersOf(view.parent), ...view.backHandlers] : [])

/** Calls the handlers, the last one first. Returns true as soon as one keeps its page or view open. */
async function runBackHandlers(handlers: BackHandler[]) {
  for (const handler of [...handlers].reverse()) if (await handler()) return true
  return false
}

/**
 * Handles the back key and the arrow of a title bar: closes the topmost dialog, else the topmost overlay, web view or page. On
 * the last page the back key leaves the app, and the arrow calls `leaveLast`.
 */
export async function pressBack(by: 'key' | 'arrow', leaveLast: () => void) {
  if (closeTopDialog()) return
  const page = topPage()
  if (!page) return
  const overlay = topOverlay()
  if (overlay) return overlay.close()
  const view = frontView(page)
  if (await runBackHandlers(view ? handlersOf(view) : page.backHandlers)) return
  // While the handlers were running, another press may have closed the page.
  if (page !== topPage() || view !== frontView(page)) return
  const isCovered = page.openedViews.length > 0
  // Once the page's own web view has closed, the last view over it counts as the page.
  const isLast = pages.length === 1 && page.openedViews.length <= (page.ownViewClosed ? 1 : 0)
  if (isLast && by === 'key') quit()
  else if (view && isCovered) outermost(view).close()
  else if (isLast) leaveLast()
  else {
    // What the page was still opening then stays closed.
    page.wasLeft = true
    removePage(page)
  }
}

/** In ms. A site that redirects has loaded the next page within this time. */
const REDIRECT_TIME = 8000

/**
 * Goes back within the iframe in front, if that may have navigated; only the browser knows whether it has. Some sites then
 * redirect the user to the page that they have just left. As nobody could ever leave such a site, `leave` is called then.
 */
export function backInFrame(leave: () => void) {
  const view = frontView(topPage())
  const frame = !dialogs.value.length && !topOverlay() && view?.frame
  // A view with `closesWhole` closes at once, even if its iframe has navigated.
  if (!frame || outermost(view).closesWhole || (pages.length === 1 && frame.loads < 2)) return false
  const { loads } = frame
  const pressedAt = Date.now()
  // If the iframe navigates again without having got the focus, nobody has tapped in it: it was redirected.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  frame.onLoad = () => {
    if (frame.loads < loads + 2) return
    frame.onLoad = undefined
    const isRedirect = Date.now() < pressedAt + REDIRECT_TIME && !(document.activeElement instanceof HTMLIFrameElement)
    if (isRedirect && frontView(topPage()) === view) leave()
  }
  stepBack()
  return true
}

/** How many pages, opened views, overlays and dialogs lie over the first page. */
const depth = computed(
  () =>
    Math.max(0, pages.length - 1) +
    pages.reduce((sum, page) => sum + page.openedViews.length, 0) +
    overlays.size +
    dialogs.value.length,
)

/** Calls `onPress` when the user presses the browser's back button. */
export const watchBackButton = (onPress: () => void) => mirrorDepth(() => depth.value, onPress)
