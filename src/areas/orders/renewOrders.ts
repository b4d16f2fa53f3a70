import { announce, fire, onEvent } from '@/platform/events'
import { find } from '@/platform/views'
import { isWeb } from '@/shared/addresses'

/** Pages that the main server has its own copies of, and the events that reload those. */
const copies = {
  order_list: 'refreshList',
  refund_list: 'refreshList',
  order_detail: 'refreshPage',
  refund_detail: 'refreshPage',
} as const

/** Call this after an order, a payment or a refund has changed: every page that shows them reloads. */
export function renewOrders() {
  announce('ordersChanged')
  for (const [page, event] of Object.entries(copies)) {
    const view = find(`/mall/${page}`)
    if (view && isWeb(view.address)) fire(view, event)
  }
}

/** State of each order and refund as its own page last read it, or as a list first showed it. */
const states = new Map<string, string>()

export const noteState = (what: string, state: unknown) => void (states.has(what) || states.set(what, JSON.stringify(state)))

/** Shops and other phones change orders too. Whoever reads such a change announces it as if this app had made it. */
export function announceIfChanged(what: string, state: unknown, before = state) {
  noteState(what, before)
  const [known, now] = [states.get(what), JSON.stringify(state)]
  states.set(what, now)
  if (now !== known) renewOrders()
}

/** Pages of the main server fire `refreshList` and `refreshPage`. */
export function onOrdersChanged(renew: () => unknown) {
  for (const event of ['ordersChanged', 'refreshList', 'refreshPage'] as const) onEvent(event, renew)
}
