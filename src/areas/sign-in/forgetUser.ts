import { OF_RESIDENT } from '@/api/residents'
import { OWNER } from '@/api/served'
import { isWrittenDurably, keepOnly, read, write } from '@/platform/storage'

/** Keys that stay in the store after a sign-out. Each area lists its own in `keptAfterSignOut.ts`. */
const lists = import.meta.glob<string[]>(['/src/api/keptAfterSignOut.ts', '/src/areas/*/keptAfterSignOut.ts'], {
  eager: true,
  import: 'default',
})
const keptAfterSignOut = Object.values(lists).flat()

/** Store keys for the disclaimers of partner pages. Any text under a key, even "false", means that the user has seen it. */
const disclaimers = (
  'life_wx life_hq life_wl life_kd life_tq life_jy life_gh life_zx life_bj ' +
  'pay_hf trave_qc trave_hc trave_fj trave_gj trave_dd trave_wf trave_nc'
).split(' ')

/** Removes the user's data from the store, so that the next user doesn't see it. */
export function forgetUser({ except = [] }: { except?: string[] } = {}) {
  for (const key of disclaimers) if (read(key) && read(key) !== 'true') write(key, 'false')
  const keptKeys = new Set([...keptAfterSignOut, ...disclaimers, ...except])
  // The keys with the prefix `OF_RESIDENT` also contain a resident's id, so the next user doesn't read them.
  return keepOnly(key => keptKeys.has(key) || key.startsWith(OF_RESIDENT))
}

/**
 * Removes an earlier user's data that is in the store again, because the phone killed the app before the store was saved. Keeps the
 * keys written by `writeDurably`, which survive a kill and belong to the latest user.
 */
export async function forgetOthers() {
  await forgetUser({ except: ['jk_user_id', 'jk_user_token', ...Object.keys(localStorage).filter(isWrittenDurably)] })
  // `OWNER` tells whose data the store holds.
  write(OWNER, read('jk_user_id'))
}
