import { operator } from '@/settings'

/** What has fewer characters is no charger's number. */
export const isTooShort = (text: string) => text.length < 10

/** A report names the charger by its number alone. */
export const isChargerNumber = (text: string) => text.length === 10

/** The charger's number in what its QR code says; `null` for an address that names none. */
export function handleQrcodeResult(text: string) {
  const [, named = ''] = text.split(/hlht:\/\/(.*)/s)
  const end = named.indexOf(`.${operator.id}/`, 1)
  if (end > 0) return named.slice(0, end)
  if (!/https?:\/\//.test(text) || !text.includes('pile')) return text
  return /gun=([^&|/?]*)/i.exec(text)?.[1] ?? null
}
