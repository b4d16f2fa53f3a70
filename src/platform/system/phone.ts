import { settings } from '../settings'

/** What only a phone's system knows. In the sandbox a person or a test sets it by `window.phone`. */

export type System = 'android' | 'ios'
export type Permission = 'location' | 'phone' | 'camera' | 'album' | 'microphone' | 'notices' | 'sms' | 'contacts'
/** `blocked`: the system doesn't ask again; `off`: the location service is switched off. */
export type Grant = 'granted' | 'unasked' | 'denied' | 'blocked' | 'restricted' | 'off'

export interface NetworkState {
  /** How it is connected. */
  type: 'wifi' | '2g' | '3g' | '4g' | '5g' | 'none'
  radio: 'none' | 'gprs' | 'edge' | '3g' | '4g' | '5g'
  sim: boolean
  airplane: boolean
}

interface Played {
  system?: System
  apps?: string[]
  network?: Partial<NetworkState>
  grants?: Partial<Record<Permission, Grant>>
  /** `null`: it doesn't know where it is. */
  place?: { lng: number; lat: number } | null
  /** How long it looks for its place, in ms. */
  search?: number
}

const KEY = 'phone'

/** Outlives a reload and ends with the browser tab, outside the app's store. */
export const played: Played = JSON.parse(globalThis.sessionStorage?.getItem(KEY) ?? '{}')

export function play(change: Played) {
  Object.assign(played, change)
  sessionStorage.setItem(KEY, JSON.stringify(played))
}

export const isPlayed = () => !!settings.sandbox
