import { openWindow } from '@/api/opening/openers'
import type { ApiResponse } from '@/api/records'
import { hybrid } from '@/api/requests'
import { openOutside, system } from '@/platform/app'
import { count, measure } from '@/platform/companies/statistics'
import { read } from '@/platform/storage'
import { waterBills } from '@/settings'
import { isNumber } from '@/shared/texts'
import type { WaterArrears } from './records'

/**
 * What a number owes; nothing if the water company doesn't know it. Without figures, or with the sign-in page of some network in
 * place of them, nothing has been answered.
 */
export async function askArrears(code: string, signal?: AbortSignal) {
  const isAnswered = ({ code, data }: ApiResponse) =>
    code == 1 || (data ? (data as Partial<WaterArrears>).amount != null : isNumber(code))
  const options = { by: isAnswered, whole: true, instead: '网络错误！', tokenRequest: false, signal } as const
  const answer = await hybrid.get<ApiResponse<WaterArrears>>('home/water/arrears_new', { code }, options)
  return answer.code == 1 ? undefined : (answer.data ?? undefined)
}

/** Servers send numbers as texts too: "0.00" owes nothing. */
export const owes = ({ amount }: Pick<WaterArrears, 'amount'>) => !!Number(amount)

/** The payment company's page of a number's water bill: an address within the link of its app, within the address that opens that. */
function billPage(code: string) {
  const bill = new URLSearchParams({ referer: 'GOPAY', billKey: code, instId: waterBills.institution, subBizType: 'WATER' })
  const app = new URLSearchParams({ appId: '20000193', url: `/www/eBill.htm?${bill}` })
  return `${waterBills.page}?${new URLSearchParams({ scheme: `${waterBills.app}?${app}` })}`
}

export const canPay = !!waterBills.page

/** iPhones hand the address to the app itself. */
export function payWater({ code, money }: Pick<WaterArrears, 'code' | 'money'>) {
  const user = read('jk_user_id')
  count('waterpay', { user })
  measure('waterFee', Number(money), { amount: String(money), user })
  const address = billPage(code)
  return system === 'ios' ? openOutside(address) : openWindow(address, { name: 'alipay' })
}
