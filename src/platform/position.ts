import { gcj_encrypt } from '@/shared/coordinates'
import { PhoneError } from './errors'
import { send } from './network'
import { isPlayed, played } from './phone'
import { settings } from './settings'

/** In degrees, as maps count them: GCJ-02. */
export interface Point {
  lng: number
  lat: number
}

const LONGEST = 15000

/** Where the phone is. Rejects when it doesn't know, or isn't allowed to tell. */
export async function locate(): Promise<Point> {
  if (isPlayed()) return playedPlace()
  const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
    const fail = ({ message }: { message: string }) => reject(new PhoneError('position', message))
    const options = { enableHighAccuracy: true, timeout: LONGEST }
    if (navigator.geolocation) navigator.geolocation.getCurrentPosition(resolve, fail, options)
    else reject(new PhoneError('unavailable', 'position'))
  })
  const { lat, lon } = gcj_encrypt(coords.latitude, coords.longitude)
  return { lng: lon, lat }
}

/** In the middle of the sandbox's city, until somebody puts the phone elsewhere. */
async function playedPlace(): Promise<Point> {
  const { grants, place } = played
  if (place === null || (grants?.location ?? 'granted') !== 'granted') throw new PhoneError('position')
  return place ?? JSON.parse((await send(`${settings.sandbox}position`)).text)
}
