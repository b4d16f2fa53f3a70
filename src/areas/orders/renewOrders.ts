import { announce, fire } from '@/platform/events'

/** After an order or a refund has changed: whatever shows orders, refunds or their counts asks anew. */
export function renewOrders() {
  for (const list of ['order_list', 'order_search', 'refund_list']) fire(`/mall/${list}`, 'refreshList')
  for (const page of ['order_detail', 'refund_detail']) fire(`/mall/${page}`, 'refreshPage')
  announce('refreshOrderCount')
}
