/*
 * Answers the app's order list and the order and refund pages from the same `resident.orders`.
 * Tabs are filtered by `behind`, which also supplies the counts, so a tab's number and its rows
 * agree.
 */
import type { OrderCounts } from '@/areas/orders/records'
import type { Order } from './content/orders'
import { done, pageOf, signedIn, type Call, type Endpoint, type Family } from './frame'
import type { Resident } from './residents'

/**
 * Keyed by `order_status`, whereas `refundStates` is indexed by `refund_status`.
 */
const states: Record<number, string> = { 0: '待付款', 1: '待使用', 2: '待收货', 3: '待收货', 9: '已完成', 10: '待分享' }
const refundStates = ['退款中', '已退款', '已拒绝']

/** Orders behind a tab: -1 all, 0 to be paid, 10 to be shared, 1 to be received or used. */
const behind = (orders: Order[], tab: number) =>
  orders.filter(({ order_status: status }) => tab === -1 || status === tab || (tab === 1 && (status === 2 || status === 3)))

/**
 * Position carries the meaning: to be paid, to be shared, to be received or used, refund in
 * progress. Orders with statuses 0, 2, 3 and 9 and no refunds give 1, 0, 2, 0.
 */
const counts = (orders: Order[]): OrderCounts['type_info'] => [
  behind(orders, 0).length,
  behind(orders, 10).length,
  behind(orders, 1).length,
  orders.filter(order => order.refund_status === 0).length,
]

/** For the main server's own pages, which sign nothing. */
const forPages = (answer: (call: Call & { resident: Resident }) => object): Endpoint => ({
  ...signedIn([], answer),
  unsigned: true,
})

export const orders: Family = {
  'my/order/orderList': signedIn([], ({ resident, fields }) =>
    done({ type_info: counts(resident.orders), list: pageOf(behind(resident.orders, Number(fields.status ?? -1)), fields) }),
  ),
  'static/h5/orders': forPages(({ resident, fields: { orderId, type = -1 } }) => {
    // Without `orderId` the whole tab is returned, and without `type` that is every order.
    const asked = behind(resident.orders, Number(type)).filter(({ order_id }) => !orderId || order_id === Number(orderId))
    return done(asked.map(order => ({ ...order, state: states[order.order_status] })))
  }),
  'static/h5/refunds': forPages(({ resident, fields: { refundId } }) => {
    // Orders without a refund id are left out even when no particular refund is asked for.
    const asked = resident.orders.filter(({ refund_id }) => refund_id && (!refundId || refund_id === Number(refundId)))
    return done(asked.map(order => ({ ...order, state: refundStates[order.refund_status!] })))
  }),
}
