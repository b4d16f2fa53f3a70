import { ref } from 'vue'
import { useLoaded } from '@/composables/requests'
import { onOrdersChanged } from '../renewOrders'
import { askOrder } from './askOrder'
import type { OrderExtras } from './records'
import { CLOSED, isBill, UNPAID } from './standing'

/** The order that a page was opened with. */
export function useOrder({ orderId, orderStatus, serviceType, shopId }: OrderExtras) {
  /** As its opener knew it, or as this page has made it: it goes along with each question. */
  const known = ref(orderStatus)

  const read = useLoaded(signal => {
    const isWhole = known.value == UNPAID || known.value == CLOSED || isBill({ service_type: serviceType })
    return askOrder(
      { order_id: orderId, order_status: known.value, service_type: serviceType, shop_id: isWhole ? undefined : shopId },
      { signal },
    )
  })
  onOrdersChanged(read.reload)
  return { ...read, known }
}
