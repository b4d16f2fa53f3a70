import { announce } from '@/platform/events'
import { open as openPage, replace, stack, startAt } from '@/platform/pages'
import { findView, frontSignal } from '@/platform/navigation/findView'
import { interruptionOver, topPage } from '@/platform/navigation/stack'
import { find, open } from '@/platform/views'
import { storeChargeUser } from './chargeUser'
import { HOST, notOpened, openWindow } from './opening'
import { reasonOf, RequestFailure, WRONG_ANSWER } from './server'

/** Opens the pages that renew a session or the wallet's token. The request clients do this by themselves. */

export const SIGN_IN = '/hybrid/html/pages/login/login'

let opening: Promise<unknown> | undefined

/** The page that the app starts with. */
export const ENTRY = '/pages/index/index'

/** Whether sign-in is open or opening. */
export const asksToSignIn = () => !!opening || !!findView(SIGN_IN, topPage()?.views)

/** Sign-in, or its like for charging, was closed over a page that still stands, and nothing has been touched since. */
let declined = false

function decline(below?: AbortSignal) {
  declined = !below?.aborted
  const forget = () => (declined = false)
  addEventListener('pointerdown', forget, { once: true, capture: true })
  // Touches within the web page that may come next aren't seen here.
  below?.addEventListener('abort', forget)
}

/** Sign-in opens once, as a window once over each page that needs it. The entry page gives way to it. */
export function openSignIn(how: 'alone' | 'over' | 'window') {
  const stands = find(SIGN_IN) || stack.value.includes('/pages/login/Login')
  if (asksToSignIn() || (stands && how !== 'window')) return
  announce('signInOpens')
  const ways = {
    // Sign-in would end a running call.
    alone: () => interruptionOver().then(() => startAt(HOST, { link: SIGN_IN })),
    over: () => (stack.value.at(-1) === ENTRY ? startAt : openPage)(HOST, { link: SIGN_IN }),
    async window() {
      const below = frontSignal()
      const { signal } = await open(SIGN_IN, { name: 'login.html', waiting: '正在加载...' })
      signal.addEventListener('abort', () => decline(below))
    },
  }
  opening = ways[how]()
    .catch(() => {})
    .finally(() => (opening = undefined))
}

/** Settles when sign-in, if a request has led to it, has opened. Wait for this before opening another page. */
export const signInRests = () => opening ?? Promise.resolve()

const isSigningIn = () => asksToSignIn() || !!stack.value.at(-1)?.startsWith('/pages/login/')

/**
 * The server wants a session. Who is signing in right now is told why that failed, and so is who has just closed sign-in, when the
 * page below loads anew; all others are led to it.
 */
export function sessionEnded(how: Parameters<typeof openSignIn>[0], body: unknown, ofSession: boolean) {
  if ((!ofSession && isSigningIn()) || (how === 'window' && declined)) return new RequestFailure(reasonOf(body) || WRONG_ANSWER)
  openSignIn(how)
  return new RequestFailure('', { cause: reasonOf(body) })
}

export const CHARGE_AUTH = '/pages/electric/auth'

/**
 * The charging operator has refused that identity: the page that links the account anew lies over the page of the charging section
 * that shows, which may hold a half-filled form, and takes the place of the section's tabs. `false`: neither, and whoever has asked
 * is told the operator's reason.
 */
export function openChargeAuth(refused: unknown) {
  const route = stack.value.at(-1)
  if (!route?.startsWith('/pages/electric/') || route === CHARGE_AUTH || declined) return false
  const linkedSince = storeChargeUser()?.e_user_token !== refused
  if (!linkedSince) (route === '/pages/electric/tabbar' ? replace(CHARGE_AUTH) : linkOver()).catch(notOpened)
  return true
}

/** Who goes back from it unlinked isn't led there again by what the page below loads anew. */
async function linkOver() {
  const below = topPage()?.ending.signal
  await openPage(CHARGE_AUTH)
  const page = topPage()
  if (page?.route === CHARGE_AUTH) page.ending.signal.addEventListener('abort', () => decline(below))
}

declare module '@/platform/events' {
  interface AppEvents {
    /** Who signs in now begins anew, and what was open is gone: forms keep what was typed. */
    signInOpens: undefined
    /** The gesture lock has been opened: what had to wait for it loads anew. */
    walletUnlocked: undefined
    /** The operator knows the resident again: what failed meanwhile loads anew. */
    chargeLinked: undefined
  }
}

const GESTURE = '/hybrid/html/pages/wallet/set_gesture_password'

/** Unlocks the wallet over the page that asked; closing it returns there. */
export const openGesture = (extras: object = {}) =>
  openWindow(GESTURE, { name: 'set_gesture_password.html', extras: { source: 2, ...extras } })
