import type { Resident } from '../../city/residents'
import { DAY, DUES, linesOf, ordersOf, OrderStatus, placeOrder, TUITION, type Line, type Order } from './book'
import { billsOfStudent, type Student } from './students'

/** What residents are billed for: party dues, and the schools of their children. Amounts are in whole cents. */

declare module '../../city/residents' {
  interface Resident {
    /** Bills for party dues. They stay here after they are paid. */
    dues: Bill[]
    students: Student[]
  }
}

export interface Bill extends Line {
  /** The organisation that is paid. */
  unit: string
}

export const units = `澄湾街道云杉社区党支部 澄湾街道桂雨社区党支部 望潮街道银杏里党支部 望潮街道老码头党支部 北岭镇茶山村党支部
  北岭镇禾下村党支部 市图书馆党支部 市公交公司第一党支部 市公交公司第二党支部 市第一中学党支部 市实验小学党支部 市人民医院内科党支部
  市人民医院护理党支部 市自来水厂党支部 城市少年宫党支部 云杉书屋联合党支部 澄湾茶舍联合党支部 市环卫所党支部 湖滨公园管理处党支部
  市博物馆党支部 市体育中心党支部 退役军人服务站党支部 市邮政局投递党支部 新就业群体第一党支部`.split(/\s+/)

const payMethods = [
  ['1', '我的钱包'],
  ['4', '微信支付'],
  ['2', '澄湾银行储蓄卡（6021）'],
]

function monthsAgo(ago: number) {
  const today = new Date()
  const date = new Date(today.getFullYear(), today.getMonth() - ago)
  return `${date.getFullYear()}年${date.getMonth() + 1}月`
}

/**
 * Ids at the start. The bills of earlier months have the ids after that of this month's bill, and paid orders the ids before that
 * of the unpaid order.
 */
export const [THIS_MONTHS_BILL, UNPAID_ORDER] = [7300, 61200]

/** Dues that are unpaid at the start: for last year, this month, and the two months before. */
export function duesOf(residentId: number): Bill[] {
  const bill = (id: number, name: string, price: number) => ({ id, name, price, count: 1, unit: units[residentId % 6] })
  return [
    bill(THIS_MONTHS_BILL - 1, '上年度补缴', 2500),
    ...[0, 1, 2].map(ago => bill(THIS_MONTHS_BILL + ago, monthsAgo(ago), ago ? 3000 : 3001)),
  ]
}

/** Paid orders for the twelve quarters before the unpaid months. */
export const paidDues = ([{ unit }]: Bill[]) =>
  Array.from({ length: 12 }, (_, quarter): Order => {
    const last = 3 + quarter * 3
    const name = `${monthsAgo(last + 2)}至${monthsAgo(last)}`
    return paidOrder(
      UNPAID_ORDER - 1 - quarter,
      DUES,
      { id: THIS_MONTHS_BILL + last, name, price: 9000, count: 1, unit },
      quarter,
    )
  })

/** A paid order. `quarter` 0 is the latest quarter, 1 the one before. */
export function paidOrder(id: number, service: number, bill: Bill, quarter: number): Order {
  const [type, means] = payMethods[quarter % 3]
  const at = Date.now() - (88 + quarter * 91) * DAY
  return { id, service, status: OrderStatus.paid, shops: shopsOf([bill]), created: at, changed: at, paid: { type, means, at } }
}

const shopsOf = (bills: Bill[]) =>
  [...new Set(bills.map(({ unit }) => unit))].map(name => ({
    id: 0,
    name,
    lines: bills.filter(({ unit }) => unit === name),
  }))

export const periodOf = (bills: Line[]) => [...new Set(bills.map(({ name }) => name))].join('、')

/** A resident's orders of one service, without closed ones. */
export const feeOrders = (resident: Resident, service: number) =>
  ordersOf(resident).filter(order => order.service === service && order.status !== OrderStatus.closed)

/** Bills that are in no order, or only in one that was cancelled or has expired. */
export function billsWithoutOrder(resident: Resident, service: number): Bill[] {
  const orderedBills = feeOrders(resident, service).flatMap(linesOf)
  const bills = service === TUITION ? resident.students.flatMap(billsOfStudent) : resident.dues
  return bills.filter(({ id }) => !orderedBills.some(line => line.id === id))
}

export const orderBills = (resident: { orders: Order[] }, service: number, bills: Bill[]) =>
  placeOrder(resident, { service, shops: shopsOf(bills) })

/** `application` is the resident's request for certification. */
export const fullNameOf = ({ wallet, application, profile }: Resident) =>
  wallet?.holder ?? application?.true_name ?? profile.nickname
