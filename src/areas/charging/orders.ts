import { charging } from '@/api/requests'
import type { ChargeRecord } from './records'
import { ENDED, isUnpaid } from './sessions'

const requests = new Map<string, Promise<unknown>>()

/** Asks the operator to create the order of an unpaid charging session that has ended. Without an order it can't be paid. */
export async function makeOrder(session: ChargeRecord) {
  if (!isUnpaid(session)) return
  const { record_id } = session
  const id = String(record_id)
  const request = requests.get(id) ?? charging.get('order/newChargeOrder', { record_id })
  requests.set(id, request)
  request.catch(() => requests.delete(id))
  await request
}

/**
 * Creates the orders that listed sessions still lack, and returns the list. A session lacks its order if an answer was lost, the
 * app was closed, or another phone stopped the session.
 */
export function makeOrders<T extends (ChargeRecord | null)[] | undefined>(sessions: T) {
  sessions?.forEach(session => session?.charging_status == ENDED && makeOrder(session).catch(() => {}))
  return sessions
}
