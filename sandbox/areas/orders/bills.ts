import type { Resident } from '../../city/residents'
import { DAY, DUES, ordersOf, place, type Line, type Order } from './book'

/** Party dues that residents are billed for, and the orders that they make of bills. Amounts are in whole cents. */

declare module '../../city/residents' {
  interface Resident {
    fees: Fees
  }
}

export interface Fees {
  /** The organisation that they are owed to. */
  unit: string
  unpaid: Line[]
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

const bill = (id: number, period: string, price: number): Line => ({ id, name: period, price, count: 1 })
const shopsOf = (unit: string, lines: Line[]) => [{ id: 0, name: unit, lines }]

/** Those that every resident begins with. */
export const [FIRST_BILL, FIRST_ORDER] = [7300, 61200]

/** This month and the two before are to be paid; the three years before have been, by the quarter. */
export function feesOf(resident: number): { fees: Fees; orders: Order[] } {
  const unit = units[resident % 6]
  const unpaid = [0, 1, 2].map(ago => bill(FIRST_BILL + ago, monthsAgo(ago), ago ? 3000 : 3001))
  const orders = Array.from({ length: 12 }, (_, quarter): Order => {
    const [type, means] = paidBy[quarter % 3]
    const last = 3 + quarter * 3
    const at = Date.now() - (88 + quarter * 91) * DAY
    const shops = shopsOf(unit, [bill(FIRST_BILL + last, `${monthsAgo(last + 2)}至${monthsAgo(last)}`, 9000)])
    const paid = { type, means, at }
    return { id: FIRST_ORDER - 1 - quarter, service: DUES, status: 1, shops, created: at, changed: at, paid }
  })
  return { fees: { unit, unpaid }, orders }
}

/** One that the first resident has left unpaid. */
export const leftUnpaid = () => bill(FIRST_BILL - 1, '上年度补缴', 2500)

export const periodOf = (bills: Line[]) => bills.map(({ name }) => name).join('、')
export const billsOf = ({ shops }: Order) => shops[0].lines

/** Those that are paid, or wait for it. */
export const feeOrders = (resident: Resident) =>
  ordersOf(resident).filter(({ service, status }) => service === DUES && status !== 7)

/** Of what is not paid in time, the bills are owed as before. */
export function makeOrder({ fees, orders }: Pick<Resident, 'fees' | 'orders'>, bills: Line[]): Order {
  fees.unpaid = fees.unpaid.filter(bill => !bills.includes(bill))
  const lapses = () => (fees.unpaid = [...fees.unpaid, ...bills].sort((one, other) => one.id - other.id))
  return place({ orders }, { service: DUES, shops: shopsOf(fees.unit, bills), lapses })
}

export const personOf = ({ wallet, application, profile }: Resident) =>
  wallet?.holder ?? application?.true_name ?? profile.nickname
