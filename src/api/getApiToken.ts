import { ask, codeOf, isSignedOut, openGesture, openSignIn, sessionFields, stored } from './server'
import type { ApiResponse } from './records'
import { onResumed } from '@/platform/app'
import { during, toast } from '@/platform/dialogs'
import type { Fields } from '@/platform/network'
import { read, write } from '@/platform/storage'
import { top } from '@/platform/views'
import { baseUrl, baseUrlPic, signatureText } from '@/settings'
import { mainToken } from '@/shared/signature'

/** The request functions of the hybrid layer. */

export { baseUrl as _baseUrl, baseUrlPic as _baseUrl_pic }

export const getApiToken = (api: string) => mainToken(api, signatureText)

interface HybridOptions {
  /** Carries the wallet's token; an expired one leads to the gesture lock. */
  walletRequest?: boolean
  signal?: AbortSignal
  /** Nobody waits for it: no indicator, and no word when it fails. */
  silent?: boolean
  /** `false`: the page shows by itself that it loads. */
  indicator?: boolean
  /** Sent as a form of parts, which some endpoints ask for. */
  multipart?: boolean
}

type Method = 'get' | 'post' | 'GET' | 'POST'

/** Signed. Resolves with the answer, or with nothing once the user has been told or led elsewhere. Never rejects. */
export async function myAjax<T = ApiResponse>(
  api: string,
  method: Method,
  data: Fields = {},
  { walletRequest, signal, silent, indicator = !silent, multipart }: HybridOptions = {},
): Promise<T | undefined> {
  const fields = {
    ...data,
    api_token: getApiToken(api),
    version: method.toLowerCase() === 'get' ? stored('old_wgtVer') : undefined,
  }
  const body = multipart ? formOf(fields) : undefined
  const asked = ask(baseUrl + api, { method, fields, body, timeout: 15000, signal })
  const answer = await (indicator ? during(asked) : asked)
  const { status } = answer
  if (answer.aborted) return
  if (isSignedOut(answer)) return void openSignIn('window')
  if (status >= 200 && status < 300) return handled<T>(answer.body, { walletRequest, names: 'nickname' in data })
  if (!silent) toast(status === 0 ? '网络超时，请检查网络！' : '网络错误！')
}

function formOf(fields: Fields) {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) form.append(name, String(value))
  return form
}

function handled<T>(body: unknown, asked: { walletRequest?: boolean; names: boolean }): T | undefined {
  const { error_msg = '' } = (body ?? {}) as ApiResponse
  switch (codeOf(body)) {
    case 20024:
      return void toast(asked.names ? '设置昵称失败：昵称含有敏感词' : error_msg)
    case 101:
      if (!asked.walletRequest) return body as T
      return void openGesture(top()?.name === '/my/my' ? { isIntoWallet: 1 } : {})
    case -1:
      return void toast(`接口出错：${error_msg}`)
    default:
      return body as T
  }
}

/** Signed, and on behalf of who is signed in. */
export const ajaxRequest = <T = ApiResponse>(api: string, method: Method, data: Fields = {}, options: HybridOptions = {}) =>
  myAjax<T>(
    api,
    method,
    { ...data, ...sessionFields(), gesture_token: options.walletRequest ? stored('jk_gesture_token') : undefined },
    options,
  )

/** Signed, and nothing more: an answer is the caller's whatever its code, and nobody hears of a failure. */
export async function myAnotherAjax<T = ApiResponse>(api: string, method: Method, data: Fields = {}) {
  const { status, body } = await ask(baseUrl + api, { method, fields: { ...data, api_token: getApiToken(api) } })
  return status >= 200 && status < 300 ? (body as T) : undefined
}

/** Money may have moved while the user was away. */
async function refreshBalance() {
  const wallet = read('jk_wallet')
  if (!wallet || !top()?.address.includes('/pages/wallet/')) return
  const asked = { wallet_id: wallet }
  const answer = await ajaxRequest<ApiResponse<{ balance: number | string }>>('my/wallet/withdrawDetail', 'post', asked, {
    walletRequest: true,
  })
  if (answer?.error_code == 0 && answer.data) write('jk_wallet_balance', String(answer.data.balance))
  else if (answer) toast(answer.error_msg ?? '')
}
onResumed(refreshBalance)
