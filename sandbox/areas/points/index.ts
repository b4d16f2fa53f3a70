/*
 * Joins account, shop and coupons into one area of the city. The ids in its openings refer to data
 * of the other modules: 301 is the first product, and 4001 the exchange that `firstPoints` gives
 * to one account.
 */
import type { Area } from '../../city/areas'
import { accountEndpoints, firstPoints } from './account'
import { couponEndpoints, firstCoupons, scanCoupon } from './coupons'
import { pictures, shopEndpoints } from './shop'

/** Points, the goods that they can be exchanged for, and coupons. */
export default {
  main: { ...accountEndpoints, ...shopEndpoints, ...couponEndpoints },
  generatedFiles: pictures,
  controls: { coupon: scanCoupon },
  openings: {
    '/hybrid/html/pages/exchange/index': {},
    '/hybrid/html/pages/exchange/commodity': { given: { detail_id: 301 } },
    '/hybrid/html/pages/exchange/recordmain': { given: { record_id: 4001 } },
    '/hybrid/html/pages/coupons/coupon_use': {
      given: {
        coupon_type: '消费券',
        shop_name: '云杉路便民超市',
        coupon_name: '满50元减10元消费券',
        effect_date: '2026-04-18',
        expired_date: '2026-05-18',
        remark: '烟酒除外，每次限用一张',
        coupon_code: 'QS20260418772',
      },
    },
  },
  // Both calls return new objects, so residents never share counters or coupons.
  resident: ({ like }) => ({ points: firstPoints(like), coupons: firstCoupons(like) }),
} satisfies Area
