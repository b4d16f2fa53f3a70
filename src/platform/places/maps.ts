import { gcj_decrypt_exact } from '@/shared/coordinates'
import { textOf } from '@/shared/texts'
import { openOutside, system } from '../app'
import { PhoneError } from '../errors'
import { send, type Fields } from '../network'
import type { Point } from './position'
import { settings } from '../settings'

export interface Place extends Point {
  name: string
  address: string
}

/** The point of an address. `city` narrows the search. Rejects with `missing` if the map doesn't know the address. */
export async function pointOf(address: string, city = ''): Promise<Point> {
  const { geocodes } = await askVendor<{ geocodes?: VendorPlace[] }>('geocode/geo', { address, city: city || undefined })
  const point = pointFrom(geocodes?.[0]?.location)
  if (!point) throw new PhoneError('missing', address)
  return point
}

/** Places in the home region that match the words, the best match first. */
export async function search(words: string, { size = 5, signal }: { size?: number; signal?: AbortSignal } = {}) {
  const { region } = settings.map
  const fields = { keywords: words, city: region, citylimit: 'true', offset: size, page: 1 }
  const { pois } = await askVendor<{ pois?: VendorPlace[] }>('place/text', fields, signal)
  return placesOf(pois)
}

/** Suggests places around a point that match the words typed so far. */
export async function suggestPlaces(words: string, near: Point, signal?: AbortSignal) {
  const fields = { keywords: words, location: `${near.lng},${near.lat}` }
  return placesOf((await askVendor<{ tips?: VendorPlace[] }>('assistant/inputtips', fields, signal)).tips)
}

/** The address of a point. Rejects with `missing` if the map knows none. */
export async function addressOf({ lng, lat }: Point, signal?: AbortSignal) {
  const answer = await askVendor<{ regeocode?: VendorPlace }>('geocode/regeo', { location: `${lng},${lat}` }, signal)
  const address = textOf(answer.regeocode?.formatted_address)
  if (!address) throw new PhoneError('missing', 'address')
  return address
}

/** Shows the way in the phone's map app. On Android it always starts at the phone's position. */
export async function navigate(to: Point, name: string, from?: Point) {
  const label = encodeURIComponent(name)
  const address =
    system === 'ios'
      ? `maps://?${from ? `saddr=${toGps(from)}&` : ''}daddr=${toGps(to)}&q=${label}`
      : `geo:${toGps(to)}?q=${toGps(to)}(${label})`
  if (!(await openOutside(address))) throw new PhoneError('unavailable', 'map')
}

/** A place as the map vendor sends it. An unknown field is an empty list. */
type VendorPlace = Partial<Record<'location' | 'name' | 'address' | 'formatted_address', unknown>>

/** Sends a request to the map vendor's web service. */
async function askVendor<A>(path: string, fields: Fields, signal?: AbortSignal): Promise<A> {
  const { service, key } = settings.map
  if (!service) throw new PhoneError('unavailable', 'map')
  const { text } = await send(`${service}v3/${path}`, { fields: { ...fields, key }, signal })
  const answer = parseJson(text)
  if (!answer || answer.status === '0') throw new PhoneError('silent', 'map')
  return answer as A
}

function parseJson(text: string): { status?: unknown } | undefined {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

const placesOf = (all?: VendorPlace[]) =>
  (Array.isArray(all) ? all : []).flatMap((vendorPlace): Place[] => {
    const point = pointFrom(vendorPlace?.location)
    return point ? [{ ...point, name: textOf(vendorPlace.name), address: textOf(vendorPlace.address) }] : []
  })

function pointFrom(location: unknown): Point | undefined {
  const [, lng, lat] = /^(-?[\d.]+),(-?[\d.]+)$/.exec(textOf(location)) ?? []
  return lng ? { lng: Number(lng), lat: Number(lat) } : undefined
}

/** Map apps expect the coordinates of GPS (WGS-84), not the map vendor's (GCJ-02). */
function toGps({ lng, lat }: Point) {
  const place = gcj_decrypt_exact(lat, lng)
  return `${place.lat.toFixed(6)},${place.lon.toFixed(6)}`
}
