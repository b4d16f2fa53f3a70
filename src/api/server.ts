import { onEvent } from '@/platform/events'
import { send, type Fields, type Sending } from '@/platform/network'
import { read, remove } from '@/platform/storage'
import { textOf } from '@/shared/texts'

/** Shared by both request clients: sending, session fields, and errors. */

/** Options that both request clients take. */
export interface RequestOptions {
  /** Sends the session's fields, and leads to sign-in if there is no session. The default. */
  tokenRequest?: boolean
  /** Sends the wallet's token. If it has expired, the gesture lock opens. */
  walletRequest?: boolean
  /** Files to send, by the names of their form fields. */
  files?: Record<string, File>
  /** Sends `multipart/form-data`, which some endpoints want. */
  multipart?: boolean
  /** In ms. */
  timeout?: number
  /** Aborts the request. Only for requests that change nothing at the server. */
  signal?: AbortSignal
}

export interface Answer {
  status: number
  /** Parsed JSON, or the text if it is none. */
  body: unknown
  /** The request was aborted, or belongs to an earlier session. It ends without a message. */
  aborted?: boolean
}

/**
 * There was no usable answer. The message is shown to the user, unless it is ''. If the session has ended, `cause` is the server's
 * reason.
 */
export class RequestFailure extends Error {
  override name = 'RequestFailure'
}

/** The wallet's token has expired. `unlock` opens the gesture lock. Pages call it once they are in front, by `showFault`. */
export class WalletLocked extends RequestFailure {
  constructor(readonly unlock: () => unknown) {
    super()
  }
}

export const NO_ANSWER = '网络超时，请检查网络！'
export const WRONG_ANSWER = '网络错误！'

/** How often sign-in has opened. */
let signInsOpened = 0
onEvent('signInOpens', () => void signInsOpened++)

/** Sends a request, and once more if its session has expired but its resident has signed in again meanwhile. */
export async function askServer(address: string, sending: Sending): Promise<Answer> {
  const { fields = {}, body } = sending
  const [session, user] = [read('jk_user_token'), read('jk_user_id')]
  const openedBefore = signInsOpened
  const { text, ...reply } = await send(address, sending)
  const answer: Answer = { ...reply, body: jsonOrText(text) }
  const user_token = read('jk_user_token')
  if (isSignedOut(answer) && user_token !== session) {
    if (user_token && read('jk_user_id') === user && 'user_token' in fields) {
      if (body instanceof FormData) body.set('user_token', user_token)
      return askServer(address, { ...sending, fields: { ...fields, user_token } })
    }
    // An expired session doesn't matter if sign-in has opened since. If it hasn't, a request of a covered page has dropped the session.
    answer.aborted = !!user_token || signInsOpened > openedBefore
  }
  // The answer is for a resident who is no longer signed in.
  if ((fields.user_token || fields.e_user_token) && read('jk_user_id') !== user) answer.aborted = true
  if (answer.aborted) throw new RequestFailure()
  return answer
}

/** The text's JSON, or the text itself if it is none. */
export function jsonOrText(text: string): unknown {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return text || {}
  }
}

/** `NaN` without a code, so that an empty one doesn't mean success. */
export const codeOf = (body: unknown) => parseInt(textOf((body as { error_code?: unknown } | null)?.error_code))
export const reasonOf = (body: unknown) => textOf((body as { error_msg?: unknown } | null)?.error_msg)

/** The session is missing or has expired. */
export const isSignedOut = ({ status, body }: Answer) =>
  (status === 200 && [201, 30001].includes(codeOf(body))) || (status === 401 && codeOf(body) === 30001)

/** The body of a `multipart/form-data` request, which files and some endpoints need. */
export function formOf(fields: Fields, files: Record<string, File> = {}) {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) form.append(name, String(value))
  for (const [name, file] of Object.entries(files)) form.append(name, file)
  return form
}

export const stored = (key: string) => read(key) || undefined

export const sessionFields = () => ({
  user_token: stored('jk_user_token'),
  uid: stored('jk_user_id'),
  user_id: stored('jk_user_id'),
})

export const dropToken = () => remove('jk_user_token')
