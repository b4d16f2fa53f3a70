/*
 * Lets a page in an iframe and the view around it talk through `postMessage`. Incoming messages
 * pass the check in `listen` and reach `hear`, which turns them into calls on the view or the
 * app's functions. Answers, events from `view.frame.tell` and back requests leave through `say`,
 * addressed to the one origin.
 */
import { fireAt } from './events'
import { drop } from './lists'
import { copy, settings } from './settings'
import type { ShownView } from './stack'
import { open } from './views'

/** What a page of the main server may say to the app, and what it hears. */
export type ToApp =
  | { do: 'hello' | 'back' | 'close' }
  | { do: 'open'; address: string; name?: string; extras?: object }
  | { do: 'fire'; view: string; event: string; detail?: unknown }
  | { do: 'post'; message: object }
  | { do: 'hold'; back: boolean }
  | { do: 'visited'; address: string }
export type ToPage =
  { name: string; extras: object; session: object; keeps?: string } | { event: string; detail?: unknown } | { back: true }

/** Listens to one frame until the returned function ends it. Other windows and origins are not heard. */
export function bridge(
  box: HTMLIFrameElement,
  origin: string,
  view: ShownView,
  keeps?: RegExp,
  visited?: (address: string) => void,
) {
  const say = (message: ToPage) => box.contentWindow?.postMessage(copy(message), origin)
  const hold = () => {
    say({ back: true })
    return true
  }

  function hear(message: ToApp) {
    switch (message.do) {
      case 'hello':
        // A page that says hello starts anew, without a hold that an earlier page in this frame
        // asked for.
        drop(view.holds, hold)
        // The pattern travels as its source text, without flags: `/^a/i` arrives as `^a`.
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
        // Removed first, so that repeated requests don't add up; with `back` false, nothing is put
        // back.
        drop(view.holds, hold)
        return message.back && view.holds.push(hold)
      case 'visited':
        return visited?.(String(message.address))
    }
  }

  const listen = (event: MessageEvent) => {
    if (event.source === box.contentWindow && event.origin === origin && event.data?.do) hear(event.data)
  }
  addEventListener('message', listen)
  view.frame = { loads: 0, tell: (event, detail) => say({ event, detail }) }
  return () => removeEventListener('message', listen)
}
