import { refreshProfile, storeChange, type CertificationMethod, type CertificationState } from '@/api/profile'
import { hybrid } from '@/api/requests'
import { announce, fire } from '@/platform/events'
import { find } from '@/platform/views'
import { textOf } from '@/shared/texts'
import './changes'
import type { CertificationDetails, PhoneChangeReview } from './records'

/** What follows a change of the phone number or of the certification. */

declare module '@/platform/events' {
  interface AppEvents {
    /** A phone number has been bound or changed, and the store holds it. */
    changePhone: { phone: string }
    /** The hospital's registration asks anew who the user is. */
    refresh: undefined
  }
}

export function phoneBound(phone: string) {
  storeChange({ jk_mobile: phone })
  announce('changePhone', { phone })
  fire('my/my', 'refreshPage')
  fire('chineseHospital/registration', 'refresh')
}

/** The number as the server knows it: the office may have approved another, or the answer that told of it was lost. */
export async function boundPhone() {
  return textOf((await refreshProfile()).mobile)
}

/** The latest request for another number. */
export async function phoneChange(signal?: AbortSignal) {
  const answer = await hybrid.get<{ result?: PhoneChangeReview }>('login/edituser/detail', {}, { whole: true, signal })
  return answer.result ?? undefined
}

/** What the latest application by identity card has said. */
export const certificationDetails = (signal?: AbortSignal) =>
  hybrid.get<CertificationDetails>(
    'personal/UserProfile/getUserCertificationInfo',
    {},
    // Not every good answer says so of itself.
    { whole: true, by: (answer: CertificationDetails) => !!answer.true_name, signal },
  )

/** Whether the server holds all that was sent, and not an earlier version. */
export const isHeld = (record: object | undefined, sent: Record<string, string>) =>
  Object.entries(sent).every(([field, text]) => textOf((record as Record<string, unknown> | undefined)?.[field]) === text)

/** An application by identity card is under review. */
export const applied = () => certified(0, 1)

/** The certification has come to that state by that method. */
export function certified(state: CertificationState, method: CertificationMethod) {
  storeChange({ jk_certification: state, jk_certification_type: method })
  announce('pageflowrefresh', { userTrueName: true })
  fire('my/my', 'refreshPage')
  fire('chineseHospital/registration', 'refresh')
  end('realname_certification/certification', 'realname_certification/face_certification', 'my/user-9', 'my/user-9-1')
}

/** Another number has been bound, or asked for. */
export const endPhoneChange = () => end('my/modify-mobile-index', 'my/modify-mobile-result', 'my/modify-mobile-detail')

/** Pages that led there show what was, and would let it be asked for twice. */
const end = (...pages: string[]) => pages.forEach(page => find(page)?.close())
