import { parseUrl } from '@/shared/addresses'
import { settings } from '../settings'
import { outermost, pages, rememberTab, topPage, type Page, type ShownView } from './stack'

/** Finds web views by name, address or position, and the hybrid page that an address leads to. */

const isVisible = (view: ShownView) => !!view.element.value?.getClientRects().length

/** The topmost visible view of the page, whether it lies over the page or is part of its template. */
export const frontView = (page?: Page) => page?.views.findLast(isVisible)

/** The view that was opened over the page and covers it; `undefined` if none does. */
export function coveringView({ views }: Page) {
  const last = views.findLast(view => view.isReady)
  const front = last && outermost(last)
  return front?.liesOverPage ? front : undefined
}

/** Whether no other page or view covers this one. */
export function isInFront(page: Page, view?: ShownView) {
  const front = coveringView(page)
  return topPage() === page && (!front || (!!view && page.views.indexOf(view) >= page.views.indexOf(front)))
}

/** Returns a function that tells whether the page, view and tab that are in front now still are. */
export function rememberFront() {
  const page = topPage()
  const view = frontView(page)
  const showsTab = rememberTab()
  return () => page === topPage() && view === frontView(page) && showsTab()
}

/** Aborts when the view or page in front closes. */
export function frontSignal() {
  const page = topPage()
  return (page && coveringView(page)?.signal) ?? page?.ending.signal
}

/** The address without what may be left out: the slashes at its start and ".html". */
const shorten = (text: string) => text.replace(/^(\.{0,2}\/)+/, '').replace(/\.html$/, '')

/** Finds a view by its name, else by the end of its page's address. If several match, the last one counts. */
export function findView(name: string, among = pages.flatMap(page => page.views)) {
  const wanted = shorten(name)
  return (
    among.findLast(view => shorten(view.name) === wanted) ??
    among.findLast(view => `/${shorten(parseUrl(view.address).url)}`.endsWith(`/${wanted}`))
  )
}

const PAGES_FOLDER = '/hybrid/html/pages/'

/** The address that relative addresses in the view count from: that of its hybrid page, or of the one around a web page. */
const baseOf = (view?: ShownView): string =>
  !view ? PAGES_FOLDER : view.address.startsWith(PAGES_FOLDER) ? view.address : baseOf(view.parent)

/** The full address of a hybrid page. It may be given relative to the root, the layer's folder, the pages' folder or the page in front. */
export function hybridPage(address: string): string | undefined {
  const path = parseUrl(address).url.replace(/\.html$/, '')
  if (/^[a-z][a-z\d+.-]*:|^\/\/|\\/i.test(path)) return
  const pageFrom = (base: string) => {
    const found = new URL(path, new URL(base, 'http://package')).pathname
    return found.startsWith(PAGES_FOLDER) && Object.hasOwn(settings.views, found) ? found : undefined
  }
  // The page in front comes last, because looking for it forces a layout.
  return pageFrom('/') ?? pageFrom('/hybrid/html/') ?? pageFrom(PAGES_FOLDER) ?? pageFrom(baseOf(frontView(topPage())))
}
