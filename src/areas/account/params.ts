import type { Id } from '@/api/records'
import type { FeedbackItem } from './records'

declare module '@/platform/pages' {
  interface PageParams {
    'my/appointment_list': { type?: string }
    'my/modify-mobile-1': { mobile: string }
    'my/modify-mobile-detail': { mobile: string; type?: string }
    'my/modify-mobile-index': { mobile: string }
    'my/modify-mobile-result': { mobile: string; status: number | string }
    'my/my': { isPreload?: number }
    'my/security-info': { title?: string; type?: string }
    'my/security-info-endowment': { title?: string }
    'my/server-activity-detail': { detail_id: Id }
    'my/seting-3-2': { detailInfo?: Partial<FeedbackItem> }
    'my/user-9-1': { type?: string }
    'realname_certification/face_certification': { type?: number }
    'realname_certification/face_detail': { link: string; biz_no: string }
    'realname_certification/unionpay_certification': { type?: number }
  }
}
