import { getNetwork } from '@/api/usableNetwork'
import { HYBRID_ROUTE } from '@/api/opening/openers'
import { SIGN_IN } from '@/api/opening/signIn'
import { continueAsGuest } from '@/api/served'
import { forgetUser } from '@/areas/sign-in/forgetUser'
import { logoutAll } from '@/areas/sign-in/login'
import { deviceId, system, version } from '@/platform/app'
import { startAt } from '@/platform/pages'
import { read, writeDurably, write } from '@/platform/storage'

/** Keys that care workers need to record visits while they are signed out or without a network. */
const careWorkerKeys = ['zhyl_attendant', 'zhyl_user_token', 'jk_mobile']

/** Signs out. Writes the keys that stay before it removes the others, so that nothing is lost if the app is killed in between. */
export async function logout() {
  const uuid = await deviceId().catch(() => '')
  const isCareWorker = !!read('zhyl_attendant')
  write('jk_uuid', uuid)
  write('old_wgtVer', version)
  if (isCareWorker) await writeDurably('zhyl_user_token', read('jk_user_token')).catch(() => {})
  await forgetUser({ except: isCareWorker ? careWorkerKeys : [] })

  // Updates `jk_network_state`: without a network the sign-in page offers the way to offline visits.
  if (isCareWorker) await getNetwork()
  // Signs out of WeChat and Apple, not of the app.
  logoutAll()
  continueAsGuest()
  return system === 'ios' ? startAt('/pages/index/IndexMenu') : startAt(HYBRID_ROUTE, { link: SIGN_IN })
}
