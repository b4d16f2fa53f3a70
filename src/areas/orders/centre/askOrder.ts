import { Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { hybrid, type Options } from '@/api/requests'
import { orderOf, type ServiceOrder } from './records'

/** How the app knows an order, which the server wants to hear. */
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
  return orderOf(found.data)
}
