import { textOf } from './texts'

/** The pairs of an address's query as they stand, not decoded; null without a "?". */
export function getUrlParam(address: string): Record<string, string> | null {
  const start = address.indexOf('?')
  if (start < 0) return null
  const pieces = address.slice(start + 1).split('&')
  return Object.fromEntries(pieces.filter(piece => piece.includes('=')).map(piece => piece.split(/=(.*)/s, 2)))
}

/** An address without its query, and the query's pairs when it has one. */
export function parseUrl(address: string): { url: string; param?: Record<string, string> } {
  const param = getUrlParam(address)
  return param ? { url: address.slice(0, address.indexOf('?')), param } : { url: address }
}

export const isWeb = (address: string) => /^https?:\/\//i.test(address)

/** The web address in a text that says more, such as that of a code; '' for none. */
export const webAddressIn = (text: string) => /https?:\/\/\S+/i.exec(text)?.[0] ?? ''

/** Whether an address belongs to a server. It is parsed as browsers do, because comparing the texts could be tricked. */
export function isUnder(address: string, base: string): boolean {
  const [target, server] = [webAddress(address), webAddress(base)]
  return !!target && !!server && target.origin === server.origin && folder(target).startsWith(folder(server))
}

/** The complete address of a server's path; '' for an empty one. */
export function absolute(path: unknown, base: string): string {
  const text = textOf(path).trim()
  if (!text || isWeb(text)) return text
  return `${base.replace(/\/+$/, '')}/${text.replace(/^\/+/, '')}`
}

/** `undefined` for anything but a complete address. */
export function parsed(address: string): URL | undefined {
  try {
    return new URL(address)
  } catch {
    return undefined
  }
}

function webAddress(address: string): URL | undefined {
  const url = parsed(address)
  return url && /^https?:$/.test(url.protocol) && !url.username && !url.password ? url : undefined
}

const folder = ({ pathname }: URL) => (pathname.endsWith('/') ? pathname : `${pathname}/`)

/** Decoded once; what cannot be decoded stays as it is. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
