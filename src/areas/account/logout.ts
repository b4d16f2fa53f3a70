import { getNetwork } from '@/api/common'
import { HOST } from '@/api/opening'
import { SIGN_IN } from '@/api/signIn'
import { enterApp, logoutAll } from '@/areas/sign-in/login'
import { deviceId, system, version } from '@/platform/app'
import { startAt } from '@/platform/pages'
import { keepOnly, read, secure, write } from '@/platform/storage'

/** What outlives a session: facts about the device, the charging accounts, and home visits that wait for their upload or an answer. */
const device = ['statusBarHeight', 'paddingTop', 'paddingBottom', 'headerHeight', 'jk_local_path', 'jk_agent', 'jk_uuid']
const visits = ['zhyl_service_record', 'zhyl_unheard_starts']
const kept = [...device, ...visits, 'checkUpdate', 'old_wgtVer', 'e_user_account']

/** Care workers go on without a session, and without a network. */
const careWorker = ['zhyl_attendant', 'zhyl_user_token', 'jk_mobile']

/** Disclaimers of partners' pages that the user has seen. */
const disclaimers = (
  'life_wx life_hq life_wl life_kd life_tq life_jy life_gh life_zx life_bj ' +
  'pay_hf trave_qc trave_hc trave_fj trave_gj trave_dd trave_wf trave_nc'
).split(' ')

/** First writes what is to stay, then removes the rest: a kill in between loses nothing. */
export async function logout() {
  const uuid = await deviceId().catch(() => '')
  const isCareWorker = !!read('zhyl_attendant')
  write('jk_uuid', uuid)
  write('old_wgtVer', version)
  write('paddingTop', read('statusBarHeight'))
  if (isCareWorker) await secure('zhyl_user_token', read('jk_user_token')).catch(() => {})
  for (const key of disclaimers) if (read(key) && read(key) !== 'true') write(key, 'false')
  keepOnly([...kept, ...disclaimers, ...(isCareWorker ? careWorker : [])])

  // Where there is none, sign-in lets them go on.
  if (isCareWorker) await getNetwork()
  logoutAll()
  return system === 'ios' ? enterApp() : startAt(HOST, { link: SIGN_IN })
}
