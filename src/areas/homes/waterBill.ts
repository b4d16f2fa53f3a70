import { openWindow } from '@/api/opening/openers'
import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import { openOutside, system } from '@/platform/app'
import { countUse, measure } from '@/platform/companies/statistics'
import { read } from '@/platform/storage'
import { waterBills } from '@/settings'
import { isNumber } from '@/shared/texts'
import type { WaterArrears } from './records'

/** The answer's `code` for a number that the water company doesn't know. */
const UNKNOWN_NUMBER = 1

/**
 * What a customer number owes; `undefined` if the water company doesn't know the number, or has no data for it. Any other answer
 * without an amount counts as failed: it may be the sign-in page of a Wi-Fi network.
 */
export async function askArrears(code: string, signal?: AbortSignal) {
  const isAnswered = ({ code, data }: ApiResponse) =>
    code == UNKNOWN_NUMBER || (data ? (data as Partial<WaterArrears>).amount != null : isNumber(code))
  const options = { by: isAnswered, whole: true, instead: '网络错误！', tokenRequest: false, signal } as const
  const answer = await hybrid.get<ApiResponse<WaterArrears>>('home/water/arrears_new', { code }, options)
  return answer.code == UNKNOWN_NUMBER ? undefined : (answer.data ?? undefined)
}

/** `amount` is the unpaid water in tonnes. Servers may send it as a text: "0.00". */
export const owes = ({ amount }: Pick<WaterArrears, 'amount'>) => !!Number(amount)

/** URL that opens a water bill in the payment company's app. It contains a link into that app, with the path of the bill. */
function billPage(code: string) {
  const bill = new URLSearchParams({ referer: 'GOPAY', billKey: code, instId: waterBills.institution, subBizType: 'WATER' })
  const app = new URLSearchParams({ appId: '20000193', url: `/www/eBill.htm?${bill}` })
  return `${waterBills.page}?${new URLSearchParams({ scheme: `${waterBills.app}?${app}` })}`
}

export const hasPaymentPage = !!waterBills.page

/** Opens the payment of a water bill: on iOS by the system, elsewhere in a web view. */
export function payWater({ code, money }: Pick<WaterArrears, 'code' | 'money'>) {
  const user = read('jk_user_id')
  countUse('waterpay', { user })
  measure('waterFee', Number(money), { amount: String(money), user })
  const address = billPage(code)
  return system === 'ios' ? openOutside(address) : openWindow(address, { name: 'alipay' })
}
