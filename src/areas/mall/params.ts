import type { DeliveryAddress, GoodDetail } from './records'
import type { GroupOrderParams } from './groups/records'
import type { Receipt } from '@/areas/orders/records'

declare module '@/platform/pages' {
  interface PageParams {
    'group_activity/activity_index': { activityId: number | string }
    'group_activity/activity_team': { activityId: number | string; teamId: number | string }
    'group_activity/coupon_detail': { teamId: number | string; coupon: string }
    'group_activity/good_detail': { goodId: number | string }
    'group_activity/order_detail': {
      teamId: number | string
      expireTime: string
      /** "1": ended. */
      finishFlag: string
      teamLimitCount: string
      title: string
      content: string
      thumbs: string
      href: string
    }
    'group_activity/pay_order': GroupOrderParams
    'group_activity/pay_success': Receipt
    'mall/confirm_order': { goodDetail: GoodDetail }
    'mall/good_detail': { goodId: number | string }
    'mall/mall_search': { searchinfo?: string }
    'mall_address/editaddress': { addressId: DeliveryAddress['id'] }
    'mall_address/index': { source?: number | string }
  }
}
