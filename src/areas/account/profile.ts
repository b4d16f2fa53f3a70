import { isProfileKnown, NO_PHONE, refreshProfile } from '@/api/profile'
import { hybrid, type Options } from '@/api/requests'
import { storeOwn } from '@/api/residents'
import { showAlert } from '@/platform/dialogs'
import { read } from '@/platform/storage'
import { regionNames } from '@/shared/regions'
import { storedGender } from './gender'
import type { AccountCodes } from './records'

/** What pages show of the resident's account, and where that leads. */

declare module '@/platform/events' {
  interface AppEvents {
    /** What the page shows has changed at the server. */
    refreshPage: undefined
  }
}

const STATES: Record<string, string> = { '-1': '未认证', 0: '审核中', 1: '认证成功', 2: '认证失败' }

export const readProfile = () => ({
  portrait: read('jk_headimgurl'),
  nickname: read('jk_nickname'),
  username: read('jk_username'),
  gender: storedGender(),
  certification: STATES[read('jk_certification')] ?? '',
  mobile: read('jk_mobile'),
  email: read('jk_email'),
  region: regionNames(read('jk_city')),
})

/** Once passed it stays so; any other state may have changed at the server. */
export async function renewCertification(
  signal: AbortSignal,
  say = (text: string): unknown => showAlert(text, { title: '错误' }),
) {
  if (read('jk_certification') !== '1' || !isProfileKnown()) await refreshProfile({ say, signal })
  return true
}

/** Where the tag "已实名" or "未实名" leads; nowhere while a bank card or a face is under review. */
export async function certificationPage() {
  if (!read('jk_certification')) await refreshProfile()
  const state = read('jk_certification')
  if (read('jk_mobile') === NO_PHONE) return 'my/user-4-1'
  if (state === '-1') return 'realname_certification/certification'
  if (read('jk_certification_type') === '1') return 'my/user-9'
  if (state === '1') return 'realname_certification/certification_success'
  if (state === '2') return 'realname_certification/certification_fail'
}

/** Asks for the accounts of companies that the resident has linked, and for the invitation codes. An account that is no longer linked loses its key. */
export async function refreshCodes(options: Options = {}, get = hybrid.get) {
  const fields = { userId: read('jk_user_id') }
  const { data } = await get<AccountCodes>('home/water/info_new', fields, { ...options, whole: true, by: 'code' })
  if (!data || Array.isArray(data)) return
  storeOwn({
    water_code: data.water_code || undefined,
    gas_yhbh: data.gas_yhbh || undefined,
    spcode: data.spcode || undefined,
    jk_invitation: data.invitation,
    jk_other_invitation: data.other_invitation,
  })
}

/** The own one, which the tab may not have asked for yet either. */
export async function invitationCode(signal: AbortSignal) {
  if (!read('jk_invitation')) await refreshCodes({ signal })
  return read('jk_invitation')
}
