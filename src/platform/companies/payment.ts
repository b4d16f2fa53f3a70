import { askCompany } from './company'
import { PhoneError } from '../errors'
import { simulatedPhone } from '../system/phone'
import { settings } from '../settings'

export type Channel = 'weixin' | 'alipay'

const isChannel = (app: string): app is Channel => app === 'alipay' || app === 'weixin'

/** The payment apps on this phone. */
export const channels = async (): Promise<Channel[]> =>
  settings.sandbox ? (simulatedPhone.apps ?? ['alipay', 'weixin']).filter(isChannel) : []

/**
 * Pays an order, given as the text that the server has made for the payment app. Returns false if the user has cancelled, and
 * `undefined` if they came back without a result and may have paid. Rejects with the company's error code.
 */
export async function pay(channel: Channel, order: string) {
  if (!(await channels()).includes(channel)) throw new PhoneError('unavailable', channel)
  const answer = await askCompany<{ paid?: boolean; fault?: string }>(`pay/${channel}?order=${encodeURIComponent(order)}`)
  if (answer?.fault) throw new PhoneError(answer.fault)
  return answer && !!answer.paid
}
