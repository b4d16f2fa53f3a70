import type { Coupon } from '@/areas/points/records'

/** A coupon whose type, status and dates are texts to show. */
export interface ShownCoupon extends Omit<Coupon, 'coupon_type' | 'status'> {
  coupon_type: string
  /** Shown only when the coupon can't be used any more. */
  status: string
}

const kinds: Record<string, string> = { 1: '消费券', 2: '入场券' }
const dayOf = (time: string) => String(time ?? '').slice(0, 10)

export const shownCoupon = (coupon: Coupon): ShownCoupon => ({
  ...coupon,
  coupon_type: kinds[coupon.coupon_type] ?? '未知类型',
  effect_date: dayOf(coupon.effect_date),
  expired_date: dayOf(coupon.expired_date),
  status: coupon.status == 1 ? '已使用' : '已过期',
})
