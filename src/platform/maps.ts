import { gcj_decrypt_exact } from '@/shared/coordinates'
import { openOutside, system } from './app'
import { PhoneError } from './errors'
import { send } from './network'
import type { Point } from './position'
import { settings } from './settings'

/** Where an address is, in that city if one is named. Rejects when the map doesn't know it. */
export async function pointOf(address: string, city = ''): Promise<Point> {
  const { service, key } = settings.map
  if (!service) throw new PhoneError('unavailable', 'map')
  const { text } = await send(`${service}v3/geocode/geo`, { fields: { address, city: city || undefined, key } })
  try {
    const [found] = JSON.parse(text).geocodes
    const [, lng, lat] = /^(-?[\d.]+),(-?[\d.]+)$/.exec(found.location)!
    return { lng: Number(lng), lat: Number(lat) }
  } catch {
    throw new PhoneError('missing', address)
  }
}

/** Shows the way in the phone's map app. On Android that starts where the phone is. */
export async function navigate(to: Point, name: string, from?: Point) {
  const label = encodeURIComponent(name)
  const address =
    system === 'ios'
      ? `maps://?${from ? `saddr=${bySatellite(from)}&` : ''}daddr=${bySatellite(to)}&q=${label}`
      : `geo:${bySatellite(to)}?q=${bySatellite(to)}(${label})`
  if (!(await openOutside(address))) throw new PhoneError('unavailable', 'map')
}

/** Map apps count in WGS-84. */
function bySatellite({ lng, lat }: Point) {
  const place = gcj_decrypt_exact(lat, lng)
  return `${place.lat.toFixed(6)},${place.lon.toFixed(6)}`
}
