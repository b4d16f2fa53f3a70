import { ref } from 'vue'
import { Refusal } from '@/api/answers'
import type { Id, Yuan } from '@/api/records'
import { useHeldTask } from '@/composables/requests'
import { useView } from '@/platform/views'
import { isNumber } from '@/shared/texts'
import { askUnpaidOrder, listOrders } from './centre/requests'
import { OrderStatus } from './centre/standing'
import { renewOrders } from './renewOrders'
import { useDuplicateGuard } from './useDuplicateGuard'

interface Ordering {
  /** The service's number in `services.ts`. */
  serviceId: number
  /** Sends the order to the server, and returns its id. */
  sendOrder(): Promise<Id | undefined>
  /** Opens the page of the placed order, where it can be paid later. */
  showOrder(orderId: Id): Promise<unknown>
}

/**
 * Places a page's order once, however often it is submitted, and opens the page's pay desk for it, which the page passes by
 * `:ref="takeDesk"`. If the server doesn't tell what the order costs, the order's own page opens instead.
 */
export function useOrdering({ serviceId, sendOrder, showOrder }: Ordering) {
  const { address, extras, close } = useView<object>()
  let desk: { open(): void } | null
  const takeDesk = (part: unknown) => void (desk = part as typeof desk)
  const orderId = ref<Id>()
  /** Price of the placed order, which may differ from the one that the page shows. */
  const cost = ref<Yuan>()

  /** Opens the order's page in place of this one. */
  const leaveTo = (id: Id) => showOrder(id).then(close)
  const leave = () => leaveTo(orderId.value!)

  /** Also of paid orders: another phone may pay an order whose answer this one has lost. */
  async function orderIds() {
    // `type` 0, as the page of all orders sends it.
    const { orders } = await listOrders({ page: 1, pageSize: 10, type: 0 })
    return orders.flatMap(order =>
      order?.service_type === serviceId && order.order_status !== OrderStatus.closed ? [order.order_id] : [],
    )
  }
  // Without the stock, which the order itself changes.
  const content = JSON.stringify([address, extras], (name, value) => (name === 'left' ? undefined : value))
  const orderOnce = useDuplicateGuard({ what: '下单', loadIds: orderIds, showEntry: leaveTo, content })

  async function placeOrder() {
    const id = await sendOrder().finally(renewOrders)
    // An unclear answer: the order may have been placed all the same.
    if (!id) throw new Refusal('接口请求异常', undefined, undefined, true)
    orderId.value = id
    const placed = await askUnpaidOrder(id, serviceId, { timeout: 5000 }).catch(() => undefined)
    cost.value = isNumber(placed?.pay_all_money) ? placed?.pay_all_money : undefined
  }

  const { run: submit, running: ordering } = useHeldTask(() =>
    orderOnce(async () => {
      if (!orderId.value) await placeOrder()
      return cost.value === undefined ? leave : () => desk!.open()
    }),
  )

  return { takeDesk, orderId, cost, submit, ordering, leave }
}
