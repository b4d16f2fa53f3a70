import { openOutside, system, toBackground } from '@/platform/app'
import { parkingScheme, parkingStore, returnAddresses } from '@/settings'
import { decoded } from '@/shared/addresses'

/** Lets residents sign in to partner apps with their account. */

/** A company whose app asks for a resident's account. */
export interface Partner {
  app_name: string
  /** A path of the main server. */
  icon: string
}

/** Parameters of the link by which a partner app asks for a sign-in. `redirectUrl` is URL-encoded. */
export interface AuthorizationRequest {
  appId?: string
  redirectUrl?: string
}

export const returnAddressOf = ({ redirectUrl = '' }: AuthorizationRequest) => decoded(redirectUrl)

/** Whether a sign-in code for that partner may be sent to the address. The address must be registered, with any query. */
export const isReturnAddress = (appId: string, address: string) => returnAddresses.includes(`${appId}=${address.split('?')[0]}`)

/** Whether `handOver` will work. Without a return address it needs the settings of the parking app. */
export const canHandOver = (returnAddress: string) => !!(returnAddress || parkingScheme || parkingStore)

/**
 * Passes the sign-in code to the return address or, without one, to the parking app. If that app can't open, its page in the store
 * does.
 */
export async function handOver(code: string, returnAddress: string) {
  if (returnAddress) return openOutside(`${returnAddress}${returnAddress.includes('?') ? '&' : '?'}code=${code}`)
  const parking = parkingScheme && `${parkingScheme}://pages/login/Login?loginType=third&code=${code}`
  return (parking && (await openOutside(parking))) || openOutside(parkingStore)
}

/** Returns to the partner app. Only Android lets an app go to the background. */
export function returnToPartner() {
  if (system === 'android') toBackground()
}
