import { OrderStatus } from '@/areas/orders/centre/standing'
import { COURSES, DUES, GROUP_BUYING, MALL, TUITION } from '@/areas/orders/services'
import { timeText } from '../../times'
import { payBack, type Wallet } from '../wallet/books'
import { A_WHILE, endOfTeam, fill, isMember, join, lacksOf, type Member, type Team } from './teams'

export { A_WHILE }

/**
 * Orders of all services. Their state changes with time, as if shops and team members acted. Amounts are in whole cents, moments
 * in ms.
 */

export { DUES, TUITION, GROUP_BUYING, MALL, COURSES, OrderStatus }

declare module '../../city/residents' {
  interface Resident {
    /** The newest first. */
    orders: Order[]
  }
}

/** Pieces in stock, and pieces sold. An order counts once it is paid. */
export interface Stock {
  left: number
  sold: number
}

/** An ordered item, or a bill. */
export interface Line {
  id: number
  name: string
  price: number
  count: number
  /** The chosen variant, such as a size. */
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

/** What is needed to place an order. `goods` is missing for bills and courses. */
export interface OrderRequest {
  service: number
  shops: Shop[]
  goods?: 'parcel' | 'virtual' | 'voucher'
  discount?: number
  address?: { user_name: string; user_phone: string; detail_address: string }
  /** For group orders: the team, and the member who orders. */
  team?: Team
  buyer?: Member
  remark?: string
}

export interface Order extends OrderRequest {
  id: number
  /** One of `OrderStatus`. Orders that were sent are `unreceived`, and those that wait for team members `unshared`. */
  status: number
  created: number
  /** Time of the last change of state. */
  changed: number
  /** By which payment method: `type` "1" is the wallet, "2" a card, "4" WeChat Pay, and `means` its name. */
  paid?: { type: string; means: string; at: number }
  /** Id of the payment that was started in WeChat. It may still be completed. */
  trade?: string
  sent?: number
  /** When the shop acts next. */
  next?: number
  /** How many of the order's codes a shop has scanned. */
  redeemed?: number
}

const MINUTE = 60_000
const HALF_AN_HOUR = 30 * MINUTE
export const DAY = 24 * 60 * MINUTE

let lastOrder = 62000

export function placeOrder({ orders }: { orders: Order[] }, request: OrderRequest): Order {
  const now = Date.now()
  const order = { ...request, id: ++lastOrder, status: OrderStatus.unpaid, created: now, changed: now }
  orders.unshift(order)
  return order
}

/** The resident's orders, brought up to date first. */
export function ordersOf({ orders, wallet }: { orders: Order[]; wallet?: Wallet }) {
  for (const order of orders) {
    if (order.status === OrderStatus.unshared) settle(order, wallet)
    if (Date.now() >= (order.next ?? Infinity)) advance(order)
    if (Date.now() >= deadlineOf(order))
      change(order, order.status === OrderStatus.unpaid ? OrderStatus.closed : OrderStatus.complete)
  }
  return orders
}

export const orderOf = (resident: { orders: Order[] }, id?: string) => ordersOf(resident).find(order => String(order.id) === id)

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)
export const linesOf = ({ shops }: Pick<Order, 'shops'>) => shops.flatMap(({ lines }) => lines)
export const priceOf = ({ shops }: Pick<Order, 'shops'>) => sum(linesOf({ shops }).map(({ price, count }) => price * count))
export const freightOf = ({ shops }: Pick<Order, 'shops'>) => sum(shops.map(({ freight = 0 }) => freight))
/** Without the fee of a payment method. */
export const totalOf = (order: Pick<Order, 'shops' | 'discount'>) => priceOf(order) + freightOf(order) - (order.discount ?? 0)

/** The share of a line in an amount that is split by price. The rounded shares of all lines add up to the amount. */
function shareOf(amount: number, line: Line, lines: Line[]) {
  const before = lines.slice(0, lines.indexOf(line))
  const upTo = (some: Line[]) => Math.round((amount * priceOf({ shops: [{ id: 0, name: '', lines: some }] })) / (price || 1))
  const price = priceOf({ shops: [{ id: 0, name: '', lines }] })
  return upTo([...before, line]) - upTo(before)
}

