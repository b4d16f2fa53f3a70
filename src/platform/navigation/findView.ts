import { parseUrl } from '@/shared/addresses'
import { settings } from '../settings'
import { outermost, pages, topPage, type Page, type ShownView } from './stack'

/** Finds web views by name, address or position, and the page of the package that an address means. */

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

/** Aborted when the view in front, or else the page, closes. */
export function frontSignal() {
  const page = topPage()
  return (page && viewInFront(page)?.signal) ?? page?.ending.signal
}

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

/** The address of the hybrid page in front. A web page that it shows within itself doesn't count. */
const addressOf = (view?: ShownView): string =>
  !view ? ROOT : view.address.startsWith(ROOT) ? view.address : addressOf(view.within)

/** The page of the package that an address means, counted from the root, the pages' folder or the page on top. */
export function packagePage(address: string): string | undefined {
  const path = parseUrl(address).url.replace(/\.html$/, '')
  if (/^[a-z][a-z\d+.-]*:|^\/\/|\\/i.test(path)) return
  const pageFrom = (base: string) => {
    const found = new URL(path, new URL(base, 'http://package')).pathname
    return found.startsWith(ROOT) && Object.hasOwn(settings.views, found) ? found : undefined
  }
  // Which page is on top is asked last, for it makes the browser lay out what is being built.
  return pageFrom('/') ?? pageFrom('/hybrid/html/') ?? pageFrom(ROOT) ?? pageFrom(addressOf(foremost(topPage())))
}
