import { watch } from 'vue'
import { isWeb, parseUrl } from '@/shared/addresses'
import { openOutside, receiveLink } from '../app'
import { dialogs, toast } from '../dialogs'
import { fireAt } from '../events'
import { drop } from '../lists'
import { hear as hearSound } from '../media/oneSound'
import { bringUp } from '../pages'
import { copy, settings } from '../settings'
import { isInFront } from './findView'
import type { Frame } from './frames'
import { open } from './openView'
import type { ShownView } from './stack'

/** Messages between the app and the main server's pages in its frames. */
export type ToApp =
  | { do: 'hello' | 'back' | 'close' }
  | { do: 'open'; address: string; name?: string; extras?: object }
  | { do: 'fire'; view: string; event: string; detail?: unknown }
  | { do: 'post'; message: object }
  | { do: 'hold'; back: boolean }
  | { do: 'visited'; address: string }
  | { do: 'sound'; starts: boolean; since?: number }
export type ToPage =
  | { name: string; extras: object; session: object; keeps?: string; script?: string; referer?: string }
  | { event: string; detail?: unknown }
  | { back: true }
  /** Media that started before this time must pause. */
  | { silence: number }

/** In ms. After going back from a linked page, users need this time to leave the outside page as well. */
const PAUSE = 1000

interface Bridged {
  box: HTMLIFrameElement
  frame: Frame
  view: ShownView
  keeps?: RegExp
  script?: string
  referer?: string
  visited(address: string): void
}

const payApps: Record<string, string> = { weixin: '微信', alipays: '支付宝' }

/** Links of payment apps open these. All others are handled as links to this app. */
async function followLink(address: string) {
  const app = payApps[address.split(':')[0].toLowerCase()]
  if (!app) await receiveLink(address)
  else if (!(await openOutside(address))) toast(`未安装${app}`)
}

/**
 * Exchanges messages with one iframe until the returned function is called. Messages from other windows and origins are ignored.
 * An outside page gets only the script and referrer that are meant for it. It may only report where its links lead and that it
 * plays sound, as a phone's own web view would.
 */
export function bridge({ box, frame, view, keeps, script, referer, visited }: Bridged) {
  const { origin } = new URL(frame.address)
  const say = (message: ToPage) => box.contentWindow?.postMessage(copy(message), origin)
  const hold = () => {
    say({ back: true })
    return true
  }

  const follow = (address: string) => (isWeb(address) ? visited : followLink)(address)

  /** Opens a hybrid page in a view over this one, or a route that isn't reserved. */
  async function openPage(address: string, { name, extras }: { name?: string; extras?: object }) {
    const { url } = parseUrl(address)
    if (!Object.hasOwn(settings.routes, url)) await open(address, { name, extras })
    else if (!(await settings.isReserved(url))) await bringUp(address, extras)
  }

  function hear(message: ToApp) {
    switch (message.do) {
      case 'hello':
        drop(view.holds, hold)
        return say({ name: view.name, extras: view.extras, session: settings.session(), keeps: keeps?.source })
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
        drop(view.holds, hold)
        return message.back && view.holds.push(hold)
      case 'visited':
        return follow(String(message.address))
    }
  }

  let isFollowing = false
  let uncovered = 0
  const endWatch = watch(
    () => isInFront(view.page, view) && !dialogs.value.length,
    () => (uncovered = Date.now()),
    { flush: 'sync' },
  )

  /** A script could send links endlessly. So they are followed one at a time, and only while nothing covers the page. */
  async function hearOutside(message: ToApp) {
    if (message.do === 'hello') say({ name: '', extras: {}, session: {}, keeps: keeps?.source, script, referer })
    const isFree = isInFront(view.page, view) && !dialogs.value.length && Date.now() > uncovered + PAUSE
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
    if (event.data.do === 'sound') hearSound(box, event.data.starts === true, event.data.since)
    else if (isCity) hear(event.data)
    else hearOutside(event.data)
  }
  addEventListener('message', listen)
  view.frame = { loads: 0, tell: (event, detail) => isCity && say({ event, detail }) }
  return () => {
    removeEventListener('message', listen)
    endWatch()
    drop(view.holds, hold)
    view.frame = undefined
  }
}
