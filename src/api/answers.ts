import { toast } from '@/platform/dialogs'
import { isNumber, textOf } from '@/shared/texts'
import type { ApiResponse } from './records'
import { RequestFailure, WRONG_ANSWER } from './server'

/** How an answer is judged, and how the user hears why something didn't work. */

type Say = (text: string) => unknown

/** The server has refused; the message is its reason. */
export class Refusal extends Error {
  override name = 'Refusal'

  constructor(
    text: string,
    /** How the page tells it. */
    readonly say?: Say,
    /** What the server has answered, if it was the server. */
    readonly answer?: ApiResponse,
    /** The answer lacks the field by which the endpoint tells success: nobody knows what the server has done. */
    readonly isUnclear = false,
  ) {
    super(text)
  }
}

export type Field = 'success' | 'error_code' | 'code'

export interface Judging {
  /** The field by which the endpoint tells success, the value of it that does (`{ code: 1 }`), or what else tells it. */
  by?: Field | Partial<Record<Field, number>> | ((answer: ApiResponse) => boolean)
  /** Where the server gives no reason. */
  otherwise?: string
  /** In place of the server's reason, which its code may decide. */
  instead?: string | ((answer: ApiResponse) => string)
  say?: Say
}

/**
 * Why nobody knows whether the server has done what it was asked, where money may have moved; '' if it has refused, or if the user
 * has been led elsewhere.
 */
export function doubtOf(fault: unknown) {
  if (fault instanceof RequestFailure) return fault.message
  return fault instanceof Refusal && fault.isUnclear ? WRONG_ANSWER : ''
}

/** Servers also send `true` and 1 as texts. */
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
 * The answer, if the server has done what was asked. Otherwise it throws, and `useLoaded`, `useTask` and `PagedList` tell the
 * reason to who is still there.
 */
export function accepted<A extends ApiResponse>(answer: A, judging: Judging = {}): A {
  if (succeeded(answer, judging.by)) return answer
  throw refusalOf(answer, judging)
}

const UNUSABLE = '接口请求异常'

/** Without an answer: the server reported success but sent no data. */
export function refusalOf(answer: ApiResponse | undefined, { by, otherwise = UNUSABLE, instead, say }: Judging) {
  const isUnclear = !!answer && !isClear(answer, by)
  // The sign-in page of some Wi-Fi, say: whatever the page tells of a refusal would be a wrong fact.
  if (typeof (answer as unknown) === 'string') return new Refusal(UNUSABLE, say, answer, isUnclear)
  const own = typeof instead === 'function' ? instead(answer ?? {}) : instead
  const reasons = [own, answer?.error_msg, answer?.msg, answer?.message].map(textOf)
  return new Refusal(reasons.find(Boolean) ?? otherwise, say, answer, isUnclear)
}

/** Whether the answer tells anything in the field that counts. */
function isClear(answer: ApiResponse, by: Judging['by'] = 'success') {
  if (typeof by === 'function') return true
  const fields = typeof by === 'string' ? [by] : (Object.keys(by) as Field[])
  return fields.every(field => (field === 'success' ? answer.success != undefined : isNumber(answer[field])))
}

/**
 * A second try may be refused because only the answer to the first was lost. It counts as done if the server holds what was sent
 * now: `isHeld` has to compare every field that the user could have changed. Where the server doesn't show them, or would refuse
 * the first try of somebody else's just the same, `unlessLost`.
 */
export const unlessHeld = (isHeld: () => Promise<boolean>) => async (fault: unknown) => {
  if (!(fault instanceof Refusal && (await isHeld()))) throw fault
}

/**
 * The same for what may also be refused because it was so before: only after a try of this page that went unanswered. What the
 * server can't show of it, `sent` gives: that must be as it was then. Only for what nobody else can have done meanwhile.
 */
export function unlessLost(isDone: () => Promise<boolean>, sent: () => unknown = () => null) {
  let unanswered: string | undefined
  return async (fault: unknown) => {
    const now = JSON.stringify(sent())
    if (doubtOf(fault)) unanswered = now
    if (doubtOf(fault) || unanswered !== now) throw fault
    await unlessHeld(isDone)(fault)
  }
}

/** What a server sends as a list, without rows that are nothing; anything else counts as an empty one. */
export const listOf = <T>(list?: (T | undefined)[] | null) => (Array.isArray(list) ? list.filter(Boolean) : []) as T[]

/** The same, but nothing for what is no list. */
export const rowsOf = <T>(list?: (T | undefined)[] | null) => (Array.isArray(list) ? listOf(list) : undefined)

/** Tells the user why something failed, if there is something to tell. */
export function report(fault: unknown, say: Say = toast) {
  if (fault instanceof Refusal) return void (fault.say ?? say)(fault.message)
  if (!(fault instanceof RequestFailure)) console.error(fault)
  const text = fault instanceof RequestFailure ? fault.message : UNUSABLE
  if (text) say(text)
}

/** For the `catch` of what stands beside the matter of a page: its fault counts as one, and nobody is told. */
export function quietly(fault: unknown): never {
  throw new Refusal('', () => {}, undefined, !!doubtOf(fault))
}

/** Where no tap has asked, only what the server itself says is told: a lost answer can wait for the next time. */
export const reportRefusal = (fault: unknown) => void (fault instanceof Refusal && report(fault))

/** A record of a server, which may have sent these numbers as texts. */
export function withNumbers<R extends object>(sent: R, ...fields: (keyof R)[]): R {
  const numbers = fields.filter(field => isNumber(sent[field])).map(field => [field, Number(sent[field])])
  return { ...sent, ...Object.fromEntries(numbers) }
}
