import { toast } from '@/platform/dialogs'
import { isNumber, textOf } from '@/shared/texts'
import { pause } from '@/shared/times'
import type { ApiResponse } from './records'
import { NO_ANSWER, RequestFailure, WalletLocked, WRONG_ANSWER } from './server'

/** Decides whether a server's answer means success, and shows the reason of a failure. */

type Say = (text: string) => unknown

/** The server has refused; the message is its reason. */
export class Refusal extends Error {
  override name = 'Refusal'

  constructor(
    text: string,
    /** Shows the message, in place of a toast. */
    readonly say?: Say,
    /** The server's answer; `undefined` if the app itself has refused. */
    readonly answer?: ApiResponse,
    /** The answer lacks the success field, so the request may have succeeded. */
    readonly isUnclear = false,
  ) {
    super(text)
  }
}

export type Field = 'success' | 'error_code' | 'code'

export interface Judging {
  /**
   * The success field of the endpoint, or that field with its value for success (`{ code: 1 }`), or a test of the answer. Without a
   * value, `error_code` and `code` mean success at 0.
   */
  by?: Field | Partial<Record<Field, number>> | ((answer: ApiResponse) => boolean)
  /** Message for a refusal without a reason. */
  otherwise?: string
  /** Message that replaces the server's reason. */
  instead?: string | ((answer: ApiResponse) => string)
  say?: Say
}

/**
 * The error message if there was no usable answer, so that the request may have succeeded. '' if the server has refused, if the
 * session has ended, or if the gesture lock has opened instead.
 */
export function unansweredText(fault: unknown) {
  if (fault instanceof RequestFailure) return fault.cause === undefined ? fault.message : ''
  return fault instanceof Refusal && fault.isUnclear ? WRONG_ANSWER : ''
}

/** The server has clearly refused. */
export const isRefused = (fault: unknown) => fault instanceof Refusal && !fault.isUnclear

/** Whether a failed reading is repeated by itself: it got no answer, or sign-in couldn't open over the page in front. */
export const isRetried = (fault: unknown) => !!unansweredText(fault) || (fault instanceof RequestFailure && !!fault.message)

/** Whether a server's field means yes. Servers also send `true` and 1 as texts. */
export const isYes = (value: unknown) => !!value && !['false', '0', 'null'].includes(String(value))

function succeeded(answer: ApiResponse, by: Judging['by'] = 'success') {
  if (typeof by === 'function') return by(answer)
  if (by === 'success') return isYes(answer.success)
  const wanted = typeof by === 'string' ? { [by]: 0 } : by
  return Object.entries(wanted).every(
    ([field, code]) => isNumber(answer[field as Field]) && Number(answer[field as Field]) === code,
  )
}

/**
 * Returns the answer if it means success. Otherwise it throws a `Refusal`, whose message `useLoaded`, `useTask` and `PagedList`
 * show.
 */
export function accepted<A extends ApiResponse>(answer: A, judging: Judging = {}): A {
  if (succeeded(answer, judging.by)) return answer
  throw refusalOf(answer, judging)
}

const UNUSABLE = '接口请求异常'

/** The error for an answer that means failure, or, without an `answer`, for missing data. */
export function refusalOf(answer: ApiResponse | undefined, { by, otherwise = UNUSABLE, instead, say }: Judging) {
  const isUnclear = !!answer && !isClear(answer, by)
  // A text is no answer of the server, but perhaps the sign-in page of a Wi-Fi network. `otherwise` and `instead` would be wrong.
  if (typeof (answer as unknown) === 'string') return new Refusal(UNUSABLE, say, answer, isUnclear)
  const ownText = typeof instead === 'function' ? instead(answer ?? {}) : instead
  const reasons = [ownText, answer?.error_msg, answer?.msg, answer?.message].map(textOf)
  return new Refusal(reasons.find(Boolean) ?? otherwise, say, answer, isUnclear)
}

