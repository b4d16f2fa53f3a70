import { computed, inject, nextTick, onMounted, onUnmounted, watch, type Ref } from 'vue'
import { decoded, parseUrl } from '@/shared/addresses'
import { backInFrame, pressBack } from './navigation/backKey'
import { withIndicator } from './dialogs'
import { PhoneError } from './errors'
import { announce } from './events'
import { isInFront, hybridPage } from './navigation/findView'
import { pendingStepsBack } from './navigation/history'
import { drop, joinPending } from './lists'
import { copy, settings } from './settings'
import {
  createPage,
  urgentPageClosed,
  transition,
  overlays,
  pages,
  removePage,
  tabKey,
  topPage,
  usePlace,
  type BackHandler,
  type Overlay,
  type Page,
} from './navigation/stack'

/**
 * The stack of pages of the newer layer, each of which fills the screen. `src/routes.ts` lists their routes. A page may contain
 * web views, which show the pages of the hybrid layer: see `views.ts`. Outside `src/platform` the app uses the folder
 * `navigation` only through these two files, except that `main.ts` mounts `PageStack.vue`.
 *
 * Parameters are copied as JSON, so a whole record can be handed to a page. Parameters from a link are always strings.
 */

export { frontSignal, hybridPage, rememberFront } from './navigation/findView'
export {
  urgentPageClosed,
  urgentPageShows,
  remount,
  pageKey,
  pages,
  removePage,
  tabKey,
  topPage,
  usePlace,
  viewKey,
  type Page,
} from './navigation/stack'

/**
 * The parameters of each page, by its address. Addresses of hybrid pages begin after `/hybrid/html/pages/`. Each area declares
 * the parameters of its pages in its `params.ts`. Pages that aren't declared take none.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageParams {}

/** What each page returns that is opened to pick something, by the same addresses. `api/opening/pickers.ts` opens such pages. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PagePicks {}

/** An address in the form that `PageParams` uses. */
type Named<A> = A extends `${infer Page}.html` ? Named<Page> : A extends `/hybrid/html/pages/${infer Page}` ? Page : A

/** The parameters of the page at that address. An address that is only known at run time allows any. */
export type ParamsOf<A extends string> =
  Record<never, never> extends Record<A, unknown>
    ? object
    : Named<A> extends keyof PageParams
      ? PageParams[Named<A>]
      : { nothing?: never }

/** The last argument of a function that opens the page. It is required if the page has a required parameter. */
export type Given<A extends string> = object extends ParamsOf<A> ? [params?: ParamsOf<A>] : [params: ParamsOf<A>]

/** The parameters that the calling page gets. `P` is the page's address or the parameters' type. */
export type Taken<P> = P extends keyof PageParams ? PageParams[P] : P

/** The routes of the open pages, the lowest first. */
export const stack = computed(() => pages.map(page => page.route))

/** How often `startAt` has replaced all pages. */
let starts = 0

/**
 * Opens a page on top, but not before an urgent page, such as a call, has closed. The new page doesn't open if `startAt` was
 * called while it loaded; nor, unless it is urgent itself, if the user has gone back meanwhile.
 */
export function open(route: string, params?: object) {
  const start = starts
  const below = pages.findLast(({ options }) => !options.urgent)
  return openOnce(route, params, 'open', async page => {
    await urgentPageClosed()
    if (start !== starts || (below?.wasLeft && !page.options.urgent)) return
    transition.value = pages.length ? 'open' : 'none'
    pages.push(page)
  })
}

/** Replaces the page on top. If that page closes before the new one has loaded, nothing opens. */
export function replace(route: string, params?: object) {
  const old = topPage()
  return openOnce(route, params, 'replace', page => {
    transition.value = 'none'
    if (!old) pages.push(page)
    else if (pages.includes(old)) pages.splice(pages.indexOf(old), 1, page)
  })
}

/** Closes all pages except those that `stays` selects, and opens the new one below them. */
export const startAt = (route: string, params?: object, stays: (page: Page) => boolean = () => false) =>
  openOnce(route, params, 'startAt', page => {
    starts++
    transition.value = 'none'
    pages.splice(0, pages.length, page, ...pages.filter(stays))
  })

const opening = new Map<string, Promise<void>>()

/**
 * Loads a page and puts it on the stack by calling `place`. If an earlier call is still loading the same page, returns that
 * call's promise, so that the page opens once.
 */
function openOnce(route: string, params: object = {}, way: string, place: (page: Page) => unknown) {
  const key = JSON.stringify([way, route, params])
  return joinPending(opening, key, () => loadPage(route, params, place))
}

