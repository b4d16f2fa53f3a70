import type { Resident } from '../../city/residents'
import { DAY, DUES, linesOf, ordersOf, place, TUITION, type Line, type Order } from './book'
import { billsOfStudent, type Student } from './students'

/** What residents are billed for: party dues, and the schools of their children. Amounts are in whole cents. */

declare module '../../city/residents' {
  interface Resident {
    /** Paid and unpaid ones. Those in no order are unpaid. */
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

/** Ids of the bills and orders that every resident has from the start. */
export const [FIRST_BILL, FIRST_ORDER] = [7300, 61200]

/** Unpaid: this month, the two before, and an older one. */
export function duesOf(resident: number): Bill[] {
  const bill = (id: number, name: string, price: number) => ({ id, name, price, count: 1, unit: units[resident % 6] })
  return [
    bill(FIRST_BILL - 1, '上年度补缴', 2500),
    ...[0, 1, 2].map(ago => bill(FIRST_BILL + ago, monthsAgo(ago), ago ? 3000 : 3001)),
  ]
}

/** Paid orders of the three years before, one a quarter. */
export const paidDues = ([{ unit }]: Bill[]) =>
  Array.from({ length: 12 }, (_, quarter): Order => {
    const last = 3 + quarter * 3
    const name = `${monthsAgo(last + 2)}至${monthsAgo(last)}`
    return paidBefore(FIRST_ORDER - 1 - quarter, DUES, { id: FIRST_BILL + last, name, price: 9000, count: 1, unit }, quarter)
  })

/** A paid order, `quarter` quarters before the latest. */
export function paidBefore(id: number, service: number, bill: Bill, quarter: number): Order {
  const [type, means] = paidBy[quarter % 3]
  const at = Date.now() - (88 + quarter * 91) * DAY
  return { id, service, status: 1, shops: shopsOf([bill]), created: at, changed: at, paid: { type, means, at } }
}

const shopsOf = (bills: Bill[]) =>
  [...new Set(bills.map(({ unit }) => unit))].map(name => ({
    id: 0,
    name,
    lines: bills.filter(({ unit }) => unit === name),
  }))

export const periodOf = (bills: Line[]) => [...new Set(bills.map(({ name }) => name))].join('、')

/** Those that are paid, or wait for it. */
export const feeOrders = (resident: Resident, id: number) =>
  ordersOf(resident).filter(({ service, status }) => service === id && status !== 7)

/** What is in no order, or was in one that nobody has paid in time. */
export function unpaidBills(resident: Resident, service: number): Bill[] {
  const ordered = feeOrders(resident, service).flatMap(linesOf)
  const sent = service === TUITION ? resident.students.flatMap(billsOfStudent) : resident.dues
  return sent.filter(({ id }) => !ordered.some(line => line.id === id))
}

export const orderBills = (resident: { orders: Order[] }, service: number, bills: Bill[]) =>
  place(resident, { service, shops: shopsOf(bills) })

export const personOf = ({ wallet, application, profile }: Resident) =>
  wallet?.holder ?? application?.true_name ?? profile.nickname
