import { isUnder, parsed } from '@/shared/addresses'
import { settings } from '../settings'

/** How a web page is shown: `city` speaks with the app, `outside` doesn't, `window` refuses to be framed. */
export interface Frame {
  address: string
  kind: 'city' | 'outside' | 'window'
}

/** Nothing for what is no web page, and for the app's own origin, which a frame would let at the store. */
export function frameFor(text: string): Frame | undefined {
  const address = parsed(text)
  if (!address || !/^https?:$/.test(address.protocol) || address.origin === location.origin) return
  const isCity = settings.servers.some(server => isUnder(address.href, server))
  const isFramed = (isCity || settings.framed.includes(address.origin)) && !isDocument(address)
  return { address: text, kind: !isFramed ? 'window' : isCity ? 'city' : 'outside' }
}

/** Browsers don't show them in frames that may do as little as the app's. */
const isDocument = ({ pathname }: URL) => /\.(pdf|docx?|xlsx?)$/i.test(pathname)
