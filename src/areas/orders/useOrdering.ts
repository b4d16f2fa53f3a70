import { ref } from 'vue'
import { doubtOf } from '@/api/answers'
import type { Id, Yuan } from '@/api/records'
import { tellUnsure } from '@/components/tellUnsure'
import { useTask } from '@/composables/requests'
import { useView } from '@/platform/views'
import { isNumber } from '@/shared/texts'
import { askOrder } from './centre/askOrder'
import { OrderStatus } from './centre/standing'
import { renewOrders } from './renewOrders'

interface Ordering {
  /** See `services.ts`. */
  serviceId: number
  /** Asks the server for the order, and gives its number. */
  make(): Promise<Id | undefined>
  /** Opens the order, once there is one: who leaves the desk finds it there. */
  show(orderId: Id): Promise<unknown>
  /** Opens what has been ordered, where the page below doesn't show it. */
  showAll?(): Promise<unknown>
}

/**
 * Makes one order of what a page shows, however often one submits, and opens the page's pay desk for it, which the page
 * hands over by `:ref="takeDesk"`. Where no answer says whether there is an order, the page goes, so that nobody orders twice.
 */
export function useOrdering({ serviceId, make, show, showAll = async () => {} }: Ordering) {
  const { close } = useView()
  let desk: { open(): void } | null
  const takeDesk = (part: unknown) => void (desk = part as typeof desk)
  const orderId = ref<Id>()
  /** What the order costs, as far as the server has told: prices may have changed since the page was opened. */
  const cost = ref<Yuan>()

  const inDoubt = (reason: string) => async () => {
    await tellUnsure(reason, '下单')
    await showAll()
    close()
  }

  async function order() {
    const made = await make().finally(renewOrders)
    const known = { order_id: made, order_status: OrderStatus.unpaid, service_type: serviceId }
    const found = made && (await askOrder(known, { timeout: 5000 }).catch(() => undefined))
    cost.value = found && isNumber(found.pay_all_money) ? found.pay_all_money : undefined
    return made
  }

  const { run: submit } = useTask(async () => {
    try {
      orderId.value ??= await order()
    } catch (fault) {
      const doubt = doubtOf(fault)
      if (doubt) return inDoubt(doubt)
      throw fault
    }
    return orderId.value ? () => desk!.open() : inDoubt('接口请求异常')
  })

  return { takeDesk, orderId, cost, submit, leave: () => show(orderId.value!).then(close) }
}
