import { charging } from '@/api/requests'
import type { ChargeRecord } from './records'
import { ENDED } from './sessions'

const made = new Map<string, Promise<unknown>>()

/** Has the operator make the order of a session that has ended unpaid: it takes payment for nothing else. */
export async function makeOrder({ record_id, pay_flag }: ChargeRecord) {
  if (pay_flag != 0) return
  const id = String(record_id)
  const order = made.get(id) ?? charging.get('order/newChargeOrder', { record_id })
  made.set(id, order)
  order.catch(() => made.delete(id))
  await order
}

/** Makes up for orders that a lost answer, a closed app or another phone has left out. */
export function makeOrders<T extends (ChargeRecord | null)[] | undefined>(sessions: T) {
  sessions?.forEach(session => session?.charging_status == ENDED && makeOrder(session).catch(() => {}))
  return sessions
}
