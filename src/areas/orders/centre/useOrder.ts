import { ref, watch } from 'vue'
import { useLoaded } from '@/composables/requests'
import { useInFront } from '@/platform/pages'
import { onOrdersChanged } from '../renewOrders'
import { askOrder } from './requests'
import type { OrderExtras } from './records'
import { isBill, OrderStatus } from './standing'
import { withRefunds } from './withRefunds'

/** Loads the order that a page was opened with, and reloads it whenever it may have changed. */
export function useOrder({ orderId, orderStatus, serviceType, shopId }: OrderExtras) {
  /** State of the order as this page knows it. The server needs it with each request for the order. */
  const knownStatus = ref(Number(orderStatus))
  const service_type = Number(serviceType)

  const read = useLoaded(async signal => {
    // Once an order is paid, the part of each shop has a page of its own.
    const hasAllShops =
      knownStatus.value === OrderStatus.unpaid || knownStatus.value === OrderStatus.closed || isBill({ service_type })
    const fields = { order_id: orderId, order_status: knownStatus.value, service_type, shop_id: hasAllShops ? undefined : shopId }
    const order = await askOrder(fields, { signal })
    await withRefunds([order], { signal })
    return order
  })
  onOrdersChanged(read.reload)
  // The shop may have changed the order while another page was in front.
  watch(useInFront(), isInFront => isInFront && read.reload())
  return { ...read, knownStatus }
}
