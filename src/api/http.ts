import { toast } from '@/platform/dialogs'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { baseUrl, baseUrlPic, chargeBaseUrl, signatureText } from '@/settings'
import { absolute } from '@/shared/addresses'
import { chargeToken, mainToken } from '@/shared/signature'
import { ask, codeOf, dropToken, isSignedOut, openGesture, openSignIn, sessionFields, stored, type Answer } from './server'

declare module '@/platform/events' {
  interface AppEvents {
    /** The charging server no longer knows this user. */
    chargeAuth: undefined
  }
}

export interface ApiRequestOptions {
  method?: string
  /** Adds the session's fields, and leads to sign-in without a session. */
  tokenRequest?: boolean
  /** To the charging server, as its user. */
  chargeRequest?: boolean
  /** Carries the wallet's token; an expired one leads to the gesture lock. */
  walletRequest?: boolean
  /** To an outside address, as it stands. */
  thirdRequest?: boolean
  /** No tap asked for it: a time-out says nothing, and an expired wallet token opens nothing. */
  quiet?: boolean
  /** Of the page that reads by this request. */
  signal?: AbortSignal
}

/** No usable answer came. `told`: the user knows already. */
export class RequestFailure extends Error {
  override name = 'RequestFailure'

  constructor(
    readonly answer: Answer,
    readonly told: boolean,
  ) {
    super(`HTTP ${answer.status}`)
  }
}

const SIGN_IN_WAYS = { 200: 'over', 401: 'alone' } as const

/** Resolves with the answer, or with nothing once the user has been led elsewhere; rejects when no answer came. */
export async function request<T>(path: string, data: Fields = {}, options: ApiRequestOptions = {}): Promise<T | undefined> {
  const { method = 'GET', tokenRequest = true, chargeRequest, walletRequest, thirdRequest, quiet, signal } = options
  const main = !chargeRequest && !thirdRequest
  const fields: Fields = { ...data }
  if (method.toUpperCase() === 'GET') fields.version = stored('old_wgtVer')
  if (!thirdRequest) fields.api_token = (chargeRequest ? chargeToken : mainToken)(path, signatureText)
  if (main && tokenRequest) {
    if (!stored('jk_user_token')) openSignIn('alone')
    Object.assign(fields, sessionFields())
    if (path.startsWith('zhyl/')) fields.mobile = stored('jk_mobile')
  }
  if (walletRequest) fields.gesture_token = stored('jk_gesture_token') ?? ''
  if (chargeRequest) Object.assign(fields, { e_user_token: stored('e_user_token'), e_user_id: stored('e_user_id') })

  const address = thirdRequest ? path : (chargeRequest ? chargeBaseUrl : baseUrl) + path
  const answer = await ask(address, { method, fields, signal })
  const { status, body } = answer

  if (answer.aborted) return
  if (isSignedOut(answer)) {
    dropToken()
    return void openSignIn(SIGN_IN_WAYS[status as 200 | 401])
  }
  if (status === 200 && codeOf(body) === 101 && walletRequest) return quiet ? undefined : void openGesture()
  if (status === 200 && codeOf(body) === 2003) return void announce('chargeAuth')
  if (status === 200) return body as T
  if (status === 0 && !quiet) toast('网络超时，请检查网络！')
  throw new RequestFailure(answer, status === 0)
}

type Caller = <T>(path: string, data?: Fields, options?: ApiRequestOptions) => Promise<T | undefined>
const by =
  (method: string): Caller =>
  (path, data, options) =>
    request(path, data, { ...options, method })

const DEFAULT_AVATAR = '/hybrid/html/images/my/index/man.png'

/** The request client of the newer layer. */
export const $api = {
  get: by('GET'),
  post: by('POST'),
  put: by('PUT'),
  delete: by('DELETE'),
  request,
  config: { baseUrl, baseUrlPic, chargeBaseUrl },
  getApiToken: (path: string) => mainToken(path, signatureText),
  getChargeApiToken: (path: string) => chargeToken(path, signatureText),
  /** A picture's address for display; the default portrait for none. One that names a server anywhere is complete. */
  handleImgUrl: (path?: string | null) => (/https?:\/\//.test(path ?? '') ? path! : absolute(path, baseUrl) || DEFAULT_AVATAR),
  /** The date of a date-time text. */
  handleTime: (text?: string | null) => text?.slice(0, 10) ?? '',
}
