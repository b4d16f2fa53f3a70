import { reactive } from 'vue'
import { ifAvailable } from '@/api/answers'
import type { Options } from '@/api/requests'
import { isFor, type RefundRecord } from '../refunds/records'
import { allRefunds } from '../refunds/requests'
import { RefundStatus } from '../refunds/standing'
import { linesOf, type ServiceOrder } from './records'

/**
 * Adds to each ordered item its own refund. The server's record of an order only names its latest refund. If the list of refunds takes
 * long, the orders show without it, and get their refunds once it has come.
 */
export async function withRefunds(orders: (ServiceOrder | null)[], options: Options) {
  const refunded = reactive(orders.filter(order => order?.refund_status !== undefined) as ServiceOrder[])
  for (const order of refunded) {
    const { refund_id, refund_status = NaN } = order
    const lines = linesOf(order)
    for (const line of lines) line.refund = lines.length > 1 ? null : refund_id ? { refund_id, refund_status } : undefined
  }
  const withSeveralItems = refunded.filter(order => linesOf(order).length > 1)
  if (withSeveralItems.length) await ifAvailable(allRefunds(options).then(refunds => addRefunds(withSeveralItems, refunds)))
  return orders
}

function addRefunds(orders: ServiceOrder[], refunds: RefundRecord[]) {
  for (const order of orders)
    for (const line of linesOf(order)) {
      const ownRefunds = refunds.filter(isFor(order.order_id, line.order_detail_id))
      line.refund = ownRefunds.find(({ status }) => status !== RefundStatus.closed) ?? ownRefunds[0]
    }
}
