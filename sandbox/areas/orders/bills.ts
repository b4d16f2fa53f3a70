import { daysAgo } from '../../times'

/** Party dues that residents are billed for, and the orders that they make of bills. Amounts are in whole cents. */

export interface Bill {
  id: number
  period: string
  amount: number
}

export interface FeeOrder {
  id: number
  bills: Bill[]
  created: number
  paid?: { type: string; means: string; time: string }
}

export interface Fees {
  /** The organisation that they are owed to. */
  unit: string
  unpaid: Bill[]
  /** The newest first. */
  orders: FeeOrder[]
}

export const units = `澄湾街道云杉社区党支部 澄湾街道桂雨社区党支部 望潮街道银杏里党支部 望潮街道老码头党支部 北岭镇茶山村党支部
  北岭镇禾下村党支部 市图书馆党支部 市公交公司第一党支部 市公交公司第二党支部 市第一中学党支部 市实验小学党支部 市人民医院内科党支部
  市人民医院护理党支部 市自来水厂党支部 城市少年宫党支部 云杉书屋联合党支部 澄湾茶舍联合党支部 市环卫所党支部 湖滨公园管理处党支部
  市博物馆党支部 市体育中心党支部 退役军人服务站党支部 市邮政局投递党支部 新就业群体第一党支部`.split(/\s+/)

const paidBy = [
  ['1', '我的钱包'],
  ['4', '微信支付'],
  ['2', '澄湾银行储蓄卡（6021）'],
]

function monthsAgo(ago: number) {
  const today = new Date()
  const date = new Date(today.getFullYear(), today.getMonth() - ago)
  return `${date.getFullYear()}年${date.getMonth() + 1}月`
}

/** Those that every resident begins with. */
export const [FIRST_BILL, FIRST_ORDER] = [7300, 61200]

/** This month and the two before are to be paid; the three years before have been, by the quarter. */
export function feesOf(resident: number, ordered: boolean): Fees {
  const bill = (ago: number): Bill => ({ id: FIRST_BILL + ago, period: monthsAgo(ago), amount: ago ? 3000 : 3001 })
  const fees: Fees = {
    unit: units[resident % 6],
    unpaid: [0, 1, 2].map(bill),
    orders: Array.from({ length: 12 }, (_, quarter) => {
      const [type, means] = paidBy[quarter % 3]
      const last = 3 + quarter * 3
      const bills = [{ id: FIRST_BILL + last, period: `${monthsAgo(last + 2)}至${monthsAgo(last)}`, amount: 9000 }]
      const paid = { type, means, time: daysAgo(88 + quarter * 91, '19:24') }
      return { id: FIRST_ORDER - 1 - quarter, bills, created: 0, paid }
    }),
  }
  if (ordered) makeOrder(fees, [{ id: FIRST_BILL - 1, period: '上年度补缴', amount: 2500 }], FIRST_ORDER)
  return fees
}

const HALF_AN_HOUR = 30 * 60_000

export const totalOf = (bills: Bill[]) => bills.reduce((sum, { amount }) => sum + amount, 0)
export const periodOf = (bills: Bill[]) => bills.map(({ period }) => period).join('、')

/** Orders that nobody has paid in time give their bills back. */
export function settle(fees: Fees) {
  for (const order of fees.orders) if (!order.paid && Date.now() > order.created + HALF_AN_HOUR) cancel(fees, order)
  return fees
}

export function cancel(fees: Fees, order: FeeOrder) {
  fees.orders = fees.orders.filter(other => other !== order)
  fees.unpaid = [...fees.unpaid, ...order.bills].sort((one, other) => one.id - other.id)
}

export function makeOrder(fees: Fees, bills: Bill[], id: number): FeeOrder {
  const order = { id, bills, created: Date.now() }
  fees.unpaid = fees.unpaid.filter(bill => !bills.includes(bill))
  fees.orders.unshift(order)
  return order
}
