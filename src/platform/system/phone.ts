import { settings } from '../settings'

/** What a phone's system knows. In the sandbox, a person or a test simulates the phone by `window.phone`. */

export type System = 'android' | 'ios'
export type Permission = 'location' | 'phone' | 'camera' | 'album' | 'microphone' | 'notices' | 'sms' | 'contacts'
/** `blocked`: the system doesn't ask again; `off`: the location service is switched off. */
export type Grant = 'granted' | 'unasked' | 'denied' | 'blocked' | 'restricted' | 'off'

export interface NetworkState {
  type: 'wifi' | '2g' | '3g' | '4g' | '5g' | 'none'
  /** The radio technology of a mobile network. */
  radio: 'none' | 'gprs' | 'edge' | '3g' | '4g' | '5g'
  sim: boolean
  airplane: boolean
}

interface SimulatedPhone {
  system?: System
  /** Other installed apps: "alipay" and "weixin" for paying, "weixin" and "sinaweibo" for sharing, and URL schemes for links. */
  apps?: string[]
  network?: Partial<NetworkState>
  grants?: Partial<Record<Permission, Grant>>
  /** `null`: the phone can't find its position. */
  place?: { lng: number; lat: number } | null
  /** In ms: how long the phone takes to find its position. */
  search?: number
}

const KEY = 'phone'

/** Survives a reload, but not the end of the browser tab. */
export const simulatedPhone: SimulatedPhone = JSON.parse(globalThis.sessionStorage?.getItem(KEY) ?? '{}')

export function changeSimulatedPhone(change: SimulatedPhone) {
  Object.assign(simulatedPhone, change)
  sessionStorage.setItem(KEY, JSON.stringify(simulatedPhone))
}

export const isSimulated = () => !!settings.sandbox
