import { DUES, ENROLLMENT, GROUP_BUYING, MALL, TUITION } from '@/areas/orders/services'
import { timeText } from '../../times'
import { payBack, type Wallet } from '../wallet/books'
import { A_WHILE, endOfTeam, fill, isMember, join, lacksOf, type Member, type Team } from './teams'

export { A_WHILE }

/**
 * The city's one book of orders: what residents order in any service is written down here, and moves on by itself, as shops,
 * teams and time have it. Amounts are in whole cents, moments in ms.
 */

export { DUES, TUITION, GROUP_BUYING, MALL, ENROLLMENT }

declare module '../../city/residents' {
  interface Resident {
    /** The newest first. */
    orders: Order[]
  }
}

/** What a shop has left of one thing, and how much of it it has sold. It counts once it is paid for. */
export interface Stock {
  left: number
  sold: number
}

/** One thing ordered, or one bill. */
export interface Line {
  id: number
  name: string
  price: number
  count: number
  format?: string
  /** Whose bill it is, where residents are billed for others. */
  person?: string
  cover?: string
  stock?: Stock
}

export interface Shop {
  id: number
  name: string
  lines: Line[]
  freight?: number
  received?: boolean
}

/** What can be ordered. Shops send parcels; all else is there at once, some of it as codes. Bills are none of these. */
export interface Wish {
  service: number
  shops: Shop[]
  goods?: 'parcel' | 'virtual' | 'voucher'
  discount?: number
  address?: { user_name: string; user_phone: string; detail_address: string }
  /** Who buys together, and who of them has ordered this. */
  team?: Team
  buyer?: Member
  remark?: string
}

export interface Order extends Wish {
  id: number
  /** 0: to be paid, 1: paid, 3: sent, 6: refunded, 7: closed, 9: complete, 10: waits for others to join. */
  status: number
  created: number
  /** Its last change of state. */
  changed: number
  paid?: { type: string; means: string; at: number }
  /** What WeChat Pay has been asked to collect for it, and may until it has. */
  trade?: string
  sent?: number
  /** When the shop does its part. */
  next?: number
  /** How many of its codes have been redeemed. */
  redeemed?: number
}

const MINUTE = 60_000
export const HALF_AN_HOUR = 30 * MINUTE
export const DAY = 24 * 60 * MINUTE

let lastOrder = 62000

export function place({ orders }: { orders: Order[] }, wish: Wish): Order {
  const now = Date.now()
  const order = { ...wish, id: ++lastOrder, status: 0, created: now, changed: now }
  orders.unshift(order)
  return order
}

/** As the book stands at this moment. */
export function ordersOf({ orders, wallet }: { orders: Order[]; wallet?: Wallet }) {
  for (const order of orders) {
    if (order.status === 10) settle(order, wallet)
    if (Date.now() >= (order.next ?? Infinity)) goOn(order)
    if (Date.now() >= endOf(order)) change(order, order.status === 0 ? 7 : 9)
  }
  return orders
}

export const orderOf = (resident: { orders: Order[] }, id?: string) => ordersOf(resident).find(order => String(order.id) === id)

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)
export const linesOf = ({ shops }: Pick<Order, 'shops'>) => shops.flatMap(({ lines }) => lines)
export const priceOf = ({ shops }: Pick<Order, 'shops'>) => sum(linesOf({ shops }).map(({ price, count }) => price * count))
export const freightOf = ({ shops }: Pick<Order, 'shops'>) => sum(shops.map(({ freight = 0 }) => freight))
/** Without what a way to pay costs on top. */
export const totalOf = (order: Pick<Order, 'shops' | 'discount'>) => priceOf(order) + freightOf(order) - (order.discount ?? 0)

/** Its part of an amount that concerns all of these, so that the parts add up. */
function shareOf(amount: number, line: Line, lines: Line[]) {
  const before = lines.slice(0, lines.indexOf(line))
  const upTo = (some: Line[]) => Math.round((amount * priceOf({ shops: [{ id: 0, name: '', lines: some }] })) / (price || 1))
  const price = priceOf({ shops: [{ id: 0, name: '', lines }] })
  return upTo([...before, line]) - upTo(before)
}

