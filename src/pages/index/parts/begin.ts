import { getNetwork } from '@/api/usableNetwork'
import { START_PAGE } from '@/api/opening/signIn'
import { findAdvert } from '@/areas/shell/advert'
import { renewSession } from '@/areas/shell/session'
import { agent, deviceId } from '@/platform/app'
import { startAt } from '@/platform/pages'
import { hideSplash, isAdvertSkipped } from '@/platform/system/splash'
import { read, write } from '@/platform/storage'

export const TAB_SHELL = '/pages/index/IndexMenu'

/** Opens the first page. `START_PAGE` has the advert, which signed-in residents skip by the splash screen's button. */
export async function begin() {
  const entersTabs = isAdvertSkipped() && !!read('jk_user_token')
  if (!entersTabs || !(await getNetwork())) return startAt(START_PAGE)
  await startAt(TAB_SHELL)
  hideSplash()
  // Delayed so that the tabs load first. The advert is for the next start.
  setTimeout(() => Promise.all([renewSession(), storeDevice(), findAdvert()]), 1000)
}

export function storeDevice() {
  write('jk_agent', agent)
  deviceId()
    .then(id => write('jk_uuid', id))
    .catch(() => {})
}
