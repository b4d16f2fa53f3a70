import { sendOnlyIf } from '@/platform/sending'
import { read, write } from '@/platform/storage'
import { restart } from '@/platform/system/exit'
import { skipSplash } from '@/platform/system/splash'

/**
 * The resident whom this window serves. It never serves two: for another one it starts anew, so that nothing that was open or under
 * way acts for them.
 */

/**
 * Whose data the store holds, also once the session has ended by itself. This isn't secured: after a kill it falls back together with
 * the data that it speaks of.
 */
export const OWNER = 'jk_last_user'

/** '' for a guest. */
let served = ''

/** Somebody else has signed in, here or in another window. */
const isTaken = () => !!served && !!read(OWNER) && read(OWNER) !== served

/** After a kill the session may be of who has signed in last, and all else of the resident before. */
export const holdsOthers = () => !!read(OWNER) && !!read('jk_user_id') && read(OWNER) !== read('jk_user_id')

/** Without an advert. */
function startAnew() {
  skipSplash()
  return restart()
}

/** Before the first page. */
export function serveOwner() {
  // Earlier versions didn't say whose data they have left.
  if (!read(OWNER) && read('jk_user_id')) write(OWNER, read('jk_user_id'))
  served = read(OWNER)
  sendOnlyIf(() => !isTaken())
  addEventListener('storage', ({ key, newValue }) => key === OWNER && (newValue ?? '') !== served && startAnew())
}

/** After a sign-in. `next` isn't called where the window has to start anew. */
export function serveSignedIn(next: (wasGuest: boolean) => unknown) {
  if (isTaken()) return startAnew()
  const wasGuest = !served
  served = read(OWNER)
  return next(wasGuest)
}
