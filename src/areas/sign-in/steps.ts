import { accepted, Refusal } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import type { OutsideAccount, Service } from '@/platform/companies/accounts'
import { tell, toast } from '@/platform/dialogs'
import type { Fields } from '@/platform/network'
import { telProving } from '@/shared/identity'
import type { SignedIn } from './records'

/** What the sign-in pages of both layers have in common. */

declare module '@/platform/events' {
  interface AppEvents {
    /** A forgotten password was replaced: the pages on the way there are done. */
    passwordReset: undefined
  }
}

/** How a layer asks the server; the hybrid one by `myAjax`. */
export type Ask = <T = ApiResponse>(path: string, method: 'get' | 'post', fields: Fields) => Promise<T>

/** For those who have no session yet. */
export const askSignedOut: Ask = (path, method, fields) => $api.request(path, fields, { method, tokenRequest: false })

export const alert = (text: string) => tell(text, { title: '提示' })

/** For faults in the fields, which can be corrected at once. */
export const hint = async (text: string) => void toast(text)

/** Who has signed in. An answer that lacks the session is a failure, whatever it says of itself. */
export function userOf(answer: ApiResponse<SignedIn>, otherwise?: string, say: (text: string) => unknown = alert): SignedIn {
  const { success, data } = answer
  return accepted({ ...answer, success: success && !!data?.user_token && !!data.uid }, { otherwise, say }).data!
}

/** Before a number is bound to an account: whoever has one already gets the phone field back. */
export async function checkIsFree(username: string, ask: Ask, focusPhone: () => void) {
  const { success: isTaken } = await ask('login/front_user/checkUserIsExist', 'post', { username })
  if (isTaken) throw new Refusal('该手机号已经注册', text => alert(text).then(focusPhone))
}

export interface PhoneCode {
  mobile: string
  vertify: string
}

/** What keeps a code from being sent in. */
export const codeFaults = ({ mobile, vertify }: PhoneCode, asked: boolean) => [
  !mobile && '请填写手机号',
  !telProving.test(mobile) && '手机号格式不正确',
  !asked && '请先获取验证码',
  !vertify && '请输入验证码',
]

const outside = {
  weixin: { isFirst: 'login/front_user/isFirstLogin', signIn: 'login/front_user/weixinLogin' },
  apple: { isFirst: 'login/front_user/checkAppleUser', signIn: 'login/front_user/appleLogin' },
}

/** Signs in by an account of another company; 'first' when the city doesn't know it yet. */
export async function userinfo(service: Service, account: OutsideAccount, ask: Ask, otherwise: string) {
  const { isFirst, signIn } = outside[service]
  const apple = service === 'apple' && { appleId: account.openid }
  const answer = await ask<ApiResponse & { is_first?: number | string }>(isFirst, 'post', apple || { unionid: account.unionid })
  if (accepted(answer, { otherwise }).is_first == 1) return 'first'
  return userOf(await ask<ApiResponse<SignedIn>>(signIn, 'post', apple || { ...account }), undefined, toast)
}
