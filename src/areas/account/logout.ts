import { getNetwork } from '@/api/usableNetwork'
import { HOST } from '@/api/opening/openers'
import { SIGN_IN } from '@/api/opening/signIn'
import { forgetUser } from '@/areas/sign-in/forgetUser'
import { logoutAll } from '@/areas/sign-in/login'
import { deviceId, system, version } from '@/platform/app'
import { startAt } from '@/platform/pages'
import { read, secure, write } from '@/platform/storage'

/** Care workers go on without a session, and without a network. */
const careWorker = ['zhyl_attendant', 'zhyl_user_token', 'jk_mobile']

/** First writes what is to stay, then removes the rest: a kill in between loses nothing. */
export async function logout() {
  const uuid = await deviceId().catch(() => '')
  const isCareWorker = !!read('zhyl_attendant')
  write('jk_uuid', uuid)
  write('old_wgtVer', version)
  if (isCareWorker) await secure('zhyl_user_token', read('jk_user_token')).catch(() => {})
  await forgetUser(...(isCareWorker ? careWorker : []))

  // Where there is none, sign-in lets them go on.
  if (isCareWorker) await getNetwork()
  logoutAll()
  return system === 'ios' ? startAt('/pages/index/IndexMenu') : startAt(HOST, { link: SIGN_IN })
}
