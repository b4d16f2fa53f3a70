import { announce, fire, onEvent } from '@/platform/events'
import { find } from '@/platform/views'
import { isWeb } from '@/shared/addresses'

/** Pages of which the main server has copies of its own, and how those are told. */
const copies = {
  order_list: 'refreshList',
  refund_list: 'refreshList',
  order_detail: 'refreshPage',
  refund_detail: 'refreshPage',
} as const

/** After an order, a payment or a refund has changed: whatever shows any of them asks anew. */
export function renewOrders() {
  announce('ordersChanged')
  for (const [page, event] of Object.entries(copies)) {
    const view = find(`/mall/${page}`)
    if (view && isWeb(view.address)) fire(view, event)
  }
}

/** How each order and refund stood when the app last asked for it, or first saw it in a list. */
const states = new Map<string, string>()

export const note = (what: string, state: unknown) => void (states.has(what) || states.set(what, JSON.stringify(state)))

/** Others pay, send and cancel too: whoever reads such a change announces it as if the app had made it. */
export function learn(what: string, state: unknown, before = state) {
  note(what, before)
  const [known, now] = [states.get(what), JSON.stringify(state)]
  states.set(what, now)
  if (now !== known) renewOrders()
}

/** Pages of the main server say the same by names of theirs. */
export function onOrdersChanged(renew: () => unknown) {
  for (const event of ['ordersChanged', 'refreshList', 'refreshPage'] as const) onEvent(event, renew)
}
