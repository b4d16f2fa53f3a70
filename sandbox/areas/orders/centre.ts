/*
 * Answers a signed-in resident's requests about their orders: list, details, voucher codes,
 * cancelling, confirming receipt and parcel tracking. Orders are read through `ordersOf` or
 * `orderOf`, which first apply what time has changed, so the checks here see the current status.
 * `recordOf` turns an order, or one shop's part of it, into the record that list and detail share,
 * with cents converted by `money`. Changes go through `change` and `receive`, which alter the
 * resident's own order objects in place.
 */
import type { OrderCounts } from '@/areas/orders/records'
import type { LogisticsTrack } from '@/areas/orders/refunds/records'
import type { OrderLine, ServiceOrder, ShopBlock } from '@/areas/orders/centre/records'
import { yuan } from '@/shared/texts'
import { done, pageOf, refused, signedIn, type Call, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { passwordFault } from '../wallet/books'
import {
  change,
  codesOf,
  DUES,
  freightOf,
  linesOf,
  numberOf,
  orderOf,
  ordersOf,
  OrderStatus,
  priceOf,
  receive,
  totalOf,
  TUITION,
  type Line,
  type Order,
  type Shop,
} from './book'
import { fullNameOf } from './bills'
import { feeOf, isPaidByWechat } from './paying'
import { outcomeOf, refundsOf } from './refunds'
import { lacksOf } from './teams'

/** Endpoints of the order centre. */

const money = (amount: number) => yuan(amount / 100)
/**
 * A missing moment gives an empty text, so that steps an order hasn't reached, such as its
 * payment, stay blank.
 */
const at = (moment?: number) => (moment ? timeText(new Date(moment)) : '')

const isBill = ({ service }: Order) => service === DUES || service === TUITION

/** Filters of the tabs, by the `status` of the request. `unshared` orders wait for team members. */
const tabs: Record<string, (order: Order) => boolean> = {
  [OrderStatus.unpaid]: ({ status }) => status === OrderStatus.unpaid,
  [OrderStatus.unshared]: ({ status }) => status === OrderStatus.unshared,
  // `deliver` leaves a paid bill in the status `paid` with no next step. Without the check for
  // bills it would stay in this tab for good.
  [OrderStatus.paid]: order =>
    !isBill(order) && [OrderStatus.paid, OrderStatus.sent, OrderStatus.unreceived].includes(order.status),
}
/**
 * An empty or unknown `tab` has no filter and lets every order through.
 */
const inTab = (orders: Order[], tab = '') => orders.filter(tabs[tab] ?? (() => true))

/**
 * The numbers go by position: unpaid, waiting for team members, paid or on the way, and refunds
 * whose outcome is still 0.
 */
const countsOf = (resident: Resident): OrderCounts['type_info'] => {
  const orders = ordersOf(resident)
  const count = (tab: number) => inTab(orders, String(tab)).length
  const runningRefunds = refundsOf(resident).filter(refund => outcomeOf(refund) === 0)
  return [count(OrderStatus.unpaid), count(OrderStatus.unshared), count(OrderStatus.paid), runningRefunds.length]
}

/** The whole order, or one shop's part of it. */
function recordOf(resident: Resident, order: Order, shopId?: string): ServiceOrder {
  // A missing or unknown `shopId` matches no shop, and the record then covers the whole order.
  const named = order.shops.filter(({ id }) => String(id) === shopId)
  const shops = named.length ? named : order.shops
  const part = { ...order, shops }
  const { id, service, goods, paid, team } = order
  // With two shops, receiving one parcel leaves the order `unreceived`. The record of that shop's
  // part alone already says `complete`, while the other part and the whole order don't.
  const isReceived = order.status === OrderStatus.unreceived && shops.every(({ received }) => received)
  const status = isReceived ? OrderStatus.complete : order.status
  // In cents, and based on the total of the part. `totalOf` leaves this fee out, so it is added to
  // `pay_all_money` below.
  const fee = isPaidByWechat(order) ? feeOf(totalOf(part)) : 0
  const refund = refundsOf(resident).find(one => one.order === id && linesOf(part).some(line => line.id === one.line))
  // `stepsOf` puts the latest step first. Before payment there is none, and `step` is undefined.
  const [step] = stepsOf(order)

  const lineOf = ({ id, name, format, cover, price, count, person }: Line): OrderLine => ({
    order_detail_id: id,
    id,
    product_name: name,
    format_name: format,
    front_cover: cover,
    pay_money: money(price * count),
    product_price: money(price),
    product_count: count,
    is_voucher: goods === 'voucher' ? 1 : 0,
    ...(isBill(order) && { remark: name, user_name: person ?? fullNameOf(resident) }),
  })
  const blockOf = ({ id, name, lines }: Shop): ShopBlock => ({ shop_id: id, shop_name: name, detail: lines.map(lineOf) })

  // `logistics_id` is simply the order's id, and `getLogisticsInfo` looks the order up by it. An
  // `unshared` order must have a `team`, because its creation time is taken from there.
  return {
    order_id: id,
    order_no: numberOf(order),
    order_status: status,
    service_type: service,
    product_type: goods === 'parcel' ? 2 : 1,
    is_voucher: goods === 'voucher' ? 1 : 0,
    create_time: at(status === OrderStatus.unshared ? team!.created : order.created),
    pay_time: at(paid?.at),
    pay_no: paid && `42000${id}`,
    send_off_time: at(order.sent),
    update_time: at(order.changed),
    pay_channel: paid && Number(paid.type),
    card_num: paid?.type === '2' ? paid.means.replace(/[（）]/g, '') : '',
    all_price: money(priceOf(part)),
    discount: money(order.discount ?? 0),
    service_charges_wechat: money(fee),
    logistics_fee: money(freightOf(part)),
    pay_all_money: money(totalOf(part) + fee),
    all_count: linesOf(part).reduce((count, line) => count + line.count, 0),
    detail: shops.map(blockOf),
    address_info: order.address,
    last_logistics_info: step && { context: step.context, ftime: step.ftime },
    logistics_id: id,
    refund_status: refund && outcomeOf(refund),
    refund_id: refund?.id,
    remark: order.remark,
    ...(team && {
      act_id: team.activity,
      team_id: team.id,
      shop_name: shops[0].name,
      title: team.title,
      front_cover: linesOf(part)[0].cover,
      need_num: lacksOf(team),
      team_expire_hours: team.hours,
      share_info: { act_id: team.activity, team_id: team.id, act_name: team.title, front_cover: linesOf(part)[0].cover },
    }),
  }
}

/** Tracking of a parcel, the latest step first. */
function stepsOf({ sent, status, changed, paid }: Order) {
  // A step without a moment hasn't happened. The third is due an hour after sending: for a parcel
  // sent at 10:00 it is missing at 10:30 and there from 11:00.
  const steps: [at: number | undefined, status: number, context: string][] = [
    [paid?.at, -2, '您的订单已付款，等待商家发货'],
    [sent, -1, '商家已发货，包裹等待揽收'],
    [sent && sent + 3_600_000, 0, '快件已离开北岭分拣中心，发往澄湾街道营业部'],
    [status === OrderStatus.complete ? changed : undefined, 3, '快件已签收，签收人：本人'],
  ]
  // Nothing sorts by time here: `reverse` relies on the steps being written from first to last
  // above.
  return steps
    .filter(([moment]) => moment && moment <= Date.now())
    .map(([moment, status, context]) => ({ status, context, ftime: at(moment) }))
    .reverse()
}

/** Endpoint for one of the resident's own orders. */
const ofOrder = <F extends string>(
  needs: F[],
  answer: (order: Order, call: Call<F | 'order_id'> & { resident: Resident }) => object,
) =>
  signedIn(['order_id', ...needs], call => {
    // Only the resident's own orders are searched, so an id of someone else's order is refused
    // like an unknown one. An unpaid order older than half an hour is already closed when `answer`
    // gets it.
    const order = orderOf(call.resident, call.fields.order_id)
    return order ? answer(order, call as never) : refused('没有找到该订单')
  })

export const centre: Endpoints = {
  'my/order/orderList': signedIn([], ({ resident, fields }) => {
    // Without a name to search for, the empty text is found in every order number, and all orders
    // match.
    const matches = (order: Order) =>
      [numberOf(order), ...linesOf(order).map(({ name }) => name)].some(text => text.includes(fields.name ?? ''))
    // Tab and search come before `pageOf`, so pages are cut from the matching orders only.
    const rows = pageOf(inTab(ordersOf(resident), fields.status).filter(matches), fields).map(order => {
      // The voucher code that redeems the whole order at once.
      const { all } = codesOf(order)
      const record = recordOf(resident, order)
      return order.goods === 'voucher' ? { ...record, voucher_info: { ...all } } : record
    })
    return done({ type_info: countsOf(resident), list: rows })
  }),
  'my/order/detail': ofOrder(['order_status', 'service_type'], (order, { resident, fields }) => {
    // Codes are shown only after payment. Order 62001 with three pieces lists 2026620010 for the
    // whole order, then 2026620011 to 2026620013. A single piece needs no code for the whole, so
    // it gets just its own.
    const { all, codes } = codesOf(order)
    const vouchers = order.goods === 'voucher' && order.paid ? (codes.length > 1 ? [all, ...codes] : codes) : undefined
    return done({ data: { ...recordOf(resident, order, fields.shop_id), voucher_info: vouchers } })
  }),
  'my/order/getCodeInfo': ofOrder(['order_detail_id'], (order, { fields }) => {
    // Codes are numbered across the whole order before this filter. If the first line has two
    // pieces, the codes of the second line end in 3 and up.
    const lineCodes = codesOf(order).codes.filter(({ line }) => String(line) === fields.order_detail_id)
    return order.goods === 'voucher' && order.paid ? done({ voucher_info: lineCodes }) : refused('该订单没有券码')
  }),
  'my/order/cancelReceipt': ofOrder([], order => {
    if (order.status !== OrderStatus.unpaid)
      return refused(order.status === OrderStatus.closed ? '订单已取消' : '订单已付款，不能取消')
    // Closing the order of a course sign-up also frees its places, since `signupsWithPlaces` skips
    // closed orders.
    change(order, OrderStatus.closed)
    return done()
  }),
  'my/order/confirmReceipt': ofOrder(['password'], (order, { resident, fields }) => {
    if (order.status !== OrderStatus.unreceived) return refused('订单状态已变化，请刷新后再试')
    // `passwordFault` returns a refusal or nothing. The receipt is recorded only if there is no
    // fault, and the fault itself becomes the answer otherwise.
    const fault = resident.wallet ? passwordFault(resident.wallet, fields.password) : refused('您还没有开通钱包')
    // Without a `shop_id`, `receive` marks the parcels of all shops. With one, the order completes
    // only once the last shop is marked.
    if (!fault) receive(order, fields.shop_id)
    return fault ?? done()
  }),
  'my/order/getLogisticsInfo': signedIn(['logistics_id'], ({ resident, fields }) => {
    const order = orderOf(resident, fields.logistics_id)
    // Covers both an unknown order and one that hasn't been sent.
    if (!order?.sent) return refused('暂无物流信息')
    const parcel = { com: '云杉速运', num: `YSSY2026${order.id}`, detail_address: order.address?.detail_address }
    return done({ ...parcel, logistics_info: stepsOf(order) } satisfies LogisticsTrack)
  }),
}
