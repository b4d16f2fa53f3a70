import type { Id } from '@/api/records'
import type { FeedbackItem } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    /** With a `type` the page has no title bar, because it stands within another page. */
    'my/appointment_list': { type?: string }
    'my/modify-mobile-1': { mobile: string }
    /** `type` "error": the office has refused the change. */
    'my/modify-mobile-detail': { mobile: string; type?: string }
    'my/modify-mobile-index': { mobile: string }
    /** `status` 0: the change is under review, -1: refused. */
    'my/modify-mobile-result': { mobile: string; status: number | string }
    /** `isPreload` 1: the page is created before its tab is selected, and waits with its data until then. */
    'my/my': { isPreload?: number }
    /** `type` is the kind of insurance, a key of `insurances`. */
    'my/security-info': { title?: string; type?: string }
    'my/security-info-endowment': { title?: string }
    'my/server-activity-detail': { detail_id: Id }
    'my/seting-3-2': { detailInfo?: Partial<FeedbackItem> }
    /** `type` "error": the certification was refused. */
    'my/user-9-1': { type?: string }
    /** `type` 1 shows the verified data instead of the form. */
    'realname_certification/face_certification': { type?: number }
    'realname_certification/face_detail': { link: string; biz_no: string }
    /** `type` 1 shows the verified data instead of the form. */
    'realname_certification/unionpay_certification': { type?: number }
  }
}
