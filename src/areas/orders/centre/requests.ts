import { Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { hybrid, type Options } from '@/api/requests'
import type { Fields } from '@/platform/network'
import type { OrderCounts } from '../records'
import { announceIfChanged } from '../renewOrders'
import { orderOf, type ServiceOrder } from './records'
import { OrderStatus } from './standing'

/** What the app knows of an order. The server needs it to find the order. */
interface KnownOrder {
  order_id?: Id
  order_status: number | string
  service_type: number | string
  shop_id?: Id
}

/** Loads an order. If its state has changed, all pages that show orders reload. */
export async function askOrder(known: KnownOrder, options: Options) {
  const answer = await hybrid.get<{ data?: ServiceOrder }>('my/order/detail', { ...known }, { ...options })
  if (!answer?.data?.order_id) throw new Refusal('接口请求异常')
  const order = orderOf(answer.data)
  announceIfChanged(`order ${known.order_id} ${known.shop_id}`, order.order_status, Number(known.order_status))
  return order
}

/** Loads an order that was unpaid when the app last knew its state. */
export const askUnpaidOrder = (order_id: Id | undefined, service_type: number | string, options: Options = {}) =>
  askOrder({ order_id, order_status: OrderStatus.unpaid, service_type }, options)

/** A page of the resident's orders, the newest first, and how many wait for something. */
export async function listOrders(fields: Fields, options: Options = {}) {
  type Page = Partial<OrderCounts> & { list?: (ServiceOrder | null)[] }
  const { type_info, list } = await hybrid.get<Page>('my/order/orderList', fields, { ...options, needs: true })
  return { counts: type_info, orders: (list ?? []).map(order => order && orderOf(order)) }
}
