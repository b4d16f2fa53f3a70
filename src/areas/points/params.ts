import type { Id } from '@/api/records'
import type { ShownCoupon } from './coupons'

declare module '@/platform/pages' {
  interface PageParams {
    'coupons/coupon_use': ShownCoupon
    'exchange/commodity': { detail_id: Id }
    /** `toSign`: opening the page also does the daily sign-in, which earns points. */
    'exchange/index': { toSign?: boolean | string }
    'exchange/recordmain': { record_id: Id }
  }
}
