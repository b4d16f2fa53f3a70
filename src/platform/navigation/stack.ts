import { computed, inject, shallowReactive, shallowRef, watch, type Component, type InjectionKey, type ShallowRef } from 'vue'
import type { WindowOptions } from '../settings'

/**
 * The state of the navigation: the stack of pages, each with its web views. Outside `src/platform` the app uses it only by
 * `pages.ts` and `views.ts`.
 */

/** Called before the back key closes a page or view. Returning true keeps that open. */
export type BackHandler = () => boolean | Promise<boolean>

export interface Page {
  key: number
  route: string
  component: Component
  options: WindowOptions
  params: object
  /** Aborts when the page closes. */
  ending: AbortController
  element: ShallowRef<HTMLElement | undefined>
  /** How often the page was mounted anew. */
  remounts: ShallowRef<number>
  /** How often the user has changed the tab. */
  tabChanges: ShallowRef<number>
  /** All mounted views of this page, the foremost last. */
  views: ShownView[]
  /** The views that were opened over the page, in that order. */
  openedViews: OpenedView[]
  /** The web view of the page's own template has closed, and only views that were opened over the page remain. */
  ownViewClosed?: boolean
  backHandlers: BackHandler[]
  /** Reloads the page after a pull-down gesture. */
  onPulledDown?: () => Promise<unknown>
  /** The user has gone back from this page. What it was still opening then stays closed. */
  wasLeft?: boolean
}

/** A web view, as the rest of the app sees it. */
export interface View {
  name: string
  address: string
  close(): void
  /** Loads the page again with the same extras. */
  reload(): void
  /** Aborts when the view closes. */
  signal: AbortSignal
}

/** A web view that is mounted, as the navigation sees it. */
export interface ShownView extends View {
  page: Page
  /** The view that contains this one. */
  parent?: ShownView
  extras: object
  /** The view that was in front when this one was opened. */
  opener?: View
  backHandlers: BackHandler[]
  /** The view was opened over its page, and isn't part of the page's template. */
  liesOverPage: boolean
  /** The back key closes the view even if the web page in it has navigated. By default it goes back in that page. */
  closesWhole?: boolean
  /** The view's page has been drawn. Until then the view stays invisible. */
  isReady: boolean
  /** The iframe, if the view shows a web page. `loads` counts how often it has loaded. */
  frame?: { fire(event: string, detail: unknown): void; loads: number; onLoad?(): void }
  element: Readonly<ShallowRef<HTMLElement | null>>
  /** Passes a message from the web page to the page that contains the view. */
  post(message: object): void
}

/** A view that was opened over a page. It may still be loading. */
export interface OpenedView {
  key: number
  address: string
  name: string
  extras: object
  opener?: View
  /** The view's page has been drawn, or the view has closed. */
  onReady(view: View): void
  /** The page couldn't be loaded. */
  onFailure(): void
}

export const pageKey: InjectionKey<Page> = Symbol('page')
export const viewKey: InjectionKey<ShownView> = Symbol('view')
/** Whether the tab is selected that the component belongs to. */
export const tabKey: InjectionKey<() => boolean> = Symbol('tab')

/** A picker, a picture at full size or the like. It lies over its page or view until the user closes it. */
export interface Overlay {
  page: Page
  view?: ShownView
  close(): void
}

/** The open overlays, the latest last. */
export const overlays = shallowReactive(new Set<Overlay>())

/** The open pages, the one on top last. */
export const pages = shallowReactive<Page[]>([])
/** How the last change of `pages` is animated. */
export const transition = shallowRef<'open' | 'back' | 'none'>('none')

/** The outermost view around this one, or the view itself. */
export const outermost = (view: ShownView): ShownView => (view.parent ? outermost(view.parent) : view)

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
    remounts: shallowRef(0),
    tabChanges: shallowRef(0),
    views: shallowReactive([]),
    openedViews: shallowReactive([]),
    backHandlers: [],
  }
}

/** Mounts the page and the views over it anew, with the same parameters. A view that has closed stays closed. */
export function remount({ remounts, views, ownViewClosed }: Page) {
  if (!ownViewClosed) remounts.value++
  for (const view of views) if (view.liesOverPage) view.reload()
}

export const topPage = () => pages.at(-1)

/** Returns a function that tells whether the user has stayed on the top page's tab since. */
export function rememberTab() {
  const tabChanges = topPage()?.tabChanges
  const before = tabChanges?.value
  return () => tabChanges?.value === before
}

/** An urgent page, such as a call, is on top. Whatever would cover it waits until it closes. */
export const urgentPageShows = computed(() => !!topPage()?.options.urgent)

export async function urgentPageClosed() {
  while (urgentPageShows.value)
    await new Promise<unknown>(resolve => watch(urgentPageShows, resolve, { once: true, flush: 'sync' }))
}

/** The page that the calling component is in, and the web view if there is one. */
export const usePlace = () => {
  const page = inject(pageKey)
  if (!page) throw new Error('Only within a page')
  return { page, view: inject(viewKey, undefined) }
}

export function removePage(page: Page) {
  const index = pages.indexOf(page)
  if (index < 0) return
  transition.value = index === pages.length - 1 ? 'back' : 'none'
  pages.splice(index, 1)
}
