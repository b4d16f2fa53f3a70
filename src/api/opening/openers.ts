import { toast, withIndicator } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { exists, open, replace, type Given, type ParamsOf } from '@/platform/pages'
import { open as openView, type Opening } from '@/platform/views'
import { baseUrl } from '@/settings'
import { isWeb } from '@/shared/addresses'

/**
 * Functions that open pages. They show an error message themselves. If the installed version lacks the page, they offer an update.
 *
 * - `openRoute`: a route of the newer layer; `replaceRoute`: the same, in place of the page on top
 * - `openHosted`: a page of the hybrid layer ("/hybrid/html/pages/my/car-1") or the main server, from the newer layer
 * - `openWindow`: the same, over a hybrid page ("my/car-1" will do)
 * - `openPicker` (`pickers.ts`): a page of either layer, for what the user picks there
 *
 * And in `targets.ts`, for what others name:
 *
 * - `openOutsidePage`: an outside site, under a title bar
 * - `openEntry`: a menu entry as the server sends it
 * - `openTarget`: what an advert or an article names; sign-in, certification, permission, disclaimer and fallback come with it
 * - `jumpPage`: what a link or a message from outside names, unless only the app itself may open it
 */

/** The route that shows a page of the hybrid layer on the whole screen. */
export const HYBRID_ROUTE = '/pages/WebviewTemplateNoHeader'

/** The address of a page of the main server. The parameter `_t` keeps browsers from taking the page out of their cache. */
export const serverPage = (page: string, time = Date.now()) => `${baseUrl}static/h5/page/${page}.html?_t=${time}`

/** The code for updates is loaded on demand, to keep the start small. */
const offerUpdate = () =>
  import('../update').then(
    ({ showUpdateTip }) => void showUpdateTip(),
    () => void toast('请先更新版本'),
  )

export function showOpenFault(fault: unknown) {
  if (fault instanceof PhoneError && fault.code === 'missing') return offerUpdate()
  toast('网络错误！')
}

/** Until the page opens, the one in front takes no taps: they would open a second page. */
export const openRoute = <A extends string>(route: A, ...[params]: Given<A>) =>
  withIndicator(open(route, params)).catch(showOpenFault)

/** Replaces the top page, so that the back key skips it. For sent forms and finished steps. */
export const replaceRoute = <A extends string>(route: A, ...[params]: Given<A>) => replace(route, params).catch(showOpenFault)

/** A page of the hybrid layer or the main server, from the newer layer. */
export function openHosted<A extends string>(address: A, ...[extras]: Given<A>) {
  const link = address.trim()
  return exists(link) || isWeb(link) ? openRoute(HYBRID_ROUTE, { link, extras }) : offerUpdate()
}

type WindowArgs<A extends string> =
  object extends ParamsOf<A> ? [opening?: Opening<ParamsOf<A>>] : [opening: Opening<ParamsOf<A>> & { extras: ParamsOf<A> }]

/** Opens a page over the current one of the hybrid layer. If it is open there already, it comes to the front. */
export const openWindow = <A extends string>(address: A, ...[opening]: WindowArgs<A>) =>
  openView(address, { waiting: '正在加载...', ...opening }).catch(showOpenFault)
