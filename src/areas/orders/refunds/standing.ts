import { cityTime } from '@/shared/times'
import type { Standing } from '../centre/standing'
import type { RefundRecord } from './records'

interface RefundState extends Standing {
  /** How many hours the next step may take. */
  hours?: number
}

/** States of a refund. Those of a refusal have no name: 1 and 3 for a refused request, 7 for refused goods. */
export const RefundStatus = { asked: 0, closed: 2, agreed: 4, sentBack: 5, returned: 6, paidBack: 8 }

const refused: RefundState = { text: '商家已拒绝', icon: 'close', colour: 'red', hours: 72 }
const states: Record<number, RefundState> = {
  [RefundStatus.asked]: { text: '等待商家处理', icon: 'clock', colour: 'orange', hours: 48 },
  1: refused,
  [RefundStatus.closed]: { text: '退款关闭', icon: 'close', colour: 'quiet' },
  3: refused,
  [RefundStatus.agreed]: { text: '等待买家发货', icon: 'clock', colour: 'orange', hours: 7 * 24 },
  [RefundStatus.sentBack]: { text: '买家已发货', icon: 'car', colour: 'blue' },
  [RefundStatus.returned]: { text: '等待商家确认收货', icon: 'clock', colour: 'orange', hours: 7 * 24 },
  7: refused,
  [RefundStatus.paidBack]: { text: '退款处理中', icon: 'clock', colour: 'blue' },
}
const transferred: RefundState = { text: '退款成功', icon: 'check', colour: 'green' }

export const standingOf = ({ status, transfer_status }: RefundRecord): RefundState | undefined =>
  status === RefundStatus.paidBack && transfer_status === 1 ? transferred : states[status]

export const isRefused = ({ status }: RefundRecord) => states[status] === refused

/** Whether the buyer can still change or withdraw the refund. */
export const isUnderWay = ({ status }: RefundRecord) =>
  status in states && status !== RefundStatus.closed && status !== RefundStatus.paidBack

/** Deadline of the next step, if it has one. */
export function deadlineOf({ status, update_time }: Pick<RefundRecord, 'status' | 'update_time'>): number | undefined {
  const { hours } = states[status] ?? {}
  return (hours && cityTime(update_time) + hours * 3_600_000) || undefined
}

/** Formats of the countdown to `deadlineOf`. */
export const COUNTDOWN_FORMATS = { format: '还剩DD天HH时mm分', lastDay: '还剩HH时mm分ss秒' }
