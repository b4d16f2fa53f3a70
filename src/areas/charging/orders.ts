import { newer } from '@/api/requests'
import { charging } from './operator'
import type { ChargeRecord } from './records'
import { isCharging } from './sessions'

const asked = new Set<string>()

/** Has the operator make the order of a session that has ended unpaid: it takes payment for nothing else. */
export async function makeOrder(session: ChargeRecord) {
  const { record_id, pay_flag } = session
  const id = String(record_id)
  if (isCharging(session) || pay_flag != 0 || asked.has(id)) return
  asked.add(id)
  try {
    await newer.get('order/newChargeOrder', { record_id }, charging)
  } catch (fault) {
    asked.delete(id)
    throw fault
  }
}

/** Makes up for orders that a lost answer, a closed app or another phone has left out. */
export function makeOrders<T extends (ChargeRecord | null)[] | undefined>(sessions: T) {
  sessions?.forEach(session => session && makeOrder(session).catch(() => {}))
  return sessions
}
