import { report } from '@/api/answers'
import { ask, during, tell } from '@/platform/dialogs'
import { read, remove, write } from '@/platform/storage'
import { askOrder } from './centre/askOrder'
import { UNPAID } from './centre/standing'
import type { PayDeskOrder } from './records'
import { renewService } from './renewOrders'

/**
 * An order that was handed to WeChat Pay, which has given no answer: its app may still be open, and collect later on. Kept in the
 * store, since phones end apps that others cover.
 */
const KEY = 'jk_wechat_order'

export const handOver = ({ orderId }: PayDeskOrder) => write(KEY, String(orderId))
export const takeBack = () => remove(KEY)

/** Whether an order may be paid otherwise, or cancelled. `changed` is called if it no longer waits for a payment. */
export async function mayLeaveWechat({ orderId, serviceId }: Pick<PayDeskOrder, 'orderId' | 'serviceId'>, changed = () => {}) {
  if (read(KEY) !== String(orderId)) return true
  const asked = askOrder({ order_id: orderId, order_status: UNPAID, service_type: serviceId }, {})
  const order = await during(asked).catch(report)
  if (!order) return false
  if (order.order_status != UNPAID) {
    takeBack()
    await tell('订单状态已更新，请核对订单。')
    renewService(serviceId)
    changed()
    return false
  }
  const question = '微信中可能还有一笔未完成的付款，请先在微信中取消，以免重复付款。'
  const isEnded = await ask(question, { yes: '已取消，继续', no: '返回' })
  if (isEnded) takeBack()
  return isEnded
}
