import { parseUrl } from '@/shared/addresses'
import { withIndicator } from '../dialogs'
import { PhoneError } from '../errors'
import { findView, frontView, hybridPage } from './findView'
import { drop, joinPending } from '../lists'
import { frameFor } from './frames'
import { copy } from '../settings'
import {
  urgentPageShows,
  urgentPageClosed,
  newKey,
  outermost,
  topPage,
  type OpenedView,
  type Page,
  type ShownView,
  type View,
} from './stack'

export interface Opening<E = object> {
  name?: string
  extras?: E
  /** Text of the waiting indicator that shows until the page is drawn. Without it there is none. */
  waiting?: string
  /** Opens a new view even if one with the same name and address is open. */
  evenIfOpen?: boolean
  /** The page over which the view opens. By default that is the top page. */
  over?: Page
}

/** Opens a view over everything in its page. If one with the same name and address is open there, that comes to the front. */
export async function open(address: string, { name = '', extras = {}, waiting, evenIfOpen, over }: Opening = {}): Promise<View> {
  // An urgent page is a call, which nothing may cover.
  if (urgentPageShows.value) await urgentPageClosed()
  const page = over ?? topPage()
  const target = hybridPage(address)
  if (!page || !(target || frameFor(address))) throw new PhoneError('missing', address)

  const existing = !evenIfOpen && findView(name || target || address, page.views)
  if (existing && existing.address === (target ?? address)) {
    bringToFront(page, outermost(existing))
    return existing
  }
  const key = JSON.stringify([page.key, address, name, extras])
  const view = joinPending(loading, key, () => load(page, target, address, name, extras))
  return waiting === undefined ? view : withIndicator(view, waiting)
}

/** Views that don't show yet. A busy phone handles two taps before it draws anything: the second one must not open another view. */
const loading = new Map<string, Promise<View>>()

const load = (page: Page, target: string | undefined, address: string, name: string, extras: object) =>
  new Promise<View>((resolve, reject) => {
    const opened: OpenedView = {
      key: newKey(),
      // A relative address is resolved now, because the page that it counts from may close soon.
      address: target ? target + address.slice(parseUrl(address).url.length) : address,
      name,
      extras: copy(extras),
      opener: frontView(page),
      onReady: resolve,
      onFailure() {
        drop(page.openedViews, opened)
        reject(new PhoneError('unavailable', address))
      },
    }
    // The page draws it from this list. Then it also joins `page.views`, whose order tells what lies on top.
    page.openedViews.push(opened)
  })

/** Moves the view to the front, together with the views inside it. */
function bringToFront({ views }: Page, view: ShownView) {
  const moved = views.filter(other => outermost(other) === view)
  for (const part of moved) drop(views, part)
  views.push(...moved)
}
