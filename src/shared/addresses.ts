import { textOf } from './texts'

/** The names and values of an address's query, not decoded; null without a "?". */
export function getUrlParam(address: string): Record<string, string> | null {
  const start = address.indexOf('?')
  if (start < 0) return null
  const pieces = address.slice(start + 1).split('&')
  return Object.fromEntries(pieces.filter(piece => piece.includes('=')).map(piece => piece.split(/=(.*)/s, 2)))
}

/** Splits an address into the part before the query, and the query's names and values if there is one. */
export function parseUrl(address: string): { url: string; param?: Record<string, string> } {
  const param = getUrlParam(address)
  return param ? { url: address.slice(0, address.indexOf('?')), param } : { url: address }
}

export const isWeb = (address: string) => /^https?:\/\//i.test(address)

/** The first web address in a text, such as that of a QR code; '' if there is none. */
export const webAddressIn = (text: string) => /https?:\/\/\S+/i.exec(text)?.[0] ?? ''

/** Whether an address belongs to a server. It is parsed as browsers do, because comparing the texts could be tricked. */
export function isUnder(address: string, base: string): boolean {
  const [target, server] = [webUrl(address), webUrl(base)]
  return !!target && !!server && target.origin === server.origin && folder(target).startsWith(folder(server))
}

/** The complete address of a server's path; '' for an empty one. */
export function absolute(path: unknown, base: string): string {
  const text = textOf(path).trim()
  if (!text || isWeb(text)) return text
  return `${base.replace(/\/+$/, '')}/${text.replace(/^\/+/, '')}`
}

/** A complete address as a `URL`; `undefined` for anything else. */
export function parsed(address: string): URL | undefined {
  try {
    return new URL(address)
  } catch {
    return undefined
  }
}

/** The `URL` of an address with http or https, and without a user name; `undefined` for any other address. */
function webUrl(address: string): URL | undefined {
  const url = parsed(address)
  return url && /^https?:$/.test(url.protocol) && !url.username && !url.password ? url : undefined
}

const folder = ({ pathname }: URL) => (pathname.endsWith('/') ? pathname : `${pathname}/`)

/** Decodes a text once. A text that can't be decoded stays as it is. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
