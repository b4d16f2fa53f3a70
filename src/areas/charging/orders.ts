import { charging } from '@/api/requests'
import type { ChargeRecord } from './records'
import { ENDED, isUnpaid } from './sessions'

const made = new Map<string, Promise<unknown>>()

/** Asks the operator to create the order of an unpaid session that has ended. Without an order it can't be paid. */
export async function makeOrder(session: ChargeRecord) {
  if (!isUnpaid(session)) return
  const { record_id } = session
  const id = String(record_id)
  const order = made.get(id) ?? charging.get('order/newChargeOrder', { record_id })
  made.set(id, order)
  order.catch(() => made.delete(id))
  await order
}

/** Creates missing orders: an answer may have been lost, the app closed, or the session stopped on another phone. */
export function makeOrders<T extends (ChargeRecord | null)[] | undefined>(sessions: T) {
  sessions?.forEach(session => session?.charging_status == ENDED && makeOrder(session).catch(() => {}))
  return sessions
}
