import type { BillMonth, ChargeBill } from '@/areas/charging/money/records'
import { daysAgo, timeText } from '../../times'

/** A transaction on the charging accounts. */
export type Bill = ChargeBill & Record<'trade_type' | 'pay_channel', number>

/** Values of `trade_type`. */
export const EXPENSE = 1
export const TOP_UP = 2
export const WITHDRAWAL = 3
const REFUND = 4

/** Values of `pay_channel`. 2 is the special account. */
const GENERAL_ACCOUNT = 1
export const WECHAT = 3
export const ALIPAY = 4

let lastNumber = 730000

export function billOf(
  trade_type: number,
  pay_channel: number,
  amount: number,
  remark: string,
  create_time = timeText(new Date()),
): Bill {
  const id = ++lastNumber
  return { id, order_no: `QD${id}`, trade_type, pay_channel, amount: amount.toFixed(2), remark, create_time }
}

/** The bills that exist at the start, without those for charging. */
export const oldBills = () => [
  billOf(TOP_UP, WECHAT, 100, '账户充值', daysAgo(4, '09:20')),
  billOf(TOP_UP, ALIPAY, 200, '账户充值', daysAgo(31, '12:05')),
  billOf(REFUND, GENERAL_ACCOUNT, 6.2, '重复扣款退回', daysAgo(33, '16:30')),
  billOf(WITHDRAWAL, ALIPAY, -50, '余额提现', daysAgo(60, '20:11')),
  billOf(TOP_UP, ALIPAY, 300, '账户充值', daysAgo(62, '07:48')),
]

/** Groups a page of bills by month. */
export function byMonth(bills: Bill[]) {
  const months: Required<BillMonth>[] = []
  for (const bill of bills) {
    const ym = bill.create_time.slice(0, 7)
    if (months.at(-1)?.ym !== ym) months.push({ ym, data: [] })
    months.at(-1)!.data.push(bill)
  }
  return months
}
