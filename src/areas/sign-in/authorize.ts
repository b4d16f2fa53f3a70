import { openOutside, system, toBackground } from '@/platform/app'
import { read, remove, write } from '@/platform/storage'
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

/** The tab shell opens it once the user has signed in. */
export function askAgainLater({ appId, redirectUrl }: LendingRequest) {
  const query = Object.entries({ appId, redirectUrl }).flatMap(([name, text]) => (text ? [`${name}=${text}`] : []))
  write('forward_page', `/hybrid/html/pages/login/authorize.html?${query.join('&')}`)
  remove('forward_page_type')
}

/** Who declines, or goes on signed out, is not asked again. */
export function forgetRequest() {
  if (read('forward_page').includes('authorize.html')) remove('forward_page')
}

/** Back to the app that asked. */
export function decline() {
  forgetRequest()
  if (system === 'android') toBackground()
}
