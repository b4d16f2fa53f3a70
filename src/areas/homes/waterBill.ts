import { openWindow } from '@/api/opening'
import { openOutside, system } from '@/platform/app'
import { count, measure } from '@/platform/companies/statistics'
import { read } from '@/platform/storage'
import { waterBills } from '@/settings'
import type { WaterArrears } from './records'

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
