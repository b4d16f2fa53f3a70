import { send, type Sending } from '@/platform/network'
import { read, remove } from '@/platform/storage'
import { find, open } from '@/platform/views'
import { stack, startAt, open as openPage } from '@/platform/pages'
import { findView, topPage } from '@/platform/stack'
import { HOST, openWindow } from './opening'

/** What both request clients share: the session's fields, sending, and the road to the pages that renew a session. */

export interface Answer {
  status: number
  /** Parsed where it is JSON, else the text. */
  body: unknown
  /** Its page or its session has ended: nobody is told anything. */
  aborted?: boolean
}

export async function ask(address: string, sending: Sending): Promise<Answer> {
  const session = read('jk_user_token')
  const { text, ...reply } = await send(address, sending)
  const answer: Answer = { ...reply, body: parsed(text) }
  // Who has signed out meanwhile, or signed in anew, is not to hear of the old session's end.
  if (isSignedOut(answer) && read('jk_user_token') !== session) answer.aborted = true
  return answer
}

/** Callers are given nothing once the user has been told, so an answer that holds nothing is an empty record. */
function parsed(text: string): unknown {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return text || {}
  }
}

export const codeOf = (body: unknown) => Number((body as { error_code?: unknown } | null)?.error_code ?? NaN)

/** The session is missing or has expired. */
export const isSignedOut = ({ status, body }: Answer) =>
  (status === 200 && [201, 30001].includes(codeOf(body))) || (status === 401 && codeOf(body) === 30001)

export const stored = (key: string) => read(key) || undefined

export const sessionFields = () => ({
  user_token: stored('jk_user_token'),
  uid: stored('jk_user_id'),
  user_id: stored('jk_user_id'),
})

export const SIGN_IN = '/hybrid/html/pages/login/login'

let opening: Promise<unknown> | undefined

const ENTRY = '/pages/index/index'

/** Sign-in shows, or is opening. */
export const asksToSignIn = () => !!opening || !!findView(SIGN_IN, topPage()?.views)

/** Sign-in opens once, as a window once over each page that needs it. The entry page gives way to it. */
export function openSignIn(how: 'alone' | 'over' | 'window') {
  const stands = find(SIGN_IN) || stack.value.includes('/pages/login/Login')
  if (asksToSignIn() || (stands && how !== 'window')) return
  const ways = {
    alone: () => startAt(HOST, { link: SIGN_IN }),
    over: () => (stack.value.at(-1) === ENTRY ? startAt : openPage)(HOST, { link: SIGN_IN }),
    window: () => open(SIGN_IN, { name: 'login.html', waiting: '正在加载...' }),
  }
  opening = ways[how]()
    .catch(() => {})
    .finally(() => (opening = undefined))
}

export const dropToken = () => remove('jk_user_token')

const GESTURE = '/hybrid/html/pages/wallet/set_gesture_password'

/** Unlocks the wallet over the page that asked; closing it returns there. */
export const openGesture = (extras: object = {}) =>
  openWindow(GESTURE, { name: 'set_gesture_password.html', extras: { source: 2, ...extras } })
