import { announce, fire } from '@/platform/events'

/** After an order or a refund has changed: whatever shows orders, refunds or their counts asks anew. */
export function renewOrders() {
  for (const list of ['order_list', 'order_search', 'refund_list']) fire(`/mall/${list}`, 'refreshList')
  for (const page of ['order_detail', 'refund_detail']) fire(`/mall/${page}`, 'refreshPage')
  announce('refreshOrderCount')
}

/** By service: its own list of bills or teams. */
const lists: Record<string, string> = { 3: '/party/index', 4: '/tuition/index', 5: '/group_activity/activity_index' }

/** Where an order of bills waits for its payment. */
const unpaid: Record<string, string> = { 3: '/party/unpay_detail', 4: '/tuition/unpay_detail' }

/** The same, and what else shows orders of that service. */
export function renewService(service: number | string) {
  if (lists[service]) fire(lists[service], 'refreshList')
  if (unpaid[service]) fire(unpaid[service], 'refreshPage')
  renewOrders()
}
