import { refreshProfile, storeChange, type CertificationMethod, type CertificationState } from '@/api/profile'
import { hybrid } from '@/api/requests'
import { announce, fire } from '@/platform/events'
import { find } from '@/platform/views'
import { textOf } from '@/shared/texts'
// Declares the event `pageflowrefresh`.
import type {} from './changes'
import type { CertificationDetails, PhoneChangeReview } from './records'

/** Loads and stores the phone number and the certification when they change. */

declare module '@/platform/events' {
  interface AppEvents {
    /** A phone number has been bound or changed, and stored on the phone. */
    changePhone: { phone: string }
    /** Asks a page to reload. */
    refresh: undefined
  }
}

/** Stores a new phone number, and tells the pages that show it. */
export function storePhone(phone: string) {
  storeChange({ jk_mobile: phone })
  announce('changePhone', { phone })
  fire('my/my', 'refreshPage')
  fire('chineseHospital/registration', 'refresh')
}

/** Loads the phone number, because the stored one may be outdated: the office has approved another, or an answer was lost. */
export async function fetchPhone() {
  return textOf((await refreshProfile()).mobile)
}

/** The latest request to change the phone number. */
export async function fetchPhoneChange(signal?: AbortSignal) {
  const answer = await hybrid.get<{ result?: PhoneChangeReview }>('login/edituser/detail', {}, { whole: true, signal })
  return answer.result ?? undefined
}

/** The latest application for certification by identity card. */
export const fetchApplication = (signal?: AbortSignal) =>
  hybrid.get<CertificationDetails>(
    'personal/UserProfile/getUserCertificationInfo',
    {},
    // Successful answers may lack `success`.
    { whole: true, by: (answer: CertificationDetails) => !!answer.true_name, signal },
  )

/** Whether the server's record already has all values that are being sent. */
export const hasValues = (record: object | undefined, sent: Record<string, string>) =>
  Object.entries(sent).every(([field, text]) => textOf((record as Record<string, unknown> | undefined)?.[field]) === text)

/** Stores a new state of the certification, and tells the pages that show it. */
export function storeCertification(state: CertificationState, method: CertificationMethod) {
  storeChange({ jk_certification: state, jk_certification_type: method })
  announce('pageflowrefresh', { userTrueName: true })
  fire('my/my', 'refreshPage')
  fire('chineseHospital/registration', 'refresh')
  closePages('realname_certification/certification', 'realname_certification/face_certification', 'my/user-9', 'my/user-9-1')
}

/** Call this once a phone number has been changed, or its change requested. */
export const closePhoneChangePages = () =>
  closePages('my/modify-mobile-index', 'my/modify-mobile-result', 'my/modify-mobile-detail')

/** Closes pages that are outdated now, and would allow the same request again. */
const closePages = (...pages: string[]) => pages.forEach(page => find(page)?.close())
