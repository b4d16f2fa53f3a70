import { announce, fire, onEvent } from '@/platform/events'
import { find } from '@/platform/views'
import { isWeb } from '@/shared/addresses'

/** The main server has pages of its own with these names. Each reloads on the event beside its name. */
const serverPages = {
  order_list: 'refreshList',
  refund_list: 'refreshList',
  order_detail: 'refreshPage',
  refund_detail: 'refreshPage',
} as const

/** Call this after an order, a payment or a refund has changed: every page that shows one reloads. */
export function renewOrders() {
  announce('ordersChanged')
  for (const [page, event] of Object.entries(serverPages)) {
    const view = find(`/mall/${page}`)
    if (view && isWeb(view.address)) fire(view, event)
  }
}

/** Last known state of each order and refund. */
const knownStates = new Map<string, string>()

/** Notes a state unless one is known already. */
export const noteFirstState = (key: string, state: unknown) =>
  void (knownStates.has(key) || knownStates.set(key, JSON.stringify(state)))

/**
 * Call this with the state of an order or refund that was just loaded. If the last known state differs, a shop or another phone
 * has changed it, and every page that shows orders or refunds reloads. `assumed` is the last known state if none was noted yet.
 */
export function announceIfChanged(key: string, state: unknown, assumed = state) {
  noteFirstState(key, assumed)
  const [known, latest] = [knownStates.get(key), JSON.stringify(state)]
  knownStates.set(key, latest)
  if (latest !== known) renewOrders()
}

/** Calls `renew` after `renewOrders`, and when pages of the main server fire `refreshList` or `refreshPage`. */
export function onOrdersChanged(renew: () => unknown) {
  for (const event of ['ordersChanged', 'refreshList', 'refreshPage'] as const) onEvent(event, renew)
}
