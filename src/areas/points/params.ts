import type { ShownCoupon } from './coupons'

declare module '@/platform/pages' {
  interface PageParams {
    'coupons/coupon_use': ShownCoupon
    'exchange/commodity': { detail_id: number | string }
    'exchange/index': { toSign?: boolean | string }
    'exchange/recordmain': { record_id: number | string }
  }
}
