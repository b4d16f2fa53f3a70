import { send, type Fields, type Sending } from '@/platform/network'
import { read, remove } from '@/platform/storage'
import { textOf } from '@/shared/texts'

/** What both request clients share: sending, the session's fields, and what becomes of a request without a usable answer. */

/** What a request may want of either client. */
export interface RequestOptions {
  /** Sends the session's fields, and leads to sign-in if there is no session. The default. */
  tokenRequest?: boolean
  /** Sends the wallet's token. If it has expired, the gesture lock opens. */
  walletRequest?: boolean
  /** By the names of their fields. */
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
  /** Parsed where it is JSON, else the text. */
  body: unknown
  /** Its page or its session has ended: nobody is told anything. */
  aborted?: boolean
}

/**
 * There was no usable answer. The message is for the user; '' if there is nothing to say. `cause` is why the server has led to
 * sign-in.
 */
export class RequestFailure extends Error {
  override name = 'RequestFailure'
}

export const NO_ANSWER = '网络超时，请检查网络！'
export const WRONG_ANSWER = '网络错误！'

export async function askServer(address: string, sending: Sending): Promise<Answer> {
  const [session, user] = [read('jk_user_token'), read('jk_user_id')]
  const { text, ...reply } = await send(address, sending)
  const answer: Answer = { ...reply, body: jsonOrText(text) }
  // If the user has signed out or in meanwhile, the old session's end must not be reported.
  if (isSignedOut(answer) && read('jk_user_token') !== session) answer.aborted = true
  // Answers that come after a sign-out are nobody's.
  if ((sending.fields?.user_token || sending.fields?.e_user_token) && read('jk_user_id') !== user) answer.aborted = true
  if (answer.aborted) throw new RequestFailure()
  return answer
}

/** JSON, or else the text. */
export function jsonOrText(text: string): unknown {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return text || {}
  }
}

/** `NaN` without a code: an empty one doesn't mean success. */
export const codeOf = (body: unknown) => parseInt(textOf((body as { error_code?: unknown } | null)?.error_code))
export const reasonOf = (body: unknown) => textOf((body as { error_msg?: unknown } | null)?.error_msg)

/** The session is missing or has expired. */
export const isSignedOut = ({ status, body }: Answer) =>
  (status === 200 && [201, 30001].includes(codeOf(body))) || (status === 401 && codeOf(body) === 30001)

/** As `multipart/form-data`, which files and some endpoints need. */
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
