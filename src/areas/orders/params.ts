import type { Id } from '@/api/records'
import type { CourseOffer, EnrollmentDetail, EnteredSignup } from './courses/records'
import type { OrderExtras } from './centre/records'
import type { Receipt } from './records'
import type { LogisticsCompany, ProductInfo } from './refunds/records'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/my/ApplyDetail': { param?: EnrollmentDetail | string }
    'apply/applydetail': EnrollmentDetail
    'apply/applyinfo': CourseOffer
    'apply/applyorderdetail': { orderId: Id }
    'apply/applypaydetail': EnteredSignup
    'apply/applysuccess': { recordId: Id }
    'apply/classdetail': { classid: number | string }
    'apply/classlist': { shopid?: Id }
    /** `tab` "courses" or "activity" selects one of the two lists. */
    'apply/my_activity': { tab?: string }
    'apply/pay_success': Receipt
    'apply/submitinfo': EnteredSignup
    'mall/contact_history': { refundId?: Id }
    'mall/coupon_detail': { orderId: Id; orderDetailId?: Id }
    'mall/delivery_com_select': { refundId: Id }
    'mall/delivery_detail': { logisticsId?: Id }
    /** `isEdit` "1": replaces a parcel that the shop knows already, "0": names the first one. */
    'mall/delivery_edit': { productInfo: ProductInfo; refundId: Id; isEdit: string }
    'mall/order_coupon_detail': OrderExtras
    'mall/order_detail': OrderExtras
    /** `type` is the `OrderStatus` whose tab is selected; -1 for all orders. */
    'mall/order_list': { type?: number | string }
    'mall/order_share_detail': {
      teamId: Id
      createTime: string
      expireHours: number | string
      title: string
      img?: string
      activityId: Id
    }
    'mall/pay_success': Receipt
    'mall/refund_apply': {
      productInfo: ProductInfo
      orderId?: Id
      /** 1: refund only, 2: return and refund. */
      refundType?: number | string
      /** The request that is to be changed. */
      refundId?: Id
    }
    'mall/refund_detail': { refundId?: Id }
    'mall/refund_type_select': { orderId: Id; productInfo: ProductInfo }
    /** `ids` of the bills to pay, joined by ",". */
    'party/pay': { ids: string }
    /** `source` 1: `detailId` is the id of a bill, 2: of an order. */
    'party/pay_detail': { detailId: Id; source: number | string }
    'party/pay_success': Receipt
    'party/unpay_detail': { orderId: Id }
    /** `ids` of the bills to pay, joined by ",". */
    'tuition/pay': { ids: string }
    /** `source` 1: `detailId` is the id of a bill, 2: of an order. */
    'tuition/pay_detail': { detailId: Id; source: number | string }
    'tuition/pay_success': Receipt
    'tuition/student_edit': {
      /** 1: adds a student, 2: edits the given one. */
      source: number | string
      studentId?: Id
      username?: string
      idNo?: string
    }
    'tuition/unpay_detail': { orderId: Id }
  }
  interface PagePicks {
    'mall/delivery_com_select': LogisticsCompany
    /** The number on a parcel's label. */
    'mall/scan_qr': string
  }
}
