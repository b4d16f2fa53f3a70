import { gcj_encrypt } from '@/shared/coordinates'
import { PhoneError } from '../errors'
import { settings } from '../settings'
import { isPlayed, played } from '../system/phone'
import { inTurn } from '../system/questions'
import { shell } from '../system/shell'

/** In degrees, as maps count them: GCJ-02. */
export interface Point {
  lng: number
  lat: number
}

const TIMEOUT = 15000
/** In ms. Longer ago the phone may have been anywhere. */
const RECENT = 5 * 60_000

/**
 * Where the phone is. Rejects when it doesn't know, or isn't allowed to tell. Without a network satellites may take too long;
 * after `orLastAfter` ms the place that it knew a moment ago will do.
 */
export async function locate({ orLastAfter }: { orLastAfter?: number } = {}): Promise<Point> {
  if (isPlayed()) return playedPlace()
  if (shell === 'android') await (asked ??= inTurn(ask))
  const { coords } = await fix({ enableHighAccuracy: true, timeout: orLastAfter ?? TIMEOUT }).catch(fault => {
    if (orLastAfter) return fix({ maximumAge: RECENT, timeout: 0 })
    throw fault
  })
  const { lat, lon } = gcj_encrypt(coords.latitude, coords.longitude)
  return { lng: lon, lat }
}

/** Has the system ask its user, and looks for nothing. */
const ask = () => fix({ maximumAge: Infinity, timeout: 0 }).catch(() => {})
let asked: Promise<unknown> | undefined

const fix = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) => {
    const fail = ({ message }: { message: string }) => reject(new PhoneError('position', message))
    if (navigator.geolocation) navigator.geolocation.getCurrentPosition(resolve, fail, options)
    else reject(new PhoneError('unavailable', 'position'))
  })

/** The middle of the city, unless `window.phone` has set another place. */
async function playedPlace() {
  const { grants, place, search = 200 } = played
  await new Promise(resolve => setTimeout(resolve, search))
  if (place === null || (grants?.location ?? 'granted') !== 'granted') throw new PhoneError('position')
  return { ...(place ?? settings.map.centre) }
}