/** Highest refund for an item: what was paid for it, and its freight unless it has been sent. */
export function worthOf(order: Order, line: Line) {
  const { lines, freight = 0 } = order.shops.find(({ lines }) => lines.includes(line))!
  const paid = line.price * line.count - shareOf(order.discount ?? 0, line, linesOf(order))
  return paid + (order.sent ? 0 : shareOf(freight, line, lines))
}

export const numberOf = ({ id }: Order) => `QS2026${id}`

export function change(order: Order, status: number, next?: number) {
  Object.assign(order, { status, changed: Date.now(), next })
}

/** Delivers a group order if its team is complete, and refunds it if the team has expired or was full. */
function settle(order: Order, wallet?: Wallet) {
  const team = order.team!
  const hasJoined = isMember(team, order.buyer?.id)
  if (hasJoined && !lacksOf(team)) deliver(order)
  else if (!hasJoined || Date.now() >= endOfTeam(team)) {
    change(order, OrderStatus.refunded)
    if (wallet) {
      const { service, shops } = order
      payBack(wallet, { amount: totalOf(order), payee: shops[0].name, remark: '拼团未成功', service })
    }
  }
}

/** Deadline of the payment, or of the confirmation of receipt. */
function deadlineOf({ status, created, goods, sent, paid }: Order) {
  if (status === OrderStatus.unpaid) return created + HALF_AN_HOUR
  return status === OrderStatus.unreceived ? (goods === 'parcel' ? sent! : paid!.at) + 10 * DAY : Infinity
}

/** Moves the deadline of an order, so that `left` ms remain. */
export function hurry(order: Order, left: number) {
  const earlier = deadlineOf(order) - Date.now() - left
  if (order.status === OrderStatus.unpaid) order.created -= earlier
  else if (order.status === OrderStatus.unshared) order.team!.created -= endOfTeam(order.team!) - Date.now() - left
  else if (order.goods === 'parcel') order.sent! -= earlier
  else order.paid!.at -= earlier
}

export const isSoldOut = (order: Order) => linesOf(order).some(({ stock, count }) => stock && stock.left < count)

export function payFor(order: Order, type: string, means: string) {
  for (const { stock, count } of linesOf(order)) {
    if (stock) Object.assign(stock, { left: Math.max(0, stock.left - count), sold: stock.sold + count })
  }
  order.paid = { type, means, at: Date.now() }
  if (!order.team) return deliver(order)
  // `join` refuses late members, who are refunded by `settle`.
  join(order.team, order.buyer!)
  change(order, OrderStatus.unshared)
}

function deliver(order: Order) {
  const isBill = order.service === DUES || order.service === TUITION
  if (order.goods === 'parcel') change(order, OrderStatus.paid, Date.now() + A_WHILE)
  else if (isBill) change(order, OrderStatus.paid)
  else change(order, order.goods ? OrderStatus.unreceived : OrderStatus.complete)
}

/** Takes an order's next step: neighbours fill its team, or the shop sends its parcel. */
export function advance(order: Order) {
  if (order.status === OrderStatus.unshared) {
    fill(order.team!)
  } else if (order.status === OrderStatus.paid && order.goods === 'parcel') {
    order.sent = Date.now()
    change(order, OrderStatus.unreceived)
  }
}

/** Confirms the receipt of one shop's parcel, or of all. */
export function receive(order: Order, shop?: string) {
  for (const one of order.shops) one.received ||= !shop || String(one.id) === shop
  if (order.shops.every(({ received }) => received)) change(order, OrderStatus.complete)
}

/** Sets how many of an order's codes have been scanned. */
export function redeem(order: Order, count: number) {
  order.redeemed = count
  if (codesOf(order).all.status === 1) change(order, OrderStatus.complete)
}

/** Codes of a voucher order: `all` redeems the whole order at once, each of `codes` one piece. */
export function codesOf({ id, shops, created, redeemed = 0 }: Order) {
  const day = (days: number) => timeText(new Date(created + days * DAY)).slice(0, 10)
  const pieces = linesOf({ shops }).flatMap(({ id: line, name, count }) => Array.from({ length: count }, () => ({ line, name })))
  const codes = pieces.map(({ line, name }, index) => ({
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
