import type { Id } from '@/api/records'
import type { DeliveryAddress, GoodDetail } from './records'
import type { GroupOrderParams } from './groups/records'
import type { Receipt } from '@/areas/orders/records'

declare module '@/platform/pages' {
  interface PageParams {
    'group_activity/activity_index': { activityId: Id }
    'group_activity/activity_team': { activityId: Id; teamId: Id }
    /** `coupon`: the order's vouchers, as JSON text. */
    'group_activity/coupon_detail': { teamId: Id; coupon: string }
    'group_activity/good_detail': { goodId: Id }
    'group_activity/order_detail': {
      teamId: Id
      expireTime: string
      /** "1": ended. */
      finishFlag: string
      teamLimitCount: string
      /** From here on: the invitation to the team. */
      title: string
      content: string
      thumbs: string
      href: string
    }
    'group_activity/pay_order': GroupOrderParams
    'group_activity/pay_success': Receipt
    'mall/confirm_order': { goodDetail: GoodDetail }
    'mall/good_detail': { goodId: Id }
    'mall/mall_search': { searchinfo?: string }
    'mall_address/editaddress': { addressId: DeliveryAddress['id'] }
    /** `source`: the page for which the buyer picks an address. 1: the product's, 2: the order's. */
    'mall_address/index': { source?: number | string }
  }
}
