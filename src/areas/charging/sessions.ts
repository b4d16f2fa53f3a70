import { openRoute } from '@/api/opening/openers'
import type { TagColour } from '@/components/Tag.vue'
import { serverTime } from '@/shared/times'
import type { ChargeRecord } from './records'

/** The `charging_status` of a charging session that has ended. */
export const ENDED = 4

/** 2: charging, 6: just begun. */
export const isCharging = ({ charging_status }: ChargeRecord) => charging_status == 2 || charging_status == 6

/** Sessions that never started have an empty `pay_flag`, and aren't unpaid. */
export const isUnpaid = ({ pay_flag }: ChargeRecord) => String(pay_flag) === '0'
const hasStarted = (session: ChargeRecord) => isUnpaid(session) || session.pay_flag == 1

/** `undefined` for a session that never started. */
export function standingOf(session: ChargeRecord): { text: string; colour: TagColour } | undefined {
  if (isCharging(session)) return { text: '充电中', colour: 'green' }
  if (!hasStarted(session)) return
  return isUnpaid(session) ? { text: '待付款', colour: 'red' } : { text: '已完成', colour: 'quiet' }
}

export function openSession(session: ChargeRecord) {
  const { record_id } = session
  if (isCharging(session)) return openRoute('/pages/electric/e_home/chargeDetail', { record_id })
  if (hasStarted(session)) return openRoute('/pages/electric/e_order/orderDetail', { record_id })
}

const units = [
  [86_400, '天'],
  [3600, '小时'],
  [60, '分'],
] as const

/** "1天5分3秒"; `undefined` if a time is missing. */
export function timeDifference(start?: string, end?: string) {
  let rest = Math.round((serverTime(end).getTime() - serverTime(start).getTime()) / 1000)
  if (!(rest >= 0)) return
  const parts = units.map(([seconds, unit]) => {
    const count = Math.floor(rest / seconds)
    rest %= seconds
    return count ? `${count}${unit}` : ''
  })
  return `${parts.join('')}${rest}秒`
}
