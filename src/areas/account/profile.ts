import { isProfileKnown, NO_PHONE, refreshProfile } from '@/api/profile'
import { hybrid, type Options } from '@/api/requests'
import { storeOwn } from '@/api/residents'
import { showAlert } from '@/platform/dialogs'
import { read } from '@/platform/storage'
import { regionNames } from '@/shared/regions'
import { storedGender } from './gender'
import type { AccountCodes } from './records'

/** The stored profile as pages show it, and the requests that refresh it. */

declare module '@/platform/events' {
  interface AppEvents {
    /** Asks a page to reload. */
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

/** Reloads the profile, unless it is known and the certification has passed, which is final. */
export async function refreshCertification(
  signal: AbortSignal,
  say = (text: string): unknown => showAlert(text, { title: '错误' }),
) {
  if (read('jk_certification') !== '1' || !isProfileKnown()) await refreshProfile({ say, signal })
  // `useLoaded` takes `undefined` for a failure.
  return true
}

/** The page that shows or continues the certification. `undefined` while a bank card or a face is under review. */
export async function certificationPage(signal?: AbortSignal) {
  if (!read('jk_certification')) await refreshProfile({ signal })
  const state = read('jk_certification')
  // Binding a phone number comes first.
  if (read('jk_mobile') === NO_PHONE) return 'my/user-4-1'
  if (state === '-1') return 'realname_certification/certification'
  const isByIdentityCard = read('jk_certification_type') === '1'
  if (isByIdentityCard) return 'my/user-9'
  if (state === '1') return 'realname_certification/certification_success'
  if (state === '2') return 'realname_certification/certification_fail'
}

/** Loads the invitation codes and the linked accounts: water, gas, housing fund. Removes the keys of unlinked accounts. */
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

/** The resident's own invitation code, loaded if the tab "我的" hasn't done so yet. */
export async function invitationCode(signal: AbortSignal) {
  if (!read('jk_invitation')) await refreshCodes({ signal })
  return read('jk_invitation')
}
