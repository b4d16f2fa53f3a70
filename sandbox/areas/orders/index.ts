import type { OrderCounts } from '@/areas/orders/records'
import type { Area } from '../../city/areas'
import { done, pageOf, signedIn, type Call, type Endpoint, type Family } from '../../city/frame'
import type { Row } from '../../city/pages'
import { heyin, type Resident } from '../../city/residents'
import { feesOf, FIRST_BILL, FIRST_ORDER, units } from './bills'
import { fees } from './fees'
import { orders, type Order } from './orders'
import { paying } from './paying'

declare module '../../city/residents' {
  interface Resident {
    orders: Order[]
  }
}

const states: Record<number, string> = { 0: '待付款', 1: '待使用', 2: '待收货', 3: '待收货', 9: '已完成', 10: '待分享' }
const refundStates = ['退款中', '已退款', '已拒绝']

/** Orders behind a tab: -1 all, 0 to be paid, 10 to be shared, 1 to be received or used. */
const behind = (orders: Order[], tab: number) =>
  orders.filter(({ order_status: status }) => tab === -1 || status === tab || (tab === 1 && (status === 2 || status === 3)))

const counts = (orders: Order[]): OrderCounts['type_info'] => [
  behind(orders, 0).length,
  behind(orders, 10).length,
  behind(orders, 1).length,
  orders.filter(order => order.refund_status === 0).length,
]

const rowOf = (order: Order, state: string): Row => ({
  picture: `/pictures/${order.front_cover}`,
  title: order.product_name,
  text: order.shop_name,
  time: order.create_time,
  amount: `¥${order.pay_all_money}`,
  state,
})

/** For the main server's own pages, which sign nothing. */
const forPages = (answer: (call: Call & { resident: Resident }) => object): Endpoint => ({
  ...signedIn([], answer),
  unsigned: true,
})

const endpoints: Family = {
  'my/order/orderList': signedIn([], ({ resident, fields }) =>
    done({ type_info: counts(resident.orders), list: pageOf(behind(resident.orders, Number(fields.status ?? -1)), fields) }),
  ),
  'static/h5/orders': forPages(({ resident, fields: { orderId, type = -1 } }) => {
    const asked = behind(resident.orders, Number(type)).filter(({ order_id }) => !orderId || order_id === Number(orderId))
    return done(asked.map(order => rowOf(order, states[order.order_status])))
  }),
  'static/h5/refunds': forPages(({ resident, fields: { refundId } }) => {
    const asked = resident.orders.filter(({ refund_id }) => refund_id && (!refundId || refund_id === Number(refundId)))
    return done(asked.map(order => rowOf(order, refundStates[order.refund_status!])))
  }),
}

const receipt = {
  orderId: FIRST_ORDER - 1,
  type: 2,
  pay_type: '澄湾银行储蓄卡6021',
  pay_name: '党费',
  pay_money: '90.00',
  shop_name: units[0],
}

const openings: Area['openings'] = {
  '/hybrid/html/pages/party/pay': { given: { ids: `${FIRST_BILL},${FIRST_BILL + 1}` } },
  '/hybrid/html/pages/party/unpay_detail': { given: { orderId: FIRST_ORDER } },
  '/hybrid/html/pages/party/pay_success': { given: receipt },
  '/hybrid/html/pages/party/pay_detail': { given: { detailId: FIRST_BILL + 6, source: 1 } },
}

const rows = { orders: 'static/h5/orders', refunds: 'static/h5/refunds' }

export default {
  main: { ...endpoints, ...fees, ...paying },
  pages: {
    'static/h5/page/mall/order_list.html': { title: '我的订单', rows: rows.orders },
    'static/h5/page/mall/order_detail.html': { title: '订单详情', rows: rows.orders },
    'static/h5/page/mall/refund_list.html': { title: '退款', rows: rows.refunds },
    'static/h5/page/mall/refund_detail.html': { title: '退款详情', rows: rows.refunds },
  },
  openings,
  resident: ({ id, like }) => ({ orders: like === heyin ? orders() : [], fees: feesOf(id, like === heyin) }),
} satisfies Area
