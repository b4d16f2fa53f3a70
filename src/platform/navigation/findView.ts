import { parseUrl } from '@/shared/addresses'
import { settings } from '../settings'
import { outermost, pages, topPage, type Page, type ShownView } from './stack'

/** Finds web views by name, address or position, and the hybrid page that an address leads to. */

const isDrawn = (view: ShownView) => !!view.element.value?.getClientRects().length

export const foremost = (page?: Page) => page?.views.findLast(isDrawn)

/** The opened view that is in front; `undefined` while the page's own body is. */
export function viewInFront({ views }: Page) {
  const last = views.findLast(view => view.stands)
  const front = last && outermost(last)
  return front?.over ? front : undefined
}

/** Whether no other page or view covers this one. */
export function isInFront(page: Page, view?: ShownView) {
  const front = viewInFront(page)
  return topPage() === page && (!front || (!!view && page.views.indexOf(view) >= page.views.indexOf(front)))
}

/** The signal of the view in front, or else of the top page. It is aborted when that closes. */
export function frontSignal() {
  const page = topPage()
  return (page && viewInFront(page)?.signal) ?? page?.ending.signal
}

const segment = (text: string) => text.replace(/^(\.{0,2}\/)+/, '').replace(/\.html$/, '')

/** Finds a view by its name, else by the end of its page's address. Of several, it is the one opened last. */
export function findView(name: string, among = pages.flatMap(page => page.views)) {
  const wanted = segment(name)
  return (
    among.findLast(view => segment(view.name) === wanted) ??
    among.findLast(view => `/${segment(parseUrl(view.address).url)}`.endsWith(`/${wanted}`))
  )
}

const ROOT = '/hybrid/html/pages/'

/** The address of the hybrid page in front. If a web page is in front, that of the hybrid page around it. */
const addressOf = (view?: ShownView): string =>
  !view ? ROOT : view.address.startsWith(ROOT) ? view.address : addressOf(view.within)

/** The full address of a hybrid page, which may be given relative to the root, to the pages' folder or to the page in front. */
export function packagePage(address: string): string | undefined {
  const path = parseUrl(address).url.replace(/\.html$/, '')
  if (/^[a-z][a-z\d+.-]*:|^\/\/|\\/i.test(path)) return
  const pageFrom = (base: string) => {
    const found = new URL(path, new URL(base, 'http://package')).pathname
    return found.startsWith(ROOT) && Object.hasOwn(settings.views, found) ? found : undefined
  }
  // The page in front comes last, because looking for it forces a layout.
  return pageFrom('/') ?? pageFrom('/hybrid/html/') ?? pageFrom(ROOT) ?? pageFrom(addressOf(foremost(topPage())))
}
