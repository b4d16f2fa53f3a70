import { isUnder, parsed } from '@/shared/addresses'
import { settings } from '../settings'

/**
 * How a web page is shown: in an iframe that exchanges messages with the app (`city`) or doesn't (`outside`), or in a browser
 * window of its own (`window`).
 */
export interface Frame {
  address: string
  kind: 'city' | 'outside' | 'window'
}

/** `undefined` for anything but web pages, and for the app's own origin: a frame of that could read the app's `localStorage`. */
export function frameFor(text: string): Frame | undefined {
  const address = parsed(text)
  if (!address || !/^https?:$/.test(address.protocol) || address.origin === location.origin) return
  const isCity = settings.servers.some(server => isUnder(address.href, server))
  const isFramed = (isCity || settings.frameableOrigins.includes(address.origin)) && !isDocument(address)
  return { address: text, kind: !isFramed ? 'window' : isCity ? 'city' : 'outside' }
}

/** Whether the server responds, however late. The query isn't sent, since it may hold a code that works only once. */
export function serverAnswers(address: string) {
  const { origin, pathname } = new URL(address)
  return fetch(origin + pathname, { method: 'HEAD', mode: 'no-cors', credentials: 'omit', cache: 'no-store' }).then(
    () => true,
    () => false,
  )
}

/** Browsers don't show documents in sandboxed frames. */
const isDocument = ({ pathname }: URL) => /\.(pdf|docx?|xlsx?)$/i.test(pathname)
