import type { EnrollmentDetail, Entered, Offer } from './courses/records'
import type { OrderExtras } from './centre/records'
import type { Receipt } from './records'
import type { ProductInfo } from './refunds/records'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/my/ApplyDetail': { param?: EnrollmentDetail | string }
    'apply/applydetail': EnrollmentDetail
    'apply/applyinfo': Offer
    'apply/applyorderdetail': { orderId: number | string }
    'apply/applypaydetail': Entered
    'apply/applysuccess': { recordId: number | string }
    'apply/classdetail': { classid: number | string }
    'apply/classlist': { shopid?: number | string }
    'apply/my_activity': { tab?: string }
    'apply/pay_success': Receipt
    'apply/submitinfo': Entered
    'mall/contact_history': { refundId?: number | string }
    'mall/coupon_detail': { orderId: number | string; orderDetailId?: number | string }
    'mall/delivery_com_select': { refundId: number | string }
    'mall/delivery_detail': { logisticsId?: number | string }
    'mall/delivery_edit': { productInfo: ProductInfo; refundId: number | string; isEdit: string }
    'mall/order_coupon_detail': OrderExtras
    'mall/order_detail': OrderExtras
    'mall/order_list': { type?: number | string }
    'mall/order_share_detail': {
      teamId: number | string
      createTime: string
      expireHours: number | string
      title: string
      img?: string
      activityId: number | string
    }
    'mall/pay_success': Receipt
    'mall/refund_apply': {
      productInfo: ProductInfo
      orderId?: number | string
      /** 1: the money alone, 2: the goods go back. */
      refundType?: number | string
      /** An earlier request that is changed. */
      refundId?: number | string
    }
    'mall/refund_detail': { refundId?: number | string }
    'mall/refund_type_select': { orderId: number | string; productInfo: ProductInfo }
    'party/pay': { ids: string }
    'party/pay_detail': { detailId: number | string; source: number | string }
    'party/pay_success': Receipt
    'party/unpay_detail': { orderId: number | string }
    'tuition/pay': { ids: string }
    'tuition/pay_detail': { detailId: number | string; source: number | string }
    'tuition/pay_success': Receipt
    'tuition/student_edit': {
      /** 1: another student, 2: the one that is named. */
      source: number | string
      studentId?: number | string
      username?: string
      idNo?: string
    }
    'tuition/unpay_detail': { orderId: number | string }
  }
}
