import { Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { hybrid, type Options } from '@/api/requests'
import type { Fields } from '@/platform/network'
import type { OrderCounts } from '../records'
import { announceIfChanged } from '../renewOrders'
import { orderOf, type ServiceOrder } from './records'

/** What the server needs to find an order. */
interface Known {
  order_id?: Id
  order_status: number | string
  service_type: number | string
  shop_id?: Id
}

/** An order as it stands now. */
export async function askOrder(known: Known, options: Options) {
  const found = await hybrid.get<{ data?: ServiceOrder }>('my/order/detail', { ...known }, { ...options })
  if (!found?.data?.order_id) throw new Refusal('接口请求异常')
  const order = orderOf(found.data)
  announceIfChanged(`order ${known.order_id} ${known.shop_id}`, order.order_status, Number(known.order_status))
  return order
}

/** A page of the resident's orders, the newest first, and how many there are of each kind. */
export async function listOrders(fields: Fields, options: Options = {}) {
  type Page = Partial<OrderCounts> & { list?: (ServiceOrder | null)[] }
  const { type_info, list } = await hybrid.get<Page>('my/order/orderList', fields, { ...options, needs: true })
  return { counts: type_info, orders: (list ?? []).map(order => order && orderOf(order)) }
}
