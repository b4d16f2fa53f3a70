import type { Fields } from '@/platform/network'
import { topPage } from '@/platform/pages'
import { baseUrl, chargeBaseUrl, signatureText, cipher } from '@/settings'
import { chargeToken, mainToken } from '@/shared/signature'
import { selectChargeUser } from './chargeUser'
import {
  askServer,
  codeOf,
  dropToken,
  formOf,
  isSignedOut,
  NO_ANSWER,
  RequestFailure,
  sessionFields,
  stored,
  type RequestOptions,
  WalletLocked,
} from './server'
import { openChargeAuth, openGesture, openSignIn, leadToSignIn } from './opening/signIn'

export interface ApiRequestOptions extends RequestOptions {
  method?: string
  /** Sends to the charging server, with the resident's account there. */
  chargeRequest?: boolean
  /** `path` is the whole address of a server outside the city. The request isn't signed. */
  thirdRequest?: boolean
}

/**
 * Rejects with a `RequestFailure` if there is no usable answer, or if sign-in, the gesture lock or the linking of the charging account
 * has to come first.
 */
async function request<T>(path: string, data: Fields = {}, options: ApiRequestOptions = {}): Promise<T> {
  const {
    method = 'GET',
    tokenRequest = true,
    chargeRequest,
    walletRequest,
    thirdRequest,
    files,
    multipart,
    timeout,
    signal,
  } = options
  const sendsSession = tokenRequest && !chargeRequest && !thirdRequest
  const fields: Fields = { ...data }
  if (method.toUpperCase() === 'GET') fields.version = stored('old_wgtVer')
  if (!thirdRequest) fields.api_token = (chargeRequest ? chargeToken : mainToken)(path, signatureText)
  if (sendsSession) {
    if (!stored('jk_user_token')) openSignIn()
    Object.assign(fields, sessionFields())
    // "zhyl" is the home care service.
    if (path.startsWith('zhyl/')) fields.mobile = stored('jk_mobile')
  }
  if (walletRequest) fields.gesture_token = stored('jk_gesture_token') ?? ''
  if (chargeRequest) Object.assign(fields, selectChargeUser())

  const sendingPage = topPage()
  const address = thirdRequest ? path : (chargeRequest ? chargeBaseUrl : baseUrl) + path
  const answer = await askServer(address, {
    method,
    fields,
    body: files || multipart ? formOf(fields, files) : undefined,
    timeout,
    signal,
  })
  const { status, body } = answer

  if (isSignedOut(answer)) {
    if (sendsSession) dropToken()
    throw leadToSignIn(body, sendsSession, sendingPage)
  }
  if (status !== 200) throw new RequestFailure(status ? '接口请求异常' : NO_ANSWER)
  if (codeOf(body) === 101 && walletRequest) throw new WalletLocked(openGesture)
  // The charging account isn't linked, or no longer linked.
  if (codeOf(body) === 2003 && openChargeAuth(fields.e_user_token)) throw new RequestFailure()
  return body as T
}

/** The request client of the newer layer. */
export const $api = {
  request,
  getApiToken: (path: string) => mainToken(path, signatureText),
  /** Encrypts a password for the charging server. */
  encrypt: async (text: string) => (await import('@/shared/aes')).encryptAes(text, cipher),
}
