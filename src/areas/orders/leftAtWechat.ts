import { showFault } from '@/api/answers'
import { ask, during, showAlert } from '@/platform/dialogs'
import { unsettledIds } from '@/api/residents'
import { askOrder } from './centre/requests'
import { OrderStatus } from './centre/standing'
import type { PayDeskOrder } from './records'

/**
 * Orders that were handed to WeChat Pay and have no result yet. WeChat may still collect the money later, even after this app was
 * killed or its user has signed out.
 */
const left = unsettledIds('jk_wechat_order')

type Due = Pick<PayDeskOrder, 'orderId' | 'serviceId'>

export const handOver = ({ orderId }: Due) => left.add(orderId)
export const takeBack = ({ orderId }: Due) => left.end(orderId)

/** Whether an order may be cancelled, or paid in another way. `changed` is called if it is no longer unpaid. */
export async function mayLeaveWechat(due: Due, changed = () => {}) {
  const { orderId, serviceId } = due
  if (!left.has(orderId)) return true
  const asked = askOrder({ order_id: orderId, order_status: OrderStatus.unpaid, service_type: serviceId }, {})
  const order = await during(asked).catch(showFault)
  if (!order) return false
  if (order.order_status !== OrderStatus.unpaid) {
    takeBack(due)
    await showAlert('订单状态已更新，请核对订单。')
    changed()
    return false
  }
  const question = '微信中可能还有一笔未完成的付款，请先在微信中取消，以免重复付款。'
  const isEnded = await ask(question, { yes: '已取消，继续', no: '返回' })
  if (isEnded) takeBack(due)
  return isEnded
}
