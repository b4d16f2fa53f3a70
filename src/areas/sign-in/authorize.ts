import { openOutside, system, toBackground } from '@/platform/app'
import { parkingScheme, parkingStore, returnAddresses } from '@/settings'
import { decoded } from '@/shared/addresses'

/** Lending the account to partner apps of the city. */

export interface Partner {
  app_name: string
  /** A path of the main server. */
  icon: string
}

/** As they stand in the link that a partner has opened: the return address is encoded. */
export interface LendingRequest {
  appId?: string
  redirectUrl?: string
}

export const returnAddressOf = ({ redirectUrl = '' }: LendingRequest) => decoded(redirectUrl)

/** Anybody can name a partner; its codes go to its own address alone. The query is the partner's. */
export const isReturnAddress = (appId: string, address: string) => returnAddresses.includes(`${appId}=${address.split('?')[0]}`)

/** Without the parking app's settings there is nowhere to go for who names no address. */
export const canHandOver = (returnAddress: string) => !!(returnAddress || parkingScheme || parkingStore)

/** To the return address, without one to the parking app. */
export async function handOver(code: string, returnAddress: string) {
  if (returnAddress) return openOutside(`${returnAddress}${returnAddress.includes('?') ? '&' : '?'}code=${code}`)
  const parking = parkingScheme && `${parkingScheme}://pages/login/Login?loginType=third&code=${code}`
  return (parking && (await openOutside(parking))) || openOutside(parkingStore)
}

/** Back to the app that asked. */
export function decline() {
  if (system === 'android') toBackground()
}
