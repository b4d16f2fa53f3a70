import type { TagColour } from '@/components/Tag.vue'
import { cityTime, endOfDay } from '@/shared/times'
import { DUES, GROUP_BUYING, TUITION } from '../services'
import type { ServiceOrder, Validity, Voucher } from './records'

/** States of orders and their deadlines. */

export const OrderStatus = {
  unpaid: 0,
  paid: 1,
  sent: 2,
  /** Like `sent`, but the buyer can confirm the receipt. */
  unreceived: 3,
  refunded: 6,
  closed: 7,
  complete: 9,
  /** A group order that is paid, while its team still lacks members. */
  unshared: 10,
}

/** How a state is shown. */
export interface Standing {
  text: string
  icon: string
  colour: TagColour
  tip?: string
}

const sent: Standing = { text: '卖家已发货', icon: 'car', colour: 'blue' }
const standings: Record<number, Standing> = {
  [OrderStatus.unpaid]: { text: '等待买家付款', icon: 'clock', colour: 'orange' },
  [OrderStatus.paid]: { text: '买家已付款', icon: 'wallet', colour: 'blue', tip: '商家即将发货' },
  [OrderStatus.sent]: sent,
  [OrderStatus.unreceived]: sent,
  [OrderStatus.closed]: { text: '交易关闭', icon: 'close', colour: 'quiet' },
  [OrderStatus.complete]: { text: '交易成功', icon: 'check', colour: 'green' },
}

/** Whether an order pays dues or tuition. Nothing is delivered for them. */
export const isBill = ({ service_type }: Pick<ServiceOrder, 'service_type'>) => service_type === DUES || service_type === TUITION
export const isParcel = (order: ServiceOrder) => order.product_type === 2 && !isBill(order)
const hasStatus = (order: ServiceOrder, ...states: number[]) => states.includes(order.order_status)
export const isSent = (order: ServiceOrder) => hasStatus(order, OrderStatus.sent, OrderStatus.unreceived, OrderStatus.complete)

/** The state at the top of an order's own page; `undefined` if the order waits for team members or has been refunded. */
export const standingOf = (order: ServiceOrder): Standing | undefined =>
  standings[isBill(order) && hasStatus(order, OrderStatus.paid) ? OrderStatus.complete : order.order_status]

/** Whether lists show what the team buys in place of the shops: for a group order that is unpaid, lacks members or is closed. */
export const showsAsTeam = (order: ServiceOrder) =>
  order.service_type === GROUP_BUYING && hasStatus(order, OrderStatus.unpaid, OrderStatus.unshared, OrderStatus.closed)

/** Short state of an order, for lists. */
export function statusFormat(order: ServiceOrder): string {
  if (hasStatus(order, OrderStatus.unshared)) return `待分享，差${order.need_num ?? 0}人`
  if (showsAsTeam(order)) return hasStatus(order, OrderStatus.unpaid) ? '待付款' : '已取消'
  if (hasStatus(order, OrderStatus.refunded)) return '已退款'
  if (hasStatus(order, OrderStatus.unreceived) && order.is_voucher === 1) return '待使用'
  return standingOf(order)?.text ?? ''
}

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

/** Deadline for the payment, for more team members, or for the confirmation of receipt. */
export function deadlineOf(order: ServiceOrder): number | undefined {
  const { create_time, pay_time, send_off_time, team_expire_hours } = order
  const after = (time: string | undefined, length: number) => cityTime(time) + length || undefined
  if (hasStatus(order, OrderStatus.unpaid)) return after(create_time, 30 * MINUTE)
  if (hasStatus(order, OrderStatus.unshared)) return after(create_time, Number(team_expire_hours ?? 0) * 60 * MINUTE)
  if (hasStatus(order, OrderStatus.sent, OrderStatus.unreceived))
    return after(isParcel(order) ? send_off_time : pay_time, 10 * DAY)
}

/** Formats of the countdown to `deadlineOf`. */
export const countdownFormats = (order: ServiceOrder) =>
  hasStatus(order, OrderStatus.unpaid)
    ? { format: '剩余mm分钟ss秒自动关闭' }
    : { format: '剩余DD天HH时自动确认', lastDay: '剩余HH时mm分ss秒自动确认' }

/**
 * Whether a refund can be requested: only for parcels, until a week after their receipt. With `refund_state` 1 the server allows it
 * in other states, too.
 */
export const canBeRefunded = (order: ServiceOrder, now = Date.now()) =>
  isParcel(order) &&
  (hasStatus(order, OrderStatus.complete)
    ? now < cityTime(order.update_time) + 7 * DAY
    : hasStatus(order, OrderStatus.paid, OrderStatus.sent, OrderStatus.unreceived) || order.refund_state === 1)

/** State of a refund, for lists. */
export const refundStatusFormat = (status = NaN) => ['退款处理中', '退款成功', '退款关闭'][status] ?? ''

export const isExpired = ({ status, expired_date }: Voucher, now = Date.now()) =>
  status === 0 && !!expired_date && now >= endOfDay(expired_date)

/** From when to when a code can be redeemed; '' for any day. */
export function periodOf({ effect_date, expired_date }: Validity) {
  if (!effect_date) return ''
  return expired_date ? `${effect_date} 至 ${expired_date}` : `${effect_date}日起可用`
}

export const validityOf = (validity: Validity) => periodOf(validity) && `有效期：${periodOf(validity)}`
