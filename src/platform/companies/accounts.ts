import { askCompany } from './company'
import { PhoneError } from '../errors'
import { settings } from '../settings'

export type Service = 'weixin' | 'apple'

/** Apple only gives `openid`. */
export interface OutsideAccount {
  openid: string
  unionid?: string
  nickname?: string
  headimgurl?: string
  sex?: number
  province?: string
  city?: string
  language?: string
}

/** The outside companies whose accounts this phone can sign in with. */
export const listServices = async (): Promise<Service[]> => (settings.sandbox ? ['weixin', 'apple'] : [])

/** Returns `undefined` if the user cancels. Rejects with `account` if the company gives an account without its id. */
export async function signIn(service: Service): Promise<OutsideAccount | undefined> {
  if (!(await listServices()).includes(service)) throw new PhoneError('unavailable', service)
  const answer = await askCompany<{ account?: OutsideAccount; fault?: string }>(`accounts/${service}`)
  if (answer?.fault) throw new PhoneError(answer.fault)
  const account = answer?.account
  if (account && !account[service === 'weixin' ? 'unionid' : 'openid']) throw new PhoneError('account', service)
  return account
}

/** A browser keeps no session at the company, so there is nothing to end. */
export async function signOut(service: Service) {
  if (!(await listServices()).includes(service)) throw new PhoneError('unavailable', service)
}
