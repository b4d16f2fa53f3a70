import { storeCertification } from '@/api/certification'
import { hybrid, type Options } from '@/api/requests'
import { storeOwn } from '@/api/residents'
import { read, secure } from '@/platform/storage'
import { baseUrl, homeRegion } from '@/settings'
import { absolute } from '@/shared/addresses'
import { isNumber } from '@/shared/texts'
import type { AccountCodes, SelfProfile } from './records'

/** What the app keeps of the signed-in user's data, for the pages of both layers. */

export const NO_PHONE = '未绑定'
/** The mobile number that is bound to the account; '' without one. */
export const ownPhone = () => (isNumber(read('jk_mobile')) ? read('jk_mobile') : '')

/** What the server knows of the signed-in user. Nothing is stored yet. */
export const askProfile = (options?: Options) =>
  hybrid.get<SelfProfile>('personal/user_profile/getselfprofile', {}, { ...options, whole: true })

const isRecord = (data: unknown) => typeof data === 'object' && data !== null && !Array.isArray(data)

/** False: the answer holds no profile, and nothing changes. */
export function storeProfile(answer?: SelfProfile): answer is SelfProfile & Required<Pick<SelfProfile, 'data'>> {
  const { success, data } = answer ?? {}
  if (!answer || !success || !data || !isRecord(data)) return false
  const user = read('jk_user_id')
  const wallet = data.wallet && data.wallet != 0 ? data.wallet : undefined
  storeOwn({
    jk_headimgurl: absolute(String(data.headimgurl ?? ''), baseUrl),
    jk_username: data.username,
    jk_sex: data.sex,
    jk_nickname: data.nickname,
    jk_score: data.score,
    jk_coupons_count: data.coupons_count,
    jk_signature: data.signature ?? '',
    jk_qrcode: String(data.qrcode ?? '').replace(/^\//, ''),
    jk_mobile: isNumber(data.mobile) ? data.mobile : NO_PHONE,
    jk_email: data.email ?? '',
    jk_city: data.city || homeRegion,
    jk_address: data.address ?? '',
    jk_wallet: wallet,
    // Earlier versions kept the identity number.
    jk_id_card: undefined,
    zhyl_attendant: answer.is_zhyl_attendant == 1 ? user : undefined,
    jk_auditor: answer.grid_administrators_id || undefined,
  })
  // Without these two a care worker can't go on where there is no network.
  if (read('zhyl_attendant')) ['zhyl_attendant', 'jk_mobile'].forEach(key => secure(key, read(key)).catch(() => {}))
  if (wallet) storeOwn({ [`jk_public_key_${user}`]: data.public_key })
  storeCertification(answer, data.certification)
  return true
}

/** An account that is no longer bound loses its key. */
export function storeAccountCodes({ code, data }: AccountCodes) {
  if (code != 0 || !data || !isRecord(data)) return
  storeOwn({
    water_code: data.water_code || undefined,
    gas_yhbh: data.gas_yhbh || undefined,
    spcode: data.spcode || undefined,
    jk_invitation: data.invitation,
    jk_other_invitation: data.other_invitation,
  })
}

/** Where the tag "已实名" or "未实名" leads; nowhere while a bank card or a face is under review. */
export function certificationPage() {
  const state = read('jk_certification')
  if (read('jk_mobile') === NO_PHONE) return 'my/user-4-1'
  if (state === '-1') return 'realname_certification/certification'
  if (read('jk_certification_type') === '1') return 'my/user-9'
  if (state === '1') return 'realname_certification/certification_success'
  if (state === '2') return 'realname_certification/certification_fail'
}
