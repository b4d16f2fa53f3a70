import { isWeb } from '@/shared/addresses'
import { receiveLink } from '../app'
import { fireAt } from '../events'
import { drop } from '../lists'
import { hear as hearSound } from '../media/oneSound'
import { open } from './openView'
import { copy, settings } from '../settings'
import type { Frame } from './frames'
import type { ShownView } from './stack'

/** What a page of the main server may say to the app, and what it hears. */
export type ToApp =
  | { do: 'hello' | 'back' | 'close' }
  | { do: 'open'; address: string; name?: string; extras?: object }
  | { do: 'fire'; view: string; event: string; detail?: unknown }
  | { do: 'post'; message: object }
  | { do: 'hold'; back: boolean }
  | { do: 'visited'; address: string }
  | { do: 'sound'; starts: boolean; since?: number }
export type ToPage =
  | { name: string; extras: object; session: object; keeps?: string; script?: string }
  | { event: string; detail?: unknown }
  | { back: true }
  /** What started before that time stops. */
  | { silence: number }

interface Bridged {
  box: HTMLIFrameElement
  frame: Frame
  view: ShownView
  keeps?: RegExp
  script?: string
  visited(address: string): void
}

/**
 * Listens to one frame until the returned function ends it. Other windows and origins are not heard. An outside page learns
 * nothing of the app but the script that is meant for it, and is heard only when it tells where its links lead and that it
 * sounds, as a phone's web view does by itself.
 */
export function bridge({ box, frame, view, keeps, script, visited }: Bridged) {
  const { origin } = new URL(frame.address)
  const say = (message: ToPage) => box.contentWindow?.postMessage(copy(message), origin)
  const hold = () => {
    say({ back: true })
    return true
  }

  /** Links of other schemes are the system's, which hands the app its own. */
  const follow = (address: string) => (isWeb(address) ? visited : receiveLink)(address)

  function hear(message: ToApp) {
    switch (message.do) {
      case 'hello':
        drop(view.holds, hold)
        return say({ name: view.name, extras: view.extras, session: settings.session(), keeps: keeps?.source })
      case 'back':
      case 'close':
        return view.close()
      case 'open':
        return open(String(message.address), { name: message.name, extras: message.extras }).catch(() => {})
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

  function hearOutside(message: ToApp) {
    if (message.do === 'hello') say({ name: '', extras: {}, session: {}, keeps: keeps?.source, script })
    if (message.do === 'visited') follow(String(message.address))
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
    drop(view.holds, hold)
    view.frame = undefined
  }
}
