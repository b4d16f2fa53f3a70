import { computed, nextTick, onMounted, onUnmounted, watch, type Ref } from 'vue'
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
  topPage,
  usePlace,
  type Hold,
  type Overlay,
  type Page,
} from './navigation/stack'

/**
 * The newer layer: pages that each fill the screen, in a stack. A route of `src/routes.ts` names each. `onShown` runs after the
 * first drawing and whenever the page is uncovered, `onReturned` only when it is uncovered. A page may hold web views, in which the
 * pages of the hybrid layer stand: see `views.ts`.
 *
 * What is handed to a page, a view or an event is plain data and a copy, so whole records travel so, never in an address. What a
 * link brings is text.
 */

/**
 * What pages are opened with, by their addresses: of the newer layer whole, of the hybrid layer from its folder of pages on. Each
 * area says it of its own, in its `params.ts`. Pages that aren't named take nothing.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageParams {}

type Named<A> = A extends `${infer Page}.html` ? Named<Page> : A extends `/hybrid/html/pages/${infer Page}` ? Page : A

/** What the page of that address takes. Of one that is put together as the app runs, nobody knows. */
export type ParamsOf<A extends string> =
  Record<never, never> extends Record<A, unknown>
    ? object
    : Named<A> extends keyof PageParams
      ? PageParams[Named<A>]
      : { nothing?: never }

/** The last argument of an opener: it can't be left out where the page needs something. */
export type Given<A extends string> = object extends ParamsOf<A> ? [params?: ParamsOf<A>] : [params: ParamsOf<A>]

/** What a page says of itself: its address, or plainly what it takes. */
export type Taken<P> = P extends keyof PageParams ? PageParams[P] : P

/** Routes, from the bottom up. */
export const stack = computed(() => pages.map(page => page.route))

let starts = 0

/**
 * Opens a page on top, but never over an urgent one. It is dropped if `startAt` was called while it loaded,
 * or if the user has gone back meanwhile, unless it is urgent itself.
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

/** As the only page, or below those that `stays` names. */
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

/** Goes back, at most to the first page. From the only page it goes home. */
export async function back(count = 1) {
  if (pages.length === 1) return goHome()
  move.value = 'back'
  pages.splice(Math.max(1, pages.length - count))
}

async function goHome() {
  if (topPage()?.route !== settings.home) await startAt(settings.home)
}

/** What the arrow of a title bar does: the same as the back key. */
export function askBack() {
  const press = () => pressBack('arrow', goHome)
  if (!backInFrame(press)) press()
}

/** A route or a page of the package, with or without a query. */
export const exists = (address: string) => Object.hasOwn(settings.routes, parseUrl(address).url) || !!packagePage(address)

export function usePage<P extends keyof PageParams | object = Record<string, string>>() {
  const { page, view } = usePlace()
  return {
    params: page.params as Taken<P>,
    signal: page.ending.signal,
    /** Ends the page, or the web view that asks for it. */
    leave: () => (view ? view.close() : pages.length === 1 && pages[0] === page ? goHome() : removePage(page)),
    toTop: () => page.element.value?.scrollTo({ top: 0, behavior: 'smooth' }),
  }
}

const useOnTop = () => {
  const { page } = usePlace()
  return () => topPage() === page
}

/** Tells whether the page or view that calls it lies under no other. */
export function useInFront() {
  const { page, view } = usePlace()
  return () => isInFront(page, view)
}

/** After the first drawing, and each time the page is uncovered. */
export function onShown(handler: () => void) {
  const onTop = useOnTop()
  let ended = false
  onMounted(() => setTimeout(() => !ended && onTop() && handler()))
  onUnmounted(() => (ended = true))
  onReturned(handler)
}

/** Each time the page is uncovered. */
export function onReturned(handler: () => void) {
  watch(useOnTop(), shown => shown && handler(), { flush: 'post' })
}

export function onHidden(handler: () => void) {
  watch(useOnTop(), shown => shown || handler(), { flush: 'post' })
}

/** Sets what a pull-down reloads, for routes with `pullDown`. The indicator ends with the promise, or when `tab` changes. */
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
 * For what lies over a page until it is closed, such as a picker: while `shown` holds, the back key closes that and nothing
 * else. Gives the element of the page that it belongs in.
 */
export function useOverlay(shown: Ref<boolean>) {
  const { page, view } = usePlace()
  const overlay: Overlay = { page, view, close: () => (shown.value = false) }
  const end = () => void overlays.delete(overlay)
  watch(shown, open => (open ? overlays.add(overlay) : end()), { immediate: true })
  onUnmounted(end)
  return computed(() => (view ?? page).element.value ?? undefined)
}
