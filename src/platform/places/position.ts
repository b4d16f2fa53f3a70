import { gcj_encrypt } from '@/shared/coordinates'
import { PhoneError } from '../errors'
import { settings } from '../settings'
import { isSimulated, simulatedPhone } from '../system/phone'
import { inTurn } from '../system/questions'
import { shell } from '../system/shell'

/** In degrees, in the map vendor's coordinate system GCJ-02. */
export interface Point {
  lng: number
  lat: number
}

/** In ms. */
const TIMEOUT = 15000
/** In ms. An older position is of no use. */
const RECENT = 5 * 60_000

/**
 * The phone's position. Rejects if it is unknown or the permission is missing. Without a network the search can take long; after
 * `orLastAfter` ms a recent position is returned instead.
 */
export async function locate({ orLastAfter }: { orLastAfter?: number } = {}): Promise<Point> {
  if (isSimulated()) return simulatedPosition()
  if (shell === 'android') await (permissionRequest ??= inTurn(requestPermission))
  const { coords } = await getPosition({ enableHighAccuracy: true, timeout: orLastAfter ?? TIMEOUT }).catch(fault => {
    if (orLastAfter) return getPosition({ maximumAge: RECENT, timeout: 0 })
    throw fault
  })
  const { lat, lon } = gcj_encrypt(coords.latitude, coords.longitude)
  return { lng: lon, lat }
}

/** Asks for no new position, only for the permission. Android's web view can ask for only one permission at a time. */
const requestPermission = () => getPosition({ maximumAge: Infinity, timeout: 0 }).catch(() => {})
let permissionRequest: Promise<unknown> | undefined

const getPosition = (options: PositionOptions) =>
  new Promise<GeolocationPosition>((resolve, reject) => {
    const fail = ({ message }: { message: string }) => reject(new PhoneError('position', message))
    if (navigator.geolocation) navigator.geolocation.getCurrentPosition(resolve, fail, options)
    else reject(new PhoneError('unavailable', 'position'))
  })

/** The middle of the city, unless `window.phone` has set another place. */
async function simulatedPosition() {
  const { grants, place, search = 200 } = simulatedPhone
  await new Promise(resolve => setTimeout(resolve, search))
  if (place === null || (grants?.location ?? 'granted') !== 'granted') throw new PhoneError('position')
  return { ...(place ?? settings.map.centre) }
}
