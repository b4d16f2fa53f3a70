/*
 * Gives residents their first coupons, lists them and lets a shop use them up. A coupon is over
 * once it is used or its last day has passed, and `isOver` alone decides this for both the list
 * and the count in the profile. Scanning a coupon changes its status and then renews that count.
 */
import type { Coupon } from '@/areas/points/records'
import type { Control } from '../../city/areas'
import { done, signedIn, type Endpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'
import { daysAgo, inDays } from '../../times'

declare module '../../city/residents' {
  interface Resident {
    coupons: Coupon[]
  }
}

const USED = 1

/**
 * Builds new objects on each call, so a scan marks the coupon of one resident only. Dates are
 * relative to the day of the call: two coupons are still valid, one is used and one has expired
 * unused.
 */
export const firstCoupons = (like: string): Coupon[] =>
  like === heyin
    ? [
        {
          coupon_type: 1,
          shop_name: '云杉路便民超市',
          coupon_name: '满50元减10元消费券',
          effect_date: daysAgo(3, '00:00'),
          expired_date: inDays(27, '23:59:59'),
          remark: '烟酒除外，每次限用一张',
          status: 0,
          coupon_code: 'QS20260418772',
        },
        {
          coupon_type: 2,
          shop_name: '澄湾湿地公园',
          coupon_name: '成人入场券',
          effect_date: daysAgo(1, '00:00'),
          expired_date: inDays(60, '23:59:59'),
          remark: '',
          status: 0,
          coupon_code: 'QS20260420315',
        },
        {
          coupon_type: 2,
          shop_name: 'Quistel大剧院',
          coupon_name: '新年音乐会入场券',
          effect_date: daysAgo(90, '00:00'),
          expired_date: daysAgo(60, '23:59'),
          remark: '凭券码换取座位',
          status: USED,
          coupon_code: 'QS20260101204',
        },
        {
          coupon_type: 1,
          shop_name: '老街豆花',
          coupon_name: '豆花一碗',
          effect_date: daysAgo(50, '00:00'),
          expired_date: daysAgo(20, '23:59'),
          remark: '',
          status: 0,
          coupon_code: 'QS20260209118',
        },
      ]
    : []

/**
 * Compares dates as text, which needs the same format on both sides, with the larger units first.
 * A coupon that ends today at 23:59 is equal, not smaller, and stays valid through its last day.
 */
const isOver = ({ status, expired_date }: Coupon) => status === USED || expired_date < daysAgo(0, '23:59')

export const unusedCoupons = ({ coupons }: Resident) => coupons.filter(coupon => !isOver(coupon))

export const couponEndpoints: Endpoints = {
  'my/Coupon/myCoupons': signedIn([], ({ resident, fields: { disable } }) => {
    // A `disable` of '1' asks for the coupons that are over, and any other value for those that
    // can still be used.
    const list = resident.coupons.filter(coupon => isOver(coupon) === (disable === '1'))
    return done({ list, count: list.length })
  }),
}

/** A shop scans the `code` of a coupon that `username` shows. */
export const scanCoupon: Control = ({ city, fields: { username, code } }) => {
  const resident = city.residents.get(username)
  const coupon = resident?.coupons.find(({ coupon_code }) => coupon_code === code)
  if (!resident || !coupon) return
  coupon.status = USED
  // Counted anew after the status has changed, not reduced by one, so scanning the same coupon
  // twice doesn't lower the number twice.
  resident.profile.coupons_count = unusedCoupons(resident).length
}
