import { unansweredText, isYes, Refusal } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { acceptAny } from '@/api/requests'
import type { useServer } from '@/composables/requests'
import type { OutsideAccount, Service } from '@/platform/companies/accounts'
import { showAlert, toast } from '@/platform/dialogs'
import { telProving } from '@/shared/identity'
import type { SignedIn } from './records'

/** Shared by the sign-in pages of both layers. */

declare module '@/platform/events' {
  interface AppEvents {
    /** A forgotten password has been reset, so the pages for this close. */
    passwordReset: undefined
  }
}

type Post = ReturnType<typeof useServer>['post']

/** Options of requests that need no session. */
export const guestOptions = { tokenRequest: false } as const
/** Options of sign-in requests, whose answers have to bring a session. */
export const signInOptions = { ...guestOptions, needs: ['user_token', 'uid'] } satisfies {
  needs: (keyof SignedIn)[]
  tokenRequest: false
}

export const alert = (text: string) => showAlert(text, { title: '提示' })

/** Shows a validation error as a toast. Settles at once, as the user can go on typing. */
export const hint = async (text: string) => void toast(text)

/** Refuses a phone number that already has an account, and focuses its field again. */
export async function checkPhoneIsNew(post: Post, username: string, focusPhone: () => void) {
  const fields = { username }
  const { success } = await post<ApiResponse>('login/front_user/checkUserIsExist', fields, { ...guestOptions, ...acceptAny })
  if (isYes(success)) throw new Refusal('该手机号已经注册', text => alert(text).then(focusPhone))
}

export interface PhoneCode {
  mobile: string
  vertify: string
}

/** Messages about an invalid phone number or SMS code. `isCodeSent`: whether a code has been requested. */
export const codeFaults = ({ mobile, vertify }: PhoneCode, isCodeSent: boolean) => [
  !mobile && '请填写手机号',
  !telProving.test(mobile) && '手机号格式不正确',
  !isCodeSent && '请先获取验证码',
  !vertify && '请输入验证码',
]

/** Message for an SMS code that the server has refused. */
export const codeRefusal = ({ error_code }: ApiResponse) => (error_code == 40007 ? '验证码超时,请重新获取' : '验证码错误')

const endpoints = {
  weixin: { isFirst: 'login/front_user/isFirstLogin', signIn: 'login/front_user/weixinLogin' },
  apple: { isFirst: 'login/front_user/checkAppleUser', signIn: 'login/front_user/appleLogin' },
}

/** Signs in with a WeChat or Apple account. Resolves with 'first' if no resident is linked to it. */
export async function userinfo(post: Post, service: Service, account: OutsideAccount, otherwise: string) {
  const { isFirst, signIn } = endpoints[service]
  const apple = service === 'apple' && { appleId: account.openid }
  const id = apple || { unionid: account.unionid }
  const answer = await post<{ is_first?: number | string }>(isFirst, id, { ...guestOptions, whole: true, otherwise })
  if (answer.is_first == 1) return 'first'
  return post<SignedIn>(signIn, apple || { ...account }, signInOptions)
}

/**
 * For the `catch` of a request that binds a phone number to `account`. The server may refuse it only because an earlier request
 * has already bound the number, and its answer got lost. In that case this signs in. After a change of the number it doesn't,
 * because that would open the account with the earlier number.
 */
export function unlessBound(post: Post, service: Service, account: OutsideAccount) {
  let unansweredMobile: string | undefined
  return async (fault: unknown, mobile: string) => {
    if (unansweredText(fault)) unansweredMobile = mobile
    const mayBeBound = fault instanceof Refusal && unansweredMobile === mobile
    const user = mayBeBound && (await userinfo(post, service, account, '').catch(() => undefined))
    if (!user || user === 'first') throw fault
    return user
  }
}

/** Whether the account has that password. */
export const passwordWorks = (post: Post, username: string, password: string) =>
  post('login/front_user/login', { username, password }, signInOptions).then(
    () => true,
    () => false,
  )
