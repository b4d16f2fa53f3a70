import { parseUrl } from '@/shared/addresses'
import { during } from '../dialogs'
import { PhoneError } from '../errors'
import { findView, foremost, packagePage } from './findView'
import { drop } from '../lists'
import { frameFor } from './frames'
import { copy } from '../settings'
import {
  interrupted,
  interruptionOver,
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
  /** The waiting indicator's text until the page is drawn. */
  waiting?: string
  /** Opens a new view even if one of that name is open. */
  fresh?: boolean
}

/** Opens a view over everything in the top page. If one with the same name is open there, it comes to the front unchanged. */
export async function open(address: string, { name = '', extras = {}, waiting, fresh }: Opening = {}): Promise<View> {
  if (interrupted.value) await interruptionOver()
  const page = topPage()
  const target = packagePage(address)
  if (!page || !(target || frameFor(address))) throw new PhoneError('missing', address)

  const standing = !fresh && findView(name || target || address, page.views)
  if (standing && standing.address === (target ?? address)) {
    bringToFront(page, outermost(standing))
    return standing
  }
  const view = new Promise<View>((resolve, reject) => {
    const opened: OpenedView = {
      key: newKey(),
      // Relative addresses must be resolved now: the page that they count from may have closed by then.
      address: target ? target + address.slice(parseUrl(address).url.length) : address,
      name,
      extras: copy(extras),
      opener: foremost(page),
      stands: resolve,
      fails() {
        drop(page.opened, opened)
        reject(new PhoneError('unavailable', address))
      },
    }
    page.opened.push(opened)
  })
  return waiting === undefined ? view : during(view, waiting)
}

/** Moves the view to the front, together with the views inside it. */
function bringToFront({ views }: Page, view: ShownView) {
  const moved = views.filter(other => outermost(other) === view)
  for (const part of moved) drop(views, part)
  views.push(...moved)
}
