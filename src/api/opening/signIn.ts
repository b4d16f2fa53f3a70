import { nextTick } from 'vue'
import { announce } from '@/platform/events'
import {
  frontSignal,
  makeAnew,
  open as openPage,
  pages,
  removePage,
  replace,
  stack,
  startAt,
  topPage,
  type Page,
} from '@/platform/pages'
import { settings } from '@/platform/settings'
import { storeChargeUser } from '../chargeUser'
import { HOST, notOpened, openWindow } from './openers'
import { reasonOf, RequestFailure, WRONG_ANSWER } from '../server'

/** Opens the pages that renew a session or the wallet's token. The request clients do this by themselves. */

export const SIGN_IN = '/hybrid/html/pages/login/login'

/** The page that the app starts with. */
export const ENTRY = '/pages/index/index'

let opening: Promise<unknown> | undefined

const isSignIn = ({ route, params }: Page) =>
  route.startsWith('/pages/login/') || (route === HOST && (params as { link?: unknown }).link === SIGN_IN)

/** Whether sign-in is opening, or lies over everything else. */
const isSigningIn = () => !!opening || !!pages.slice(-1).some(isSignIn)

/** Sign-in, or its like for charging, was closed over a page that still stands, and nothing has been touched since. */
let declined = false

function decline(below?: AbortSignal) {
  declined = !below?.aborted
  const forget = () => (declined = false)
  addEventListener('pointerdown', forget, { once: true, capture: true })
  // Touches within the web page that may come next aren't seen here.
  below?.addEventListener('abort', forget)
}

/**
 * Sign-in lies over the page that needs it, which stays as it is. Only the entry page gives way to it. Who closes it isn't led back
 * by what the page below loads anew.
 */
export function openSignIn() {
  if (isSigningIn() || declined) return
  announce('signInOpens')
  const below = frontSignal()
  const opened = stack.value.at(-1) === ENTRY ? startAt(HOST, { link: SIGN_IN }) : openPage(HOST, { link: SIGN_IN })
  opening = opened
    .then(() => pages.findLast(isSignIn)?.ending.signal.addEventListener('abort', () => decline(below)))
    .catch(() => {})
    .finally(() => (opening = undefined))
}

/** Settles when sign-in, if a request has led to it, has opened. Wait for this before opening another page. */
export const signInRests = () => opening ?? Promise.resolve()

const staysOpen = (page: Page) => !isSignIn(page) && ![ENTRY, settings.home].includes(page.route)

/**
 * Ends sign-in after it has succeeded. A resident whose session had expired finds the pages below as they were. For a guest they
 * are made anew, above new tabs.
 */
export async function leaveSignIn(wasGuest: boolean) {
  if (wasGuest || isSignIn(pages[0])) await startAt(settings.home, {}, staysOpen)
  else pages.filter(isSignIn).forEach(removePage)
  if (wasGuest) pages.slice(1).forEach(makeAnew)
  await nextTick()
  declined = false
  announce('signedIn')
}

/**
 * The server wants a session. Usually this leads to sign-in. The request only fails while the resident is signing in, if they have
 * just closed sign-in, or if another page covers the one that has asked by now.
 */
export function sessionEnded(body: unknown, ofSession: boolean, asker?: Page) {
  const isCovered = !isSigningIn() && asker !== topPage() && pages.includes(asker!)
  if (declined || isCovered || (!ofSession && isSigningIn())) return new RequestFailure(reasonOf(body) || WRONG_ANSWER)
  openSignIn()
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
    /** There is no session, or no longer. */
    signInOpens: undefined
    /** The resident is signed in again: what had to wait for it loads anew. */
    signedIn: undefined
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
