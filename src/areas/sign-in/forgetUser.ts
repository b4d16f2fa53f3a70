import { keepOnly, read, write } from '@/platform/storage'

/** What outlives a session: facts about the device, charging accounts, home visits not yet uploaded, and refunds still owed. */
const device = ['statusBarHeight', 'paddingTop', 'paddingBottom', 'headerHeight', 'jk_local_path', 'jk_agent', 'jk_uuid']
const kept = [
  ...device,
  'zhyl_service_record',
  'checkUpdate',
  'old_wgtVer',
  'older_shell_version',
  'e_user_account',
  'jk_hospital_refunds',
]

/** Disclaimers of partners' pages that the user has seen. */
const disclaimers = (
  'life_wx life_hq life_wl life_kd life_tq life_jy life_gh life_zx life_bj ' +
  'pay_hf trave_qc trave_hc trave_fj trave_gj trave_dd trave_wf trave_nc'
).split(' ')

/** Removes what is a user's own: whoever signs in next is not to see it. */
export function forgetUser(...butFor: string[]) {
  for (const key of disclaimers) if (read(key) && read(key) !== 'true') write(key, 'false')
  return keepOnly([...kept, ...disclaimers, ...butFor])
}