/** What goes back for one thing: what was paid for it, and the freight of what hasn't been sent. */
export function worthOf(order: Order, line: Line) {
  const { lines, freight = 0 } = order.shops.find(({ lines }) => lines.includes(line))!
  const paid = line.price * line.count - shareOf(order.discount ?? 0, line, linesOf(order))
  return paid + (order.sent ? 0 : shareOf(freight, line, lines))
}

export const numberOf = ({ id }: Order) => `QS2026${id}`

export function change(order: Order, status: number, next?: number) {
  Object.assign(order, { status, changed: Date.now(), next })
}

/** The team is complete, or it never will be and the money goes back. */
function settle(order: Order, wallet?: Wallet) {
  const team = order.team!
  const isIn = isMember(team, order.buyer?.id)
  if (isIn && !lacksOf(team)) deliver(order)
  else if (!isIn || Date.now() >= endOfTeam(team)) {
    change(order, 6)
    if (wallet) {
      const { service, shops } = order
      payBack(wallet, { amount: totalOf(order), payee: shops[0].name, remark: '拼团未成功', service })
    }
  }
}

/** Nobody has paid, or confirmed the receipt, by then. */
function endOf({ status, created, goods, sent, paid }: Order) {
  if (status === 0) return created + HALF_AN_HOUR
  return status === 3 ? (goods === 'parcel' ? sent! : paid!.at) + 10 * DAY : Infinity
}

/** Brings the end of what an order waits for so near. */
export function hurry(order: Order, left: number) {
  const earlier = endOf(order) - Date.now() - left
  if (order.status === 0) order.created -= earlier
  else if (order.status === 10) order.team!.created -= endOfTeam(order.team!) - Date.now() - left
  else if (order.goods === 'parcel') order.sent! -= earlier
  else order.paid!.at -= earlier
}

/** Others have bought it before the order was paid. */
export const isSoldOut = (order: Order) => linesOf(order).some(({ stock, count }) => stock && stock.left < count)

export function payFor(order: Order, type: string, means: string) {
  for (const { stock, count } of linesOf(order)) {
    if (stock) Object.assign(stock, { left: Math.max(0, stock.left - count), sold: stock.sold + count })
  }
  order.paid = { type, means, at: Date.now() }
  if (!order.team) return deliver(order)
  // Whoever comes too late doesn't belong to it, and gets the money back.
  join(order.team, order.buyer!)
  change(order, 10)
}

function deliver(order: Order) {
  const isBill = order.service === DUES || order.service === TUITION
  if (order.goods === 'parcel') change(order, 1, Date.now() + A_WHILE)
  else change(order, isBill ? 1 : order.goods ? 3 : 9)
}

/** The neighbours join, or the shop sends its parcel. */
export function goOn(order: Order) {
  if (order.status === 10) {
    fill(order.team!)
  } else if (order.status === 1 && order.goods === 'parcel') {
    order.sent = Date.now()
    change(order, 3)
  }
}

/** Each shop's parcel is received by itself. */
export function receive(order: Order, shop?: string) {
  for (const one of order.shops) one.received ||= !shop || String(one.id) === shop
  if (order.shops.every(({ received }) => received)) change(order, 9)
}

/** A shop has scanned so many of its codes. */
export function redeem(order: Order, count: number) {
  order.redeemed = count
  if (codesOf(order).all.status === 1) change(order, 9)
}

/** One code for all that an order holds, then one for each if there are several. */
export function codesOf({ id, shops, created, redeemed = 0 }: Order) {
  const day = (days: number) => timeText(new Date(created + days * DAY)).slice(0, 10)
  const single = linesOf({ shops }).flatMap(({ id: line, name, count }) => Array.from({ length: count }, () => ({ line, name })))
  const codes = single.map(({ line, name }, index) => ({
    line,
    code: `2026${id}${index + 1}`,
    status: index < redeemed ? 1 : 0,
    effect_date: day(0),
    expired_date: day(60),
    coupon_name: name,
  }))
  const all = { ...codes[0], code: `2026${id}0`, status: redeemed < codes.length ? 0 : 1 }
  return { all, codes }
}
