import { watch } from 'vue'
import { isWeb, parseUrl } from '@/shared/addresses'
import { openOutside, receiveLink } from '../app'
import { dialogs, toast } from '../dialogs'
import { fireAt, onEvent } from '../events'
import { drop } from '../lists'
import { checkSound } from '../media/oneSound'
import { openOrGoHome } from '../pages'
import { copy, settings } from '../settings'
import { isInFront } from './findView'
import type { Frame } from './frames'
import { open } from './openView'
import type { ShownView } from './stack'

/** What a web page in an iframe tells the app. */
export type ToApp =
  | { do: 'hello' | 'back' | 'close' }
  | { do: 'open'; address: string; name?: string; extras?: object }
  | { do: 'fire'; view: string; event: string; detail?: unknown }
  /** A message for the page that contains the web view. */
  | { do: 'post'; message: object }
  /** Whether the page wants to handle the back key itself. */
  | { do: 'hold'; back: boolean }
  /** The user has followed a link. */
  | { do: 'visited'; address: string }
  /** Something plays in the page, and started at the time `since`. `starts`: it has only just begun. */
  | { do: 'sound'; starts: boolean; since?: number }

/** What the app tells a web page in an iframe. */
export type ToPage =
  /** `keeps`: the page itself must not follow links to matching addresses. */
  | { name: string; extras: object; session: object; keeps?: string; script?: string; referer?: string }
  | { event: string; detail?: unknown }
  /** The resident has signed in again. The session that the page got at its start has expired. */
  | { session: object }
  /** The user has pressed the back key, which the page handles. */
  | { back: true }
  /** Media that started before this time must pause. */
  | { silence: number }

/** In ms. Links that an outside page reports within this time after it was uncovered are ignored, so that users can leave it. */
const PAUSE = 1000

interface BridgeOptions {
  box: HTMLIFrameElement
  frame: Frame
  view: ShownView
  reportedLinks?: RegExp
  script?: string
  referer?: string
  /** Called with each web address that the user has followed a link to. */
  visited(address: string): void
}

const payApps: Record<string, string> = { weixin: '微信', alipays: '支付宝' }

/** Opens a payment app for its links. All other links are handled as links to this app. */
async function followLink(address: string) {
  const app = payApps[address.split(':')[0].toLowerCase()]
  if (!app) await receiveLink(address)
  else if (!(await openOutside(address))) toast(`未安装${app}`)
}

/**
 * Exchanges messages with one iframe until the returned function is called. Messages from other windows and origins are ignored.
 * An outside page gets only the links that it has to report, and the script and referrer that are meant for it. It may only report
 * which links the user follows and that it plays sound, as a phone's own web view would.
 */
export function bridge({ box, frame, view, reportedLinks, script, referer, visited }: BridgeOptions) {
  const { origin } = new URL(frame.address)
  const send = (message: ToPage) => box.contentWindow?.postMessage(copy(message), origin)
  const passBackKey = () => {
    send({ back: true })
    return true
  }

  const follow = (address: string) => (isWeb(address) ? visited : followLink)(address)

  /** Opens a hybrid page in a view over this one, or a route, unless that is reserved for the app itself. */
  async function openPage(address: string, { name, extras }: { name?: string; extras?: object }) {
    const { url } = parseUrl(address)
    if (!Object.hasOwn(settings.routes, url)) await open(address, { name, extras, over: view.page })
    else if (!(await settings.isReserved(url))) await openOrGoHome(address, extras)
  }

  function handleCityMessage(message: ToApp) {
    switch (message.do) {
      case 'hello':
        drop(view.backHandlers, passBackKey)
        return send({ name: view.name, extras: view.extras, session: settings.session(), keeps: reportedLinks?.source })
      case 'back':
      case 'close':
        return view.close()
      case 'open':
        return openPage(String(message.address), message).catch(() => {})
      case 'fire':
        return fireAt(String(message.view), String(message.event), message.detail)
      case 'post':
        return view.post(message.message)
      case 'hold':
        drop(view.backHandlers, passBackKey)
        return message.back && view.backHandlers.push(passBackKey)
      case 'visited':
        return follow(String(message.address))
    }
  }

  let isFollowing = false
  let uncoveredAt = 0
  const stopWatching = watch(
    () => isInFront(view.page, view) && !dialogs.value.length,
    () => (uncoveredAt = Date.now()),
    { flush: 'sync' },
  )

  /** A page's script could report links endlessly, so they are followed one at a time, and only while nothing covers the page. */
  async function handleOutsideMessage(message: ToApp) {
    if (message.do === 'hello') send({ name: '', extras: {}, session: {}, keeps: reportedLinks?.source, script, referer })
    const isFree = isInFront(view.page, view) && !dialogs.value.length && Date.now() > uncoveredAt + PAUSE
    if (message.do !== 'visited' || !isFree || isFollowing) return
    isFollowing = true
    try {
      await follow(String(message.address))
    } finally {
      isFollowing = false
    }
  }

  const isCity = frame.kind === 'city'
  const listen = (event: MessageEvent) => {
    if (event.source !== box.contentWindow || event.origin !== origin || !event.data?.do) return
    if (event.data.do === 'sound') checkSound(box, event.data.starts === true, event.data.since)
    else if (isCity) handleCityMessage(event.data)
    else handleOutsideMessage(event.data)
  }
  addEventListener('message', listen)
  const stopRenewing = onEvent('signedIn', () => isCity && send({ session: settings.session() }))
  view.frame = { loads: 0, fire: (event, detail) => isCity && send({ event, detail }) }
  return () => {
    removeEventListener('message', listen)
    stopWatching()
    stopRenewing()
    drop(view.backHandlers, passBackKey)
    view.frame = undefined
  }
}
