import { serverTime } from '@/shared/times'
import type { Standing } from '../centre/standing'
import type { RefundRecord } from './records'

/** How far shop and buyer have come with a refund, and how long the next step may take. */
interface RefundState extends Standing {
  /** In hours, from the last change on. */
  within?: number
}

const refused: RefundState = { text: '商家已拒绝', icon: 'close', colour: 'red', within: 72 }
const states: Record<number, RefundState> = {
  0: { text: '等待商家处理', icon: 'clock', colour: 'orange', within: 48 },
  1: refused,
  2: { text: '退款关闭', icon: 'close', colour: 'quiet' },
  3: refused,
  4: { text: '等待买家发货', icon: 'clock', colour: 'orange', within: 7 * 24 },
  5: { text: '买家已发货', icon: 'car', colour: 'blue' },
  6: { text: '等待商家确认收货', icon: 'clock', colour: 'orange', within: 7 * 24 },
  7: refused,
  8: { text: '退款处理中', icon: 'clock', colour: 'blue' },
}
const arrived: RefundState = { text: '退款成功', icon: 'check', colour: 'green' }

export const standingOf = ({ status, transfer_status }: RefundRecord): RefundState | undefined =>
  status == 8 && transfer_status == 1 ? arrived : states[Number(status)]

export const isRefused = ({ status }: RefundRecord) => states[Number(status)] === refused

/** When the step is over; nothing where none is waited for. */
export function endOf(refund: Pick<RefundRecord, 'status' | 'update_time'>): number | undefined {
  const { within } = states[Number(refund.status)] ?? {}
  return (within && serverTime(refund.update_time).getTime() + within * 3_600_000) || undefined
}

export const LEFT = { format: '还剩DD天HH时mm分', lastDay: '还剩HH时mm分ss秒' }
