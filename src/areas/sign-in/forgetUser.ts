import { OF_RESIDENT } from '@/api/residents'
import { OWNER } from '@/api/served'
import { isSecured, keepOnly, read, write } from '@/platform/storage'

/** Each area says of its own keys, in its `keptAfterSignOut.ts`, which outlive a session. */
const lists = import.meta.glob<string[]>(['/src/api/keptAfterSignOut.ts', '/src/areas/*/keptAfterSignOut.ts'], {
  eager: true,
  import: 'default',
})
const keptAfterSignOut = Object.values(lists).flat()

/** Disclaimers of partners' pages that the user has seen. */
const disclaimers = (
  'life_wx life_hq life_wl life_kd life_tq life_jy life_gh life_zx life_bj ' +
  'pay_hf trave_qc trave_hc trave_fj trave_gj trave_dd trave_wf trave_nc'
).split(' ')

/** Removes what is a user's own: whoever signs in next is not to see it. */
export function forgetUser(...butFor: string[]) {
  for (const key of disclaimers) if (read(key) && read(key) !== 'true') write(key, 'false')
  const stay = new Set([...keptAfterSignOut, ...disclaimers, ...butFor])
  return keepOnly(key => stay.has(key) || key.startsWith(OF_RESIDENT))
}

/** Leaves the session alone, and what else is of whoever has signed in last. */
export async function forgetOthers() {
  await forgetUser(...Object.keys(localStorage).filter(isSecured))
  write(OWNER, read('jk_user_id'))
}
