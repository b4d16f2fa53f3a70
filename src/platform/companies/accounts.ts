import { askInCompany } from './company'
import { PhoneError } from '../errors'
import { settings } from '../settings'

export type Service = 'weixin' | 'apple'

/** Apple tells no more than the id. */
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
export const list = async (): Promise<Service[]> => (settings.sandbox ? ['weixin', 'apple'] : [])

/** Nothing: the person has cancelled. Rejects with `account` when the company has signed in but tells no account. */
export async function signIn(service: Service): Promise<OutsideAccount | undefined> {
  if (!(await list()).includes(service)) throw new PhoneError('unavailable', service)
  const answer = await askInCompany<{ account?: OutsideAccount; fault?: string }>(`accounts/${service}`)
  if (answer?.fault) throw new PhoneError(answer.fault)
  const account = answer?.account
  if (account && !account[service === 'weixin' ? 'unionid' : 'openid']) throw new PhoneError('account', service)
  return account
}

/** A browser keeps nobody signed in at the company. */
export async function signOut(service: Service) {
  if (!(await list()).includes(service)) throw new PhoneError('unavailable', service)
}
