import { ref } from 'vue'
import { doubtOf } from '@/api/answers'
import { tellUnsure } from '@/components/tellUnsure'
import { useTask } from '@/composables/requests'
import { useView } from '@/platform/views'
import { renewOrders } from './renewOrders'

type Id = number | string

interface Ordering {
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
export function useOrdering({ make, show, showAll = async () => {} }: Ordering) {
  const { close } = useView()
  let desk: { open(): void } | null
  const takeDesk = (part: unknown) => void (desk = part as typeof desk)
  const orderId = ref<Id>()

  const inDoubt = (reason: string) => async () => {
    await tellUnsure(reason, '下单')
    await showAll()
    close()
  }

  const { run: submit } = useTask(async () => {
    try {
      orderId.value ??= await make().finally(renewOrders)
    } catch (fault) {
      const doubt = doubtOf(fault)
      if (doubt) return inDoubt(doubt)
      throw fault
    }
    return orderId.value ? () => desk!.open() : inDoubt('接口请求异常')
  })

  return { takeDesk, orderId, submit, leave: () => show(orderId.value!).then(close) }
}
