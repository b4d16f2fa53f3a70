import { ifAnswered, showFault } from '@/api/answers'
import { ask, withIndicator, showAlert } from '@/platform/dialogs'
import { rememberFront } from '@/platform/pages'
import { unsettledIds } from '@/api/residents'
import { askUnpaidOrder } from './centre/requests'
import { OrderStatus } from './centre/standing'
import type { PayDeskOrder } from './records'

/**
 * Ids of orders that were handed to WeChat Pay and have no result yet. WeChat may still collect the money later, even after this
 * app was killed or its user has signed out.
 */
const pendingIds = unsettledIds('jk_wechat_order')

type OrderIds = Pick<PayDeskOrder, 'orderId' | 'serviceId'>

export const notePending = ({ orderId }: OrderIds) => pendingIds.add(orderId)
export const forgetPending = ({ orderId }: OrderIds) => pendingIds.end(orderId)

/**
 * Call this before an order is cancelled, or paid in another way. If WeChat may still collect money for it, the user is asked to
 * cancel that first. Returns whether to go on. `onChanged` runs if the order is no longer unpaid.
 */
export async function confirmNoWechatPayment(unpaid: OrderIds, onChanged = () => {}) {
  const { orderId, serviceId } = unpaid
  if (!pendingIds.has(orderId)) return true
  const isInFront = rememberFront()
  const order = await withIndicator(ifAnswered(askUnpaidOrder(orderId, serviceId))).catch(fault => {
    if (isInFront()) showFault(fault)
    return null
  })
  if (order === null || !isInFront()) return false
  if (order && order.order_status !== OrderStatus.unpaid) {
    forgetPending(unpaid)
    await showAlert('订单状态已更新，请核对订单。')
    onChanged()
    return false
  }
  const question = '微信中可能还有一笔未完成的付款，请先在微信中取消，以免重复付款。'
  const isCancelled = await ask(question, { yes: '已取消，继续', no: '返回' })
  if (isCancelled) forgetPending(unpaid)
  return isCancelled
}
