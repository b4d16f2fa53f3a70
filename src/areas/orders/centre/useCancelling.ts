import { useServer, useHeldTask } from '@/composables/requests'
import { ask, toast } from '@/platform/dialogs'
import { mayLeaveWechat } from '../leftAtWechat'
import { renewOrders } from '../renewOrders'
import type { ServiceOrder } from './records'

/** Cancels an order that nobody has paid, once the buyer is sure. */
export function useCancelling(cancelled = () => {}) {
  const { post } = useServer()
  const { run } = useHeldTask(async ({ order_id }: ServiceOrder) => {
    const asked = post('my/order/cancelReceipt', { order_id })
    await asked.then(cancelled).finally(renewOrders)
    return () => toast('取消成功')
  })
  return async (order: ServiceOrder) => {
    const due = { orderId: order.order_id, serviceId: order.service_type }
    if ((await ask('确定取消订单吗')) && (await mayLeaveWechat(due))) run(order)
  }
}
