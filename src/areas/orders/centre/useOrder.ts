import { ref } from 'vue'
import { Refusal } from '@/api/answers'
import { useLoaded, useServer } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import type { OrderExtras, ServiceOrder } from './records'
import { CLOSED, isBill, UNPAID } from './standing'

/** The order that a page was opened with. */
export function useOrder({ orderId, orderStatus, serviceType, shopId }: OrderExtras) {
  const { get } = useServer()
  /** As its opener knew it, or as this page has made it: it goes along with each question. */
  const known = ref(orderStatus)

  const read = useLoaded(async signal => {
    const isWhole = known.value == UNPAID || known.value == CLOSED || isBill({ service_type: serviceType })
    const asked = {
      order_id: orderId,
      order_status: known.value,
      service_type: serviceType,
      shop_id: isWhole ? undefined : shopId,
    }
    const found = await get<{ data?: ServiceOrder }>('my/order/detail', asked, { by: 'error_code', needs: true, signal })
    if (!found.data?.order_id) throw new Refusal('接口请求异常')
    return found.data
  })
  onEvent('refreshPage', read.reload)
  return { ...read, known }
}
