import { emptyIfRefused } from '@/api/answers'
import type { Options } from '@/api/requests'
import { isFor } from '../refunds/records'
import { allRefunds } from '../refunds/requests'
import { RefundStatus } from '../refunds/standing'
import { linesOf, type ServiceOrder } from './records'

/** Adds to each ordered item its own refund. The server's record of an order only names its latest refund. */
export async function withRefunds(orders: (ServiceOrder | null)[], options: Options) {
  const refunded = orders.filter(order => order?.refund_status !== undefined) as ServiceOrder[]
  const hasSeveralItems = refunded.some(order => linesOf(order).length > 1)
  const refunds = hasSeveralItems ? await allRefunds(options).catch(emptyIfRefused) : []
  for (const order of refunded) {
    const { order_id, refund_id, refund_status = NaN } = order
    const lines = linesOf(order)
    for (const line of lines) {
      const ownRefunds = refunds.filter(isFor(order_id, line.order_detail_id))
      const latest = ownRefunds.find(({ status }) => status !== RefundStatus.closed) ?? ownRefunds[0]
      line.refund = lines.length > 1 ? latest : refund_id ? { refund_id, refund_status } : undefined
    }
  }
  return orders
}
