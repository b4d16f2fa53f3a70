import { openWindow } from '@/api/opening/openers'
import { hybrid } from '@/api/requests'
import { OWNER, continueAsGuest, continueSignedIn } from '@/api/served'
import { dropToken } from '@/api/server'
import { leaveSignIn, SIGN_IN } from '@/api/opening/signIn'
import { handleImgUrl } from '@/components/pictures'
import { listServices, signOut } from '@/platform/companies/accounts'
import { version } from '@/platform/app'
import { startAt } from '@/platform/pages'
import { read, remove, writeDurably, write } from '@/platform/storage'
import type { View } from '@/platform/views'
import { textOf } from '@/shared/texts'
import { sendClientId } from './device'
import { forgetUser } from './forgetUser'
import type { SignedIn } from './records'

/** Store keys of the page that opens after sign-in, and of its kind. */
const nextPageKeys = ['forward_page', 'forward_page_type']

/** Settles once the latest sign-in is safely stored. */
let sessionStored: Promise<unknown> | undefined

/** Stores the session so that it survives a kill of the app. Call this first, because it removes the data of an earlier user. */
export function storeSession({ uid, user_token, nickname }: SignedIn) {
  const user = String(uid)
  // After a care worker's sign-out only `zhyl_attendant` still tells whose data is stored.
  const owner = read(OWNER) || read('zhyl_attendant')
  if (owner && owner !== user) forgetUser({ except: nextPageKeys })
  write(OWNER, user)
  sessionStored = Promise.allSettled([writeDurably('jk_user_id', user), writeDurably('jk_user_token', user_token)])
  write('jk_nickname', textOf(nickname))
}

/** Without a portrait in the answer, removes the stored one, so that pages show the default. */
export function storePortrait({ headimgurl }: SignedIn) {
  if (headimgurl) write('jk_headimgurl', handleImgUrl(headimgurl))
  else remove('jk_headimgurl')
}

export function storeCoupons({ coupons }: SignedIn) {
  if (coupons) write('coupons', JSON.stringify(coupons))
}

export const storeInvitation = ({ invitation }: SignedIn) => write('jk_invitation', String(invitation ?? ''))

/** Registers this phone for the push messages of the resident `uid`. Runs in the background while the app opens. */
export function registerDevice(uid: SignedIn['uid']) {
  write('old_wgtVer', version)
  sendClientId(String(uid))
}

/** Loads and stores whether notices about deals are muted (1) or not (0). */
export async function getNoticeEnableStatus() {
  const request = hybrid.get<{ status: number }>('my/DealNotify/getNotifyEnable', { type: 1 })
  const notices = await request.catch(() => undefined)
  if (notices) write('jk_notice_deal', String(notices.status))
}

/** Leaves sign-in once the session is safely stored. If somebody else was signed in before, the window restarts instead. */
export async function enterApp() {
  await sessionStored
  return continueSignedIn(leaveSignIn)
}

/** Goes on as a guest. Drops an earlier session, and the page that waits for a sign-in, because that would open sign-in again. */
export function enterSignedOut() {
  dropToken()
  continueAsGuest()
  remove(...nextPageKeys)
  return startAt('/pages/index/IndexMenu')
}

/** Enters the app after a phone number was bound to a WeChat or Apple account. */
export function enterBound(user: SignedIn) {
  storeSession(user)
  storeInvitation(user)
  storeCoupons(user)
  registerDevice(user.uid)
  return enterApp()
}

/** Signs out of WeChat and Apple only. The app's own session is ended by `logout`. */
export async function logoutAll() {
  for (const service of await listServices()) signOut(service).catch(() => {})
}

/** Opens the sign-in page, and closes the pages that led back to it. */
export async function backToSignIn({ closing }: { closing: (View | undefined)[] }) {
  await openWindow(SIGN_IN, { name: 'login.html' })
  closing.forEach(view => view?.close())
}
