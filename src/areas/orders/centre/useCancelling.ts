import { useServer, useHeldTask } from '@/composables/requests'
import { ask, toast } from '@/platform/dialogs'
import { confirmNoWechatPayment } from '../leftAtWechat'
import { renewOrders } from '../renewOrders'
import type { ServiceOrder } from './records'

/** The returned function cancels an unpaid order, once the buyer has confirmed that, and that no payment is pending in WeChat. */
export function useCancelling(onCancelled = () => {}) {
  const { post } = useServer()
  const { run } = useHeldTask(async ({ order_id }: ServiceOrder) => {
    const request = post('my/order/cancelReceipt', { order_id })
    await request.then(onCancelled).finally(renewOrders)
    return () => toast('取消成功')
  })
  return async (order: ServiceOrder) => {
    const unpaid = { orderId: order.order_id, serviceId: order.service_type }
    if ((await ask('确定取消订单吗')) && (await confirmNoWechatPayment(unpaid))) run(order)
  }
}
