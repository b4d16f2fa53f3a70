import { computed, inject, shallowReactive, shallowRef, type Component, type InjectionKey, type ShallowRef } from 'vue'
import { parseUrl } from '@/shared/addresses'
import { dialogs, closeTopDialog } from './dialogs'
import { mirrorDepth, stepBack } from './history'
import { settings, type WindowOptions } from './settings'
import { quit } from './exit'

/** What stands where: pages from the bottom up, each with its web views. The files beside this one are its doors. */

export type Hold = () => boolean | Promise<boolean>

export interface Page {
  key: number
  route: string
  component: Component
  options: WindowOptions
  params: object
  ending: AbortController
  element: ShallowRef<HTMLElement | undefined>
  /** Views that stand in this page, the foremost last. */
  views: ShownView[]
  /** Those that lie over the page, in the order of their opening. */
  opened: OpenedView[]
  /** Its own view has closed itself: only what was opened over it still stands. */
  emptied?: boolean
  holds: Hold[]
  pulled?: () => Promise<unknown>
}

export interface View {
  name: string
  address: string
  close(): void
  /** Anew, with the same extras. */
  reload(): void
}

export interface ShownView extends View {
  page: Page
  extras: object
  opener?: View
  holds: Hold[]
  /** Opened over its page, not part of the page's template. */
  over: boolean
  /** Its page has been drawn; until then it stays out of sight. */
  stands: boolean
  /** Aborted when the view ends. */
  signal: AbortSignal
  /** Pages of servers live in a frame: how events reach them, and how often it has loaded. */
  frame?: { tell(event: string, detail: unknown): void; loads: number }
  /** Its place in the document, while it has one. */
  element: Readonly<ShallowRef<HTMLElement | null>>
  post(message: object): void
}

export interface OpenedView {
  key: number
  address: string
  name: string
  extras: object
  opener?: View
  stands(view: View): void
  fails(): void
}

export const pageKey: InjectionKey<Page> = Symbol('page')
export const viewKey: InjectionKey<ShownView> = Symbol('view')

/** What lies over a page or view until it is closed: a picker, a picture at full size. */
export interface Overlay {
  page: Page
  view?: ShownView
  close(): void
}

/** In the order of their opening. */
export const overlays = shallowReactive(new Set<Overlay>())

/** The one that the back key closes first; those below a view that was opened later wait. */
export function topOverlay() {
  const page = topPage()
  const view = foremost(page)
  return [...overlays].findLast(overlay => overlay.page === page && (overlay.view ? overlay.view === view : !view?.over))
}

export const pages = shallowReactive<Page[]>([])
/** How the last change of pages moves on the screen. */
export const move = shallowRef<'open' | 'back' | 'none'>('none')

let keys = 0
export const newKey = () => ++keys

export function createPage(route: string, component: Component, options: WindowOptions, params: object): Page {
  return {
    key: newKey(),
    route,
    component,
    options,
    params,
    ending: new AbortController(),
    element: shallowRef(),
    views: shallowReactive([]),
    opened: shallowReactive([]),
    holds: [],
  }
}

export const topPage = () => pages.at(-1)

/** The page or view that a composable is called in. */
export const usePlace = () => {
  const page = inject(pageKey)
  if (!page) throw new Error('Only within a page')
  return { page, view: inject(viewKey, undefined) }
}

export const isDrawn = (view: ShownView) => !!view.element.value?.getClientRects().length

export const foremost = (page?: Page) => page?.views.findLast(isDrawn)

/** The opened view that takes touches and keys; nothing while the page's own body does. */
export function viewInFront({ views }: Page) {
  const front = views.findLast(view => view.stands)
  return front?.over ? front : undefined
}

export function removePage(page: Page) {
  const place = pages.indexOf(page)
  if (place < 0) return
  move.value = place === pages.length - 1 ? 'back' : 'none'
  pages.splice(place, 1)
}

async function held(holds: Hold[]) {
  for (const hold of holds.toReversed()) if (await hold()) return true
  return false
}

/** What the back key does, and the arrow of a title bar, which never leaves the app. */
export async function pressBack(by: 'key' | 'arrow', leaveLast: () => void) {
  if (closeTopDialog()) return
  const page = topPage()
  if (!page) return
  const overlay = topOverlay()
  if (overlay) return overlay.close()
  const view = foremost(page)
  if (await held(view?.holds ?? page.holds)) return
  const covered = page.opened.length > 0
  const last = pages.length === 1 && page.opened.length <= (page.emptied ? 1 : 0)
  if (last && by === 'key') quit()
  else if (view && covered) view.close()
  else if (last) leaveLast()
  else removePage(page)
}

/** A frame that has gone on steps back first; whether it can, only the browser knows. */
export function backInFrame() {
  const frame = !dialogs.length && !topOverlay() && foremost(topPage())?.frame
  if (!frame || (pages.length === 1 && frame.loads < 2)) return false
  stepBack()
  return true
}

const depth = computed(
  () => Math.max(0, pages.length - 1) + pages.reduce((sum, page) => sum + page.opened.length, 0) + overlays.size + dialogs.length,
)

export const followHistory = (pressed: () => Promise<void>) => mirrorDepth(() => depth.value, pressed)

const segment = (text: string) => text.replace(/^(\.{0,2}\/)+/, '').replace(/\.html$/, '')

/** By its name, or by the end of its page's address; names go before addresses, later views before earlier ones. */
export function findView(name: string, among = pages.flatMap(page => page.views)) {
  const wanted = segment(name)
  return (
    among.findLast(view => segment(view.name) === wanted) ??
    among.findLast(view => `/${segment(parseUrl(view.address).url)}`.endsWith(`/${wanted}`))
  )
}

const ROOT = '/hybrid/html/pages/'

/** The page of the package that an address means, counted from the root, the pages' folder or the page on top. */
export function packagePage(address: string): string | undefined {
  const path = parseUrl(address).url.replace(/\.html$/, '')
  if (/^[a-z][a-z\d+.-]*:|^\/\/|\\/i.test(path)) return
  const pageFrom = (base: string) => {
    const found = new URL(path, new URL(base, 'http://package')).pathname
    return found.startsWith(ROOT) && Object.hasOwn(settings.views, found) ? found : undefined
  }
  // Which page is on top is asked last, for it makes the browser lay out what is being built.
  return pageFrom('/') ?? pageFrom('/hybrid/html/') ?? pageFrom(ROOT) ?? pageFrom(foremost(topPage())?.address ?? ROOT)
}
