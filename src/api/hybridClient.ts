import type { Fields } from '@/platform/network'
import { topPage } from '@/platform/pages'
import { top as topView } from '@/platform/views'
import { baseUrl, signatureText } from '@/settings'
import { mainToken } from '@/shared/signature'
import type { ApiResponse } from './records'
import {
  askServer,
  codeOf,
  formOf,
  isSignedOut,
  NO_ANSWER,
  reasonOf,
  RequestFailure,
  sessionFields,
  stored,
  WalletLocked,
  WRONG_ANSWER,
  type RequestOptions,
} from './server'
import { openGesture, leadToSignIn } from './opening/signIn'

/** The request functions of the hybrid layer. */

export { baseUrl as _baseUrl }

const getApiToken = (api: string) => mainToken(api, signatureText)

type HybridOptions = Omit<RequestOptions, 'tokenRequest'>

type Method = 'get' | 'post' | 'GET' | 'POST'

/**
 * Sends a signed request without the session's fields. Rejects with a `RequestFailure` if there is no usable answer, if the session
 * isn't valid, if a text has forbidden words (20024), or if a `walletRequest` finds the wallet locked.
 */
export async function myAjax<T = ApiResponse>(
  api: string,
  method: Method,
  data: Fields = {},
  { walletRequest, signal, files, multipart, timeout = 15000 }: HybridOptions = {},
): Promise<T> {
  const fields = {
    ...data,
    api_token: getApiToken(api),
    version: method.toLowerCase() === 'get' ? stored('old_wgtVer') : undefined,
  }
  const body = files || multipart ? formOf(fields, files) : undefined
  const sendsSession = 'user_token' in data
  const sendingPage = topPage()
  const answer = await askServer(baseUrl + api, { method, fields, body, timeout, signal })
  if (isSignedOut(answer)) throw leadToSignIn(answer.body, sendsSession, sendingPage)
  if (answer.status < 200 || answer.status > 299) throw new RequestFailure(answer.status ? WRONG_ANSWER : NO_ANSWER)

  const reason = reasonOf(answer.body)
  switch (codeOf(answer.body)) {
    case 20024:
      throw new RequestFailure('nickname' in data ? '设置昵称失败：昵称含有敏感词' : reason)
    case -1:
      throw new RequestFailure(`接口出错：${reason}`)
    case 101:
      if (!walletRequest) break
      // On the page "我的", the wallet opens once it is unlocked.
      throw new WalletLocked(() => openGesture(topView()?.name === '/my/my' ? { isIntoWallet: 1 } : {}))
  }
  return answer.body as T
}

/** Sends a signed request with the session's fields. */
export const ajaxRequest = <T = ApiResponse>(api: string, method: Method, data: Fields = {}, options: HybridOptions = {}) =>
  myAjax<T>(
    api,
    method,
    { ...data, ...sessionFields(), gesture_token: options.walletRequest ? stored('jk_gesture_token') : undefined },
    options,
  )
