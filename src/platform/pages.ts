import { computed, inject, nextTick, onMounted, onUnmounted, watch, type Ref } from 'vue'
import { decoded, parseUrl } from '@/shared/addresses'
import { backInFrame, pressBack } from './navigation/backKey'
import { PhoneError } from './errors'
import { announce } from './events'
import { isInFront, packagePage } from './navigation/findView'
import { stepsUnderWay } from './navigation/history'
import { drop } from './lists'
import { copy, settings } from './settings'
import {
  createPage,
  interruptionOver,
  move,
  overlays,
  pages,
  removePage,
  tabKey,
  topPage,
  usePlace,
  type Hold,
  type Overlay,
  type Page,
} from './navigation/stack'

/**
 * The stack of pages of the newer layer, each of which fills the screen. `src/routes.ts` lists their routes. A page may contain web
 * views, which show the pages of the hybrid layer: see `views.ts`. The rest of the app uses `navigation/` through these two files;
 * only `main.ts` imports `PageStack.vue`, to mount it.
 *
 * Parameters are copied as JSON, so a whole record can be handed to a page. Parameters that come from a link are all texts.
 */

export { frontSignal, packagePage } from './navigation/findView'
export {
  interrupted,
  makeAnew,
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
 * The parameters of each page, by its address. Addresses of hybrid pages begin after `/hybrid/html/pages/`. Each area declares the
 * parameters of its pages in its `params.ts`. Pages that aren't declared take none.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageParams {}

/** What a page that is opened to pick something hands back, by the same addresses: see `api/opening/pickers.ts`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PagePicks {}

type Named<A> = A extends `${infer Page}.html` ? Named<Page> : A extends `/hybrid/html/pages/${infer Page}` ? Page : A

/** The parameters of the page at that address. An address that is only known at run time allows any. */
export type ParamsOf<A extends string> =
  Record<never, never> extends Record<A, unknown>
    ? object
    : Named<A> extends keyof PageParams
      ? PageParams[Named<A>]
      : { nothing?: never }

/** The last argument of an opener. It is required if the page has a required parameter. */
export type Given<A extends string> = object extends ParamsOf<A> ? [params?: ParamsOf<A>] : [params: ParamsOf<A>]

/** The parameters of the calling page, which gives its address or their type. */
export type Taken<P> = P extends keyof PageParams ? PageParams[P] : P

/** The routes of the open pages, the lowest first. */
export const stack = computed(() => pages.map(page => page.route))

let starts = 0

/**
 * Opens a page on top, but not before an urgent page has closed. It doesn't open at all if `startAt` was called while it loaded, or
 * if the user has gone back meanwhile and it isn't urgent itself.
 */
export function open(route: string, params?: object) {
  const start = starts
  const below = pages.findLast(({ options }) => !options.urgent)
  return bring(route, params, 'open', async page => {
    await interruptionOver()
    if (start !== starts || (below?.left && !page.options.urgent)) return
    move.value = pages.length ? 'open' : 'none'
    pages.push(page)
  })
}

/** Replaces the page that is on top now. If that closes before the new one has loaded, nothing opens. */
export function replace(route: string, params?: object) {
  const old = topPage()
  return bring(route, params, 'replace', page => {
    move.value = 'none'
    if (!old) pages.push(page)
    else if (pages.includes(old)) pages.splice(pages.indexOf(old), 1, page)
  })
}

/** Opens the page as the only one, or below those open pages that `stays` selects. */
export const startAt = (route: string, params?: object, stays: (page: Page) => boolean = () => false) =>
  bring(route, params, 'startAt', page => {
    starts++
    move.value = 'none'
    pages.splice(0, pages.length, page, ...pages.filter(stays))
  })

const opening = new Map<string, Promise<void>>()

/** Opening the same page again while it loads returns the first opening. */
function bring(route: string, params: object = {}, way: string, place: (page: Page) => unknown) {
  const key = JSON.stringify([way, route, params])
  const begun = opening.get(key) ?? build(route, params, place).finally(() => opening.delete(key))
  opening.set(key, begun)
  return begun
}

async function build(address: string, params: object, place: (page: Page) => unknown) {
  const { url, param = {} } = parseUrl(address)
  if (!Object.hasOwn(settings.routes, url)) throw new PhoneError('missing', url)
  const { load, ...options } = settings.routes[url]
  const { default: component } = await load().catch(() => {
    throw new PhoneError('unavailable', url)
  })
  await stepsUnderWay()
  await place(createPage(url, component, options, { ...decodedQuery(param), ...copy(params) }))
  await nextTick()
}

const decodedQuery = (query: Record<string, string>) =>
  Object.fromEntries(Object.entries(query).map(([name, text]) => [name, decoded(text)]))

/**
 * Opens a page that a link, a message or a server's page names. The tab shell is never opened twice: if it is open, all pages above
 * it close.
 */
export async function bringUp(route: string, params?: object) {
  const isHome = parseUrl(route).url === settings.home
  if (isHome) await interruptionOver()
  const place = isHome ? pages.findIndex(page => page.route === settings.home) : -1
  return place < 0 ? open(route, params) : back(pages.length - 1 - place)
}

/** Goes back, at most to the first page. From the only page it goes home. */
export async function back(count = 1) {
  if (pages.length === 1) return goHome()
  move.value = 'back'
  pages.splice(Math.max(1, pages.length - count))
}

async function goHome() {
  if (topPage()?.route !== settings.home) await startAt(settings.home)
}

/** For the arrow of a title bar. Does the same as the back key, but never leaves the app. */
export function askBack() {
  const press = () => pressBack('arrow', goHome)
  if (!backInFrame(press)) press()
}

/** Whether the address, with or without a query, is a route or a page of the hybrid layer. */
export const exists = (address: string) => Object.hasOwn(settings.routes, parseUrl(address).url) || !!packagePage(address)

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

/** The returned function tells whether the caller can be seen: no other page or view covers it, and its tab is selected. */
export function useInFront() {
  const { page, view } = usePlace()
  const isSelected = inject(tabKey, () => true)
  return () => isSelected() && isInFront(page, view)
}

/** Runs after the page was first drawn, and each time it is uncovered. */
export function onShown(handler: () => void) {
  const onTop = useOnTop()
  let ended = false
  onMounted(() => setTimeout(() => !ended && onTop() && handler()))
  onUnmounted(() => (ended = true))
  onReturned(handler)
}

/** Runs each time the page is uncovered. */
export function onReturned(handler: () => void) {
  watch(useOnTop(), shown => shown && handler(), { flush: 'post' })
}

export function onHidden(handler: () => void) {
  watch(useOnTop(), shown => shown || handler(), { flush: 'post' })
}

/** Sets what a pull-down reloads, on routes with `pullDown`. The indicator shows until the promise settles or `tab` changes. */
export function onPulled(load: () => Promise<unknown>, tab = () => '') {
  let leave = () => {}
  watch(tab, () => leave())
  usePlace().page.pulled = () => {
    announce('triedAgain')
    return Promise.race([load(), new Promise<void>(resolve => (leave = resolve))])
  }
}

/** Called before the back key closes the page or view, the latest handler first. `true` keeps it open. */
export function onBack(hold: Hold) {
  const { page, view } = usePlace()
  const { holds } = view ?? page
  holds.push(hold)
  onUnmounted(() => drop(holds, hold))
}

/**
 * For pickers and the like: while `shown` is true, the back key sets it to false and does nothing else. Returns the element of the
 * page or view, into which the overlay should be teleported.
 */
export function useOverlay(shown: Ref<boolean>) {
  const { page, view } = usePlace()
  const overlay: Overlay = { page, view, close: () => (shown.value = false) }
  const end = () => void overlays.delete(overlay)
  watch(shown, open => (open ? overlays.add(overlay) : end()), { immediate: true })
  onUnmounted(end)
  return computed(() => (view ?? page).element.value ?? undefined)
}
