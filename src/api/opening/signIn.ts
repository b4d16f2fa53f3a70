import { nextTick, watch } from 'vue'
import { announce } from '@/platform/events'
import {
  frontSignal,
  remount,
  open as openPage,
  pages,
  removePage,
  replace,
  stack,
  startAt,
  topPage,
  urgentPageClosed,
  type Page,
} from '@/platform/pages'
import { settings } from '@/platform/settings'
import type { View } from '@/platform/views'
import { selectChargeUser } from '../chargeUser'
import { HYBRID_ROUTE, showOpenFault, openWindow } from './openers'
import { reasonOf, RequestFailure, WRONG_ANSWER } from '../server'

/**
 * Opens sign-in, the gesture lock and the linking of a charging account. The request clients call these when a session has expired.
 */

export const SIGN_IN = '/hybrid/html/pages/login/login'

/** The page that the app starts with. `settings.home` is the one with the tabs. */
export const START_PAGE = '/pages/index/index'

let opening: Promise<unknown> | undefined

const isSignIn = ({ route, params }: Page) =>
  route.startsWith('/pages/login/') || (route === HYBRID_ROUTE && (params as { link?: unknown }).link === SIGN_IN)

/** Whether the view shows a step of sign-in, which a web page or a link has opened. Partners' requests (`authorize`) come after it. */
const isSignInView = ({ address }: View) => /\/login\/(login|registe|bind_mobile|forget_pwd|edit_newpwd)$/.test(address)

/** Whether sign-in is opening or is the top page. */
const isSigningIn = () => !!opening || !!pages.slice(-1).some(isSignIn)

/** The page over which the user has closed sign-in, the gesture lock or the linking of an account, without touching anything since. */
let declinedOver: AbortSignal | undefined
const hasDeclined = () => !!declinedOver && declinedOver === frontSignal()

function decline() {
  declinedOver = frontSignal()
  addEventListener('pointerdown', () => (declinedOver = undefined), { once: true, capture: true })
}

/** Calls `decline` in the moment when the page closes, because the page below may reload at once. */
function declineOnClose(page?: Page) {
  const isOpen = () => pages.includes(page!)
  if (isOpen()) watch(isOpen, decline, { flush: 'sync', once: true })
}

/**
 * Opens sign-in over the current page, which keeps its state. Only the start page is replaced. If the user closes sign-in, requests
 * that the page below repeats don't open sign-in again.
 */
export function openSignIn() {
  if (isSigningIn() || hasDeclined()) return
  announce('signInOpens')
  opening = showSignIn()
    .catch(() => {})
    .finally(() => (opening = undefined))
}

async function showSignIn() {
  await urgentPageClosed()
  const earlier = pages.filter(isSignIn)
  // A message has opened its page over sign-in, which comes back to the front with what was typed there.
  if (earlier.some(({ route }) => route === HYBRID_ROUTE))
    pages.splice(0, pages.length, ...pages.filter(page => !isSignIn(page)), ...earlier)
  else await (stack.value.at(-1) === START_PAGE ? startAt : openPage)(HYBRID_ROUTE, { link: SIGN_IN })
  declineOnClose(pages.findLast(isSignIn))
}

/** Settles when no sign-in page is opening any more. Await this before opening another page. */
export const signInOpened = () => opening ?? Promise.resolve()

const staysOpen = (page: Page) => !isSignIn(page) && ![START_PAGE, settings.home].includes(page.route)

/** Whether the page, or a view over it, holds a text in a field, or a recording or video that the user has just made. */
function holdsInput({ element }: Page) {
  const inputs = 'input[type=text], textarea, [src^="blob:"]'
  const found = element.value?.parentElement?.querySelectorAll<HTMLInputElement>(inputs) ?? []
  return [...found].some(({ value, src }) => value || src)
}

/**
 * Closes sign-in after it has succeeded. After an expired session the pages below keep their state. For a former guest they are
 * created again, because they show personal data now, unless something was entered there.
 */
export async function leaveSignIn(wasGuest: boolean) {
  if (wasGuest || isSignIn(pages[0])) await startAt(settings.home, {}, staysOpen)
  else pages.filter(isSignIn).forEach(removePage)
  const views = pages.flatMap(page => page.views)
  views.filter(isSignInView).forEach(view => view.close())
  await nextTick()
  if (wasGuest)
    pages
      .slice(1)
      .filter(page => !holdsInput(page))
      .forEach(remount)
  await nextTick()
  declinedOver = undefined
  announce('signedIn')
}

/**
 * Opens sign-in because the server wants a session, and returns the error for the request. Sign-in doesn't open, and the error has a
 * message, if the resident has just closed sign-in, or has left the page that sent the request for another one. The same goes for
 * requests without the session's fields while the resident is signing in.
 */
export function leadToSignIn(body: unknown, sendsSession: boolean, sendingPage?: Page) {
  const isElsewhere = sendingPage !== topPage() && (pages.includes(sendingPage!) || sendingPage?.wasLeft)
  const cause = reasonOf(body)
  if (hasDeclined() || (isElsewhere && !isSigningIn()) || (!sendsSession && isSigningIn()))
    return new RequestFailure(cause || WRONG_ANSWER, { cause })
  openSignIn()
  return new RequestFailure('', { cause })
}

export const CHARGE_AUTH = '/pages/electric/auth'

/**
 * Opens the page that links the charging account again, because the operator has refused it. It lies over the current page of the
 * charging section, which may hold a half-filled form, but replaces the section's tabs. Returns `false` if it can't open now.
 */
export function openChargeAuth(refusedToken: unknown) {
  const route = stack.value.at(-1)
  if (!route?.startsWith('/pages/electric/') || route === CHARGE_AUTH || hasDeclined()) return false
  const linkedSince = selectChargeUser()?.e_user_token !== refusedToken
  if (!linkedSince) (route === '/pages/electric/tabbar' ? replace(CHARGE_AUTH) : openAuthOnTop()).catch(showOpenFault)
  return true
}

/** If the user goes back without linking, requests that the page below repeats don't open the linking page again. */
async function openAuthOnTop() {
  await openPage(CHARGE_AUTH)
  const page = topPage()
  if (page?.route === CHARGE_AUTH) declineOnClose(page)
}

declare module '@/platform/events' {
  interface AppEvents {
    /** There is no session, or no longer. */
    signInOpens: undefined
    /** Sign-in has succeeded. Failed requests are retried. */
    signedIn: undefined
    /** The gesture lock has been opened. Failed requests are retried. */
    walletUnlocked: undefined
    /** The charging account has been linked. Failed requests are retried. */
    chargeLinked: undefined
  }
}

const GESTURE = '/hybrid/html/pages/wallet/set_gesture_password'

/**
 * Opens the gesture lock of the wallet over the current page. If the user closes it, requests that the page below repeats don't open it
 * again. `source` 2 unlocks the wallet.
 */
export async function openGesture(extras: object = {}) {
  if (hasDeclined()) return
  const lock = await openWindow(GESTURE, { name: 'set_gesture_password.html', extras: { source: 2, ...extras } })
  lock?.signal.addEventListener('abort', decline)
}
