import { operator } from '@/settings'

/** For a typed number or the text of a QR code: both have at least 10 characters. */
export const isTooShort = (text: string) => text.length < 10

/** Fault reports accept only numbers of exactly 10 characters. */
export const isChargerNumber = (text: string) => text.length === 10

/** Extracts the charger's number from the text of its QR code; `null` for a charger's URL without one. */
export function handleQrcodeResult(text: string) {
  const [, rest = ''] = text.split(/hlht:\/\/(.*)/s)
  const end = rest.indexOf(`.${operator.id}/`, 1)
  if (end > 0) return rest.slice(0, end)
  // Any other text is taken for the number itself.
  if (!/https?:\/\//.test(text) || !text.includes('pile')) return text
  return /gun=([^&|/?]*)/i.exec(text)?.[1] ?? null
}