async function loadPage(address: string, params: object, place: (page: Page) => unknown) {
  const { url, param = {} } = parseUrl(address)
  if (!Object.hasOwn(settings.routes, url)) throw new PhoneError('missing', url)
  const { load, ...options } = settings.routes[url]
  const { default: component } = await load().catch(() => {
    throw new PhoneError('unavailable', url)
  })
  // The browser's history can't take an entry for the new page while it steps back.
  await pendingStepsBack()
  await place(createPage(url, component, options, { ...decodedQuery(param), ...copy(params) }))
  await nextTick()
}

const decodedQuery = (query: Record<string, string>) =>
  Object.fromEntries(Object.entries(query).map(([name, text]) => [name, decoded(text)]))

/**
 * Opens a page that a link, a message or a server's page names. The home page, which has the tabs, is never opened
 * twice: if it is open, all pages above it close.
 */
export async function openOrGoHome(route: string, params?: object) {
  const isHome = parseUrl(route).url === settings.home
  if (isHome) await urgentPageClosed()
  const index = isHome ? pages.findIndex(page => page.route === settings.home) : -1
  return index < 0 ? withIndicator(open(route, params)) : back(pages.length - 1 - index)
}

/** Closes the topmost `count` pages, but never the first one. If only one page is open, goes to the home page instead. */
export async function back(count = 1) {
  if (pages.length === 1) return goHome()
  transition.value = 'back'
  pages.splice(Math.max(1, pages.length - count))
}

async function goHome() {
  if (topPage()?.route !== settings.home) await startAt(settings.home)
}

/** For the arrow of a title bar. Does the same as the back key, except that it never leaves the app. */
export function pressBackArrow() {
  const press = () => pressBack('arrow', goHome)
  if (!backInFrame(press)) press()
}

/** Whether the address, with or without a query, is a route or a page of the hybrid layer. */
export const exists = (address: string) => Object.hasOwn(settings.routes, parseUrl(address).url) || !!hybridPage(address)

export function usePage<P extends keyof PageParams | object = Record<string, string>>() {
  const { page, view } = usePlace()
  return {
    params: page.params as Taken<P>,
    signal: page.ending.signal,
    /** Closes the page, or the web view that the caller is in. */
    leave: () => (view ? view.close() : pages.length === 1 && pages[0] === page ? goHome() : removePage(page)),
    toTop: () => page.element.value?.scrollTo({ top: 0, behavior: 'smooth' }),
  }
}

const useOnTop = () => {
  const { page } = usePlace()
  return () => topPage() === page
}

/**
 * Returns a function that tells whether the calling component is visible: no other page or view covers it, and its tab is
 * selected.
 */
export function useInFront() {
  const { page, view } = usePlace()
  const isSelected = inject(tabKey, () => true)
  return () => isSelected() && isInFront(page, view)
}

/** The handler runs after the page was first drawn, and each time the pages over it have closed. */
export function onShown(handler: () => void) {
  const onTop = useOnTop()
  let ended = false
  onMounted(() => setTimeout(() => !ended && onTop() && handler()))
  onUnmounted(() => (ended = true))
  onReturned(handler)
}

/** The handler runs each time the pages over this one have closed. */
export function onReturned(handler: () => void) {
  watch(useOnTop(), shown => shown && handler(), { flush: 'post' })
}

/** The handler runs each time another page opens over this one. */
export function onHidden(handler: () => void) {
  watch(useOnTop(), shown => shown || handler(), { flush: 'post' })
}

/**
 * Calls `load` when the user pulls the page down, on routes with the option `pullDown`. The indicator shows until the promise
 * settles or `tab` changes.
 */
export function onPulledDown(load: () => Promise<unknown>, tab = () => '') {
  let hideIndicator = () => {}
  watch(tab, () => hideIndicator())
  usePlace().page.onPulledDown = () => {
    // Retries whatever else has failed to load on the page.
    announce('triedAgain')
    return Promise.race([load(), new Promise<void>(resolve => (hideIndicator = resolve))])
  }
}

/** The handler runs before the back key closes the page or view. If it returns true, that stays open. */
export function onBack(handler: BackHandler) {
  const { page, view } = usePlace()
  const { backHandlers } = view ?? page
  backHandlers.push(handler)
  onUnmounted(() => drop(backHandlers, handler))
}

/**
 * For pickers and the like: while `shown` is true, the back key only sets it to false. Returns the element of the page or view,
 * into which the picker should be teleported.
 */
export function useOverlay(shown: Ref<boolean>) {
  const { page, view } = usePlace()
  const overlay: Overlay = { page, view, close: () => (shown.value = false) }
  const end = () => void overlays.delete(overlay)
  watch(shown, open => (open ? overlays.add(overlay) : end()), { immediate: true })
  onUnmounted(end)
  return computed(() => (view ?? page).element.value ?? undefined)
}