/** Whether the answer has a usable success field. */
function isClear(answer: ApiResponse, by: Judging['by'] = 'success') {
  if (typeof by === 'function') return true
  const fields = typeof by === 'string' ? [by] : (Object.keys(by) as Field[])
  return fields.every(field => (field === 'success' ? answer.success != undefined : isNumber(answer[field])))
}

/**
 * For the `catch` of a request. Accepts a refusal if the server already holds what was sent: an earlier try may have succeeded
 * without an answer. `isHeld` has to compare every field that the user can change. If the server doesn't show them, or would refuse
 * a first try in the same way, use `unlessDoneBefore`.
 */
export const unlessDone = (isHeld: () => Promise<boolean>) => async (fault: unknown) => {
  const isDone =
    fault instanceof Refusal &&
    (await isHeld().catch(reason => {
      // The app's own refusal tells what an earlier try has done.
      if (reason instanceof Refusal && !reason.answer) throw reason
    }))
  if (!isDone) throw fault
}

/**
 * Accepts a refused retry if an unanswered first try of this page has succeeded, according to `isDone`. `sent` returns the fields
 * that `isDone` can't check; they must be the same in both tries. Not for changes that somebody else may have made meanwhile.
 */
export function unlessDoneBefore(isDone: () => Promise<boolean>, sent: () => unknown = () => null) {
  let unanswered: string | undefined
  return async (fault: unknown) => {
    const now = JSON.stringify(sent())
    if (unansweredText(fault)) unanswered = now
    if (unansweredText(fault) || unanswered !== now) throw fault
    await unlessDone(isDone)(fault)
  }
}

/** The rows of a list without empty ones. Anything but a list counts as an empty one. */
export const listOf = <T>(list?: (T | undefined)[] | null) => (Array.isArray(list) ? list.filter(Boolean) : []) as T[]

/**
 * For questions that only guard or adorn what the resident does, so that a service that is down doesn't stop the others: gives
 * `undefined` if the answer fails or takes longer than `patience` in ms. Still rejects without a network, and if sign-in, the gesture
 * lock or the linking of an account has to come first.
 */
export async function ifAvailable<T>(question: Promise<T>, patience = 2000): Promise<T | undefined> {
  try {
    return await Promise.race([question, pause(patience).then(() => undefined)])
  } catch (fault) {
    if (fault instanceof RequestFailure && ['', NO_ANSWER].includes(unansweredText(fault))) throw fault
  }
}

/**
 * Like `ifAvailable`, but waits ten seconds: before a second try, or where the answer changes much. A request may take longer, so a
 * silent service doesn't pass for no network.
 */
export const ifAnswered = <T>(question: Promise<T>) => ifAvailable(question, 10_000)

/** Like `listOf`, but `undefined` for anything but a list. */
export const maybeList = <T>(list?: (T | undefined)[] | null) => (Array.isArray(list) ? listOf(list) : undefined)

/** Shows the message of an error, if it has one. If the wallet is locked, opens the gesture lock instead. */
export function showFault(fault: unknown, say: Say = toast) {
  if (fault instanceof Refusal) return void (fault.say ?? say)(fault.message)
  if (fault instanceof WalletLocked) return void fault.unlock()
  if (!(fault instanceof RequestFailure)) console.error(fault)
  const text = fault instanceof RequestFailure ? fault.message : UNUSABLE
  if (text) say(text)
}

/** For the `catch` of minor requests: they still count as failed, and are retried, but show no message. */
export function failQuietly(fault: unknown): never {
  throw new Refusal('', () => {}, undefined, isRetried(fault))
}

/** For the `catch` of requests that no tap has started: shows refusals, but not missing answers. */
export const showRefusal = (fault: unknown) => void (fault instanceof Refusal && showFault(fault))

/** Converts fields of a record to numbers, because servers may send them as texts. */
export function withNumbers<R extends object>(sent: R, ...fields: (keyof R)[]): R {
  const numbers = fields.filter(field => isNumber(sent[field])).map(field => [field, Number(sent[field])])
  return { ...sent, ...Object.fromEntries(numbers) }
}
