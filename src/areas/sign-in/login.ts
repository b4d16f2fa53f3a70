import { openWindow } from '@/api/opening/openers'
import { hybrid } from '@/api/requests'
import { OWNER, continueAsGuest, continueSignedIn } from '@/api/served'
import { dropToken } from '@/api/server'
import { leaveSignIn, SIGN_IN } from '@/api/opening/signIn'
import { handleImgUrl } from '@/components/pictures'
import { listServices, signOut } from '@/platform/companies/accounts'
import { version } from '@/platform/app'
import { startAt } from '@/platform/pages'
import { read, remove, secure, write } from '@/platform/storage'
import type { View } from '@/platform/views'
import { textOf } from '@/shared/texts'
import { sendClientId } from './device'
import { forgetUser } from './forgetUser'
import type { SignedIn } from './records'

let sessionStored: Promise<unknown> | undefined

/** Stores the session so that it survives a kill of the app. Call this first, because it removes the data of an earlier user. */
export function storeSession({ uid, user_token, nickname }: SignedIn) {
  const user = String(uid)
  const owner = read(OWNER) || read('zhyl_attendant')
  if (owner && owner !== user) forgetUser({ except: ['forward_page', 'forward_page_type'] })
  write(OWNER, user)
  sessionStored = Promise.allSettled([secure('jk_user_id', user), secure('jk_user_token', user_token)])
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

/** Runs in the background while the app opens. */
export function registerDevice(uid: SignedIn['uid']) {
  write('old_wgtVer', version)
  sendClientId(String(uid))
}

export async function getNoticeEnableStatus() {
  const request = hybrid.get<{ status: number }>('my/DealNotify/getNotifyEnable', { type: 1 })
  const notices = await request.catch(() => undefined)
  if (notices) write('jk_notice_deal', String(notices.status))
}

/** Leaves sign-in once the session is safely stored. */
export async function enterApp() {
  await sessionStored
  return continueSignedIn(leaveSignIn)
}

/** Goes on as a guest. Drops an earlier session, and the page that waits for a sign-in, because that would open sign-in again. */
export function enterSignedOut() {
  dropToken()
  continueAsGuest()
  remove('forward_page', 'forward_page_type')
  return startAt('/pages/index/IndexMenu')
}

/** Enters after a phone number was bound to a WeChat or Apple account. */
export function enterBound(user: SignedIn) {
  storeSession(user)
  storeInvitation(user)
  storeCoupons(user)
  registerDevice(user.uid)
  return enterApp()
}

/** Signs out of WeChat and Apple, too. */
export async function logoutAll() {
  for (const service of await listServices()) signOut(service).catch(() => {})
}

/** Opens the sign-in page, and closes the pages that led back to it. */
export async function backToSignIn(...viewsToClose: (View | undefined)[]) {
  await openWindow(SIGN_IN, { name: 'login.html' })
  viewsToClose.forEach(view => view?.close())
}
