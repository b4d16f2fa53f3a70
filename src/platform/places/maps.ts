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

/** Where an address is, in that city if one is named. Rejects when the map doesn't know it. */
export async function pointOf(address: string, city = ''): Promise<Point> {
  const { geocodes } = await consult<{ geocodes?: Found[] }>('geocode/geo', { address, city: city || undefined })
  const point = placed(geocodes?.[0]?.location)
  if (!point) throw new PhoneError('missing', address)
  return point
}

/** Places in the home region that match the words, the best match first. */
export async function search(words: string, { size = 5, signal }: { size?: number; signal?: AbortSignal } = {}) {
  const { region } = settings.map
  const fields = { keywords: words, city: region, citylimit: 'true', offset: size, page: 1 }
  const { pois } = await consult<{ pois?: Found[] }>('place/text', fields, signal)
  return placesOf(pois)
}

/** Suggestions for what has been typed, around a point. */
export async function tips(words: string, near: Point, signal?: AbortSignal) {
  const fields = { keywords: words, location: `${near.lng},${near.lat}` }
  return placesOf((await consult<{ tips?: Found[] }>('assistant/inputtips', fields, signal)).tips)
}

/** The address of a point as a text. Rejects when the map knows none. */
export async function addressOf({ lng, lat }: Point, signal?: AbortSignal) {
  const answer = await consult<{ regeocode?: Found }>('geocode/regeo', { location: `${lng},${lat}` }, signal)
  const address = textOf(answer.regeocode?.formatted_address)
  if (!address) throw new PhoneError('missing', 'address')
  return address
}

/** Shows the way in the phone's map app. On Android it always starts at the phone's position. */
export async function navigate(to: Point, name: string, from?: Point) {
  const label = encodeURIComponent(name)
  const address =
    system === 'ios'
      ? `maps://?${from ? `saddr=${bySatellite(from)}&` : ''}daddr=${bySatellite(to)}&q=${label}`
      : `geo:${bySatellite(to)}?q=${bySatellite(to)}(${label})`
  if (!(await openOutside(address))) throw new PhoneError('unavailable', 'map')
}

/** For an unknown field the vendor sends an empty list. */
type Found = Partial<Record<'location' | 'name' | 'address' | 'formatted_address', unknown>>

async function consult<A>(path: string, fields: Fields, signal?: AbortSignal): Promise<A> {
  const { service, key } = settings.map
  if (!service) throw new PhoneError('unavailable', 'map')
  const { text } = await send(`${service}v3/${path}`, { fields: { ...fields, key }, signal })
  const answer = read(text)
  if (!answer || answer.status === '0') throw new PhoneError('silent', 'map')
  return answer as A
}

function read(text: string): { status?: unknown } | undefined {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

const placesOf = (all?: Found[]) =>
  (Array.isArray(all) ? all : []).flatMap((found): Place[] => {
    const point = placed(found?.location)
    return point ? [{ ...point, name: textOf(found.name), address: textOf(found.address) }] : []
  })

function placed(location: unknown): Point | undefined {
  const [, lng, lat] = /^(-?[\d.]+),(-?[\d.]+)$/.exec(textOf(location)) ?? []
  return lng ? { lng: Number(lng), lat: Number(lat) } : undefined
}

/** Map apps expect WGS-84. */
function bySatellite({ lng, lat }: Point) {
  const place = gcj_decrypt_exact(lat, lng)
  return `${place.lat.toFixed(6)},${place.lon.toFixed(6)}`
}
