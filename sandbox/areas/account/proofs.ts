/*
 * Simulates certification by two companies and records the outcome on the resident. The face check
 * takes three steps: `alipayCertificationInitialize` stores a ticket in `resident.faceCheck`, the
 * outside page reports to `face/done`, which sets `passed`, and `alipayNotifyUrl` then copies the
 * result to the profile. The bank card check answers in one request, which the `unionpay` control
 * can make fail through `nextResult`. Both leave the confirmed name and number in
 * `resident.proof`, from which the query endpoints answer.
 */
import { randomUUID } from 'node:crypto'
import { banks } from '@/areas/wallet/banks'
import { validateIdCard } from '@/shared/identity'
import { outside } from '../../addresses'
import type { Area } from '../../city/areas'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { page } from '../../outside/page'
import { bankOfNumber } from '../wallet/cardNumbers'

/** Certification by companies: Alipay checks the face, UnionPay a bank card. */

interface Proof {
  name: string
  idNumber: string
  /**
   * Set only by the card check, so its presence tells `getUserUnionCertificationInfo` that there
   * is a card to show.
   */
  bankCard?: string
  mobile?: string
}

interface FaceCheck extends Proof {
  ticket: string
  /**
   * Undefined until `face/done` reports. False means a failed check, which `alipayNotifyUrl` must
   * tell apart from one without a result.
   */
  passed?: boolean
}

declare module '../../city/residents' {
  interface Resident {
    proof?: Proof
    faceCheck?: FaceCheck
  }
}

const success = (data?: unknown) => ({ error_code: 0, error_msg: '', data })

/** `method` 2: by bank card, 3: by face. */
function certify({ profile }: Resident, method: 2 | 3, passed: boolean) {
  Object.assign(profile, { certification: passed ? 1 : 2, certificate_method: method })
}

/** Result of the next UnionPay check, if the control `unionpay` has set one. */
let nextResult = ''

/**
 * Gives the first fault as text, or a falsy value: without a passed certification the left side is
 * false, and `validateIdCard` decides.
 */
const faultOf = ({ profile }: Resident, idNumber: string) =>
  (profile.certification === 1 && '您已通过实名认证') || validateIdCard(idNumber)

export const proofs: Endpoints = {
  'my/AlipayAuthorize/alipayCertificationInitialize': signedIn(['cert_name', 'cert_number'], ({ resident, fields }) => {
    const fault = faultOf(resident, fields.cert_number)
    if (fault) return refused(fault)
    const ticket = randomUUID()
    // Replaces an earlier check, so the ticket of a page opened before no longer matches.
    resident.faceCheck = { ticket, name: fields.cert_name, idNumber: fields.cert_number }
    return success({ return_url: outside(`face/check?ticket=${ticket}`), biz_no: ticket })
  }),
  'my/AuthorizeBack/alipayNotifyUrl': signedIn(['biz_no'], ({ resident, fields: { biz_no } }) => {
    const { faceCheck: check } = resident
    if (check?.ticket !== biz_no || check.passed === undefined) return refused('还没有收到认证结果')
    const { passed, name, idNumber } = check
    certify(resident, 3, passed)
    // A failed check has set `certification` to 2 by now, but leaves `proof` and `card` untouched.
    if (passed) {
      resident.proof = { name, idNumber }
      resident.profile.card = idNumber
    }
    return success({ res: passed ? 1 : 0 })
  }),
  'personal/user_profile/getUserZhimaCertification': signedIn([], ({ resident: { proof } }) =>
    proof ? done({ user_name: proof.name, creadit_card: proof.idNumber }) : refused('没有找到您的认证信息'),
  ),

  /** `error_code` "0000" only means that the check ran; `authStatus` 1, that the data belong together. */
  'personal/user_union_certification/nameAuth': signedIn(
    ['cardUserName', 'cardIdentity', 'cardNo', 'cardMobile'],
    ({ resident, fields: { cardUserName: name, cardIdentity: idNumber, cardNo: bankCard, cardMobile: mobile } }) => {
      const result = nextResult
      // Cleared before any return, so a set result is used up by the next request, even one
      // refused because the resident is certified already.
      nextResult = ''
      if (resident.profile.certification === 1) return { error_code: -1, error_msg: '您已通过实名认证' }
      const { bank, cardType } = bankOfNumber(bankCard)
      const isAccepted = bank && banks[bank].proves.includes(cardType)
      if (result === 'refused' || !isAccepted) return { error_code: '0042', error_msg: '暂不支持该银行卡' }
      // Unlike a failed face check, a mismatch doesn't call `certify`, so the profile keeps its
      // certification.
      if (result === 'mismatch') return { error_code: '0000', authStatus: 0, error_msg: '' }
      certify(resident, 2, true)
      resident.proof = { name, idNumber, bankCard, mobile }
      resident.profile.card = idNumber
      return { error_code: '0000', authStatus: 1, error_msg: '' }
    },
  ),
  'personal/user_profile/getUserUnionCertificationInfo': signedIn([], ({ resident: { proof } }) =>
    done(
      proof?.bankCard
        ? [{ card_user_name: proof.name, creadit_card: proof.idNumber, card_no: proof.bankCard, mobile: proof.mobile }]
        : [],
    ),
  ),
}

/** Alipay's page, which closes itself at the end. */
export const faceCheck: Area['outside'] = {
  'face/check': ({ fields: { ticket } }) =>
    page(
      '支付宝刷脸认证',
      `<p>请正对手机，保持光线充足。</p><button data-passed="1">刷脸通过</button><button data-passed="0">刷脸未通过</button>
      <script>for (const button of document.querySelectorAll('button')) button.onclick = async () => {
        await fetch('/face/done?ticket=${encodeURIComponent(ticket)}&passed=' + button.dataset.passed)
        close()
      }</script>`,
    ),
  'face/done'({ city, fields: { ticket, passed } }) {
    // The page sends just the ticket and the outcome, so the resident is found by the ticket. With
    // an unknown one, `?? {}` leaves `faceCheck` undefined and nothing is set.
    const { faceCheck } = [...city.residents.values()].find(({ faceCheck }) => faceCheck?.ticket === ticket) ?? {}
    if (faceCheck) faceCheck.passed = passed === '1'
    return {}
  },
}

export const proofControls: Area['controls'] = {
  /** Sets the `result` of the next UnionPay check: `mismatch` (the data don't belong together) or `refused`. */
  unionpay({ fields: { result = '' } }) {
    nextResult = result
  },
}
