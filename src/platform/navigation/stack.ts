import { computed, inject, shallowReactive, shallowRef, watch, type Component, type InjectionKey, type ShallowRef } from 'vue'
import type { WindowOptions } from '../settings'

/** The state of the navigation: the stack of pages, each with its web views. `pages.ts` and `views.ts` are its interface. */

/** Called before the back key closes a page or view. `true` keeps it open. */
export type Hold = () => boolean | Promise<boolean>

export interface Page {
  key: number
  route: string
  component: Component
  options: WindowOptions
  params: object
  ending: AbortController
  element: ShallowRef<HTMLElement | undefined>
  /** Changes when the page is mounted anew. */
  edition: ShallowRef<number>
  /** All mounted views of this page, the foremost last. */
  views: ShownView[]
  /** The views that were opened over the page, in that order. */
  opened: OpenedView[]
  /** The page's own view has closed, and only views that were opened over it remain. */
  emptied?: boolean
  holds: Hold[]
  pulled?: () => Promise<unknown>
  /** The user has gone back from it. */
  left?: boolean
}

export interface View {
  name: string
  address: string
  close(): void
  /** Loads the page again with the same extras. */
  reload(): void
  /** Aborted when the view ends. */
  signal: AbortSignal
}

export interface ShownView extends View {
  page: Page
  /** The view whose page it is a part of. */
  within?: ShownView
  extras: object
  opener?: View
  holds: Hold[]
  /** Opened over its page, not part of the page's template. */
  over: boolean
  /** The back key closes the view even if the web page in it has navigated. */
  closesWhole?: boolean
  /** Its page has been drawn; until then it stays out of sight. */
  stands: boolean
  /** For pages in a frame: sends events to it, and counts how often it has loaded. */
  frame?: { tell(event: string, detail: unknown): void; loads: number; loaded?(): void }
  /** Its element, while it is mounted. */
  element: Readonly<ShallowRef<HTMLElement | null>>
  post(message: object): void
}

/** Where something happens: in a web view, or in a page's own body. */
export type Place = Page | ShownView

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
/** Whether the tab is selected that the component belongs to. */
export const tabKey: InjectionKey<() => boolean> = Symbol('tab')

/** What lies over a page or view until it is closed: a picker, a picture at full size. */
export interface Overlay {
  page: Page
  view?: ShownView
  close(): void
}

/** In the order of their opening. */
export const overlays = shallowReactive(new Set<Overlay>())

export const pages = shallowReactive<Page[]>([])
/** How the last change of `pages` is animated. */
export const move = shallowRef<'open' | 'back' | 'none'>('none')

/** The outermost view around this one, or the view itself. */
export const outermost = (view: ShownView): ShownView => (view.within ? outermost(view.within) : view)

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
    edition: shallowRef(0),
    views: shallowReactive([]),
    opened: shallowReactive([]),
    holds: [],
  }
}

/** Mounts the page and what was opened over it once more, with the same parameters. */
export function makeAnew({ edition, views }: Page) {
  edition.value++
  for (const view of views) if (view.over) view.reload()
}

export const topPage = () => pages.at(-1)

/** An urgent page, such as a call, is on top. Whatever would cover it waits until it closes. */
export const interrupted = computed(() => !!topPage()?.options.urgent)

export async function interruptionOver() {
  while (interrupted.value) await new Promise<unknown>(resolve => watch(interrupted, resolve, { once: true, flush: 'sync' }))
}

/** The page or view that a composable is called in. */
export const usePlace = () => {
  const page = inject(pageKey)
  if (!page) throw new Error('Only within a page')
  return { page, view: inject(viewKey, undefined) }
}

export function removePage(page: Page) {
  const place = pages.indexOf(page)
  if (place < 0) return
  move.value = place === pages.length - 1 ? 'back' : 'none'
  pages.splice(place, 1)
}
