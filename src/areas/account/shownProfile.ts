import { storeCertification } from '@/api/certification'
import { hybrid } from '@/api/requests'
import { tell } from '@/platform/dialogs'
import { fire } from '@/platform/events'
import { has, read } from '@/platform/storage'
import { regionNames } from '@/shared/regions'
import { storedGender } from './gender'
import { askProfile, storeAccountCodes, storeProfile } from './profile'
import type { AccountCodes } from './records'

declare module '@/platform/events' {
  interface AppEvents {
    /** What the page shows has changed at the server. */
    refreshPage: undefined
  }
}

export const readProfile = () => ({
  portrait: read('jk_headimgurl'),
  nickname: read('jk_nickname'),
  username: read('jk_username'),
  gender: storedGender(),
  mobile: read('jk_mobile'),
  email: read('jk_email'),
  region: regionNames(read('jk_city')),
})

export const UNDER_REVIEW = '审核中'
const STATES: Record<string, string> = { '-1': '未认证', 0: UNDER_REVIEW, 1: '认证成功', 2: '认证失败' }

/** Once passed it stays so; any other state may have changed at the server. */
export async function refreshCertification(signal: AbortSignal, say = (text: string): unknown => tell(text, { title: '错误' })) {
  if (read('jk_certification') === '1' && has('jk_username')) return
  const answer = await askProfile({ say, signal })
  // Who has just signed in may be quicker than the tab that asks for the profile.
  if (!has('jk_username')) storeProfile(answer)
  storeCertification(answer)
  fire('my/my', 'refreshPage')
  return answer.data
}

/** As one's own data tell it. */
export async function certificationText(signal: AbortSignal) {
  await refreshCertification(signal)
  return STATES[read('jk_certification')] ?? ''
}

export async function refreshCodes(signal?: AbortSignal) {
  const fields = { userId: read('jk_user_id') }
  storeAccountCodes(await hybrid.get<AccountCodes>('home/water/info_new', fields, { whole: true, by: 'code', signal }))
}

/** The own one, which the tab may not have asked for yet either. */
export async function invitationCode(signal: AbortSignal) {
  if (!read('jk_invitation')) await refreshCodes(signal)
  return read('jk_invitation')
}
