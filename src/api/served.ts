import { sendOnlyIf } from '@/platform/sending'
import { read, write } from '@/platform/storage'
import { restart } from '@/platform/system/exit'
import { skipSplash } from '@/platform/system/splash'

/**
 * The resident for whom this window runs. When somebody else signs in, the window restarts, so that no open page or pending request
 * acts for the wrong person.
 */

/**
 * Id of the resident whose data the store holds, also after the session has expired. After a kill it has to match the rest of the
 * store, which may have lost its latest changes. So it isn't written with `writeDurably`, which would save it from the kill.
 */
export const OWNER = 'jk_last_user'

/** The resident's id; '' until somebody has signed in. */
let servedId = ''
/** Whether the open pages were made without a session. */
let isGuest = true

/** Somebody else has signed in, here or in another window. */
const isTakenOver = () => !!servedId && !!read(OWNER) && read(OWNER) !== servedId

/** Whether the store mixes two residents: after a kill it may have the latest session, but the data of the resident before. */
export const hasOthersData = () => !!read(OWNER) && !!read('jk_user_id') && read(OWNER) !== read('jk_user_id')

/** Restarts without the advert of the splash. */
function startAnew() {
  skipSplash()
  return restart()
}

/**
 * Remembers the resident whose data the store holds. Restarts the window when somebody else signs in, or the resident signs out in
 * another window. Called before the first page opens.
 */
export function serveOwner() {
  // Earlier versions didn't store the owner.
  if (!read(OWNER) && read('jk_user_id')) write(OWNER, read('jk_user_id'))
  servedId = read(OWNER)
  isGuest = !read('jk_user_token')
  sendOnlyIf(() => !isTakenOver())
  addEventListener('storage', ({ key, newValue }) => key === OWNER && (newValue ?? '') !== servedId && startAnew())
}

/**
 * Call this when the user goes on as a guest: after a sign-out, or from the sign-in page without signing in. The caller closes all
 * open pages.
 */
export const continueAsGuest = () => void (isGuest = true)

/**
 * Call this when a resident has signed in. If the window has served somebody else before, it restarts. Otherwise the resident goes on
 * by `next`, which learns whether the open pages were made for a guest.
 */
export function continueSignedIn(next: (wasGuest: boolean) => unknown) {
  if (isTakenOver()) return startAnew()
  const wasGuest = isGuest
  servedId = read(OWNER)
  isGuest = false
  return next(wasGuest)
}
