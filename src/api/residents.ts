import { read, readRecord, remove, secure, write } from '@/platform/storage'

/** `undefined` removes a key. An answer that comes after signing out is nobody's. */
export function storeOwn(values: Record<string, unknown>) {
  if (!read('jk_user_token')) return
  for (const [key, value] of Object.entries(values)) {
    if (value === undefined) remove(key)
    else write(key, String(value ?? ''))
  }
}

/** Keys that begin so belong to one resident and outlive their sessions. */
export const OF_RESIDENT = 'resident.'

/**
 * What a resident still has to know after a sign-out or a kill: a payment under way, a refund that is owed. Nobody else who signs
 * in on this phone gets to see it. What stands under its `name` alone is from before the sign-in, or from an earlier version.
 */
export function ofResident<T>(name: string, none: T) {
  const key = () => (read('jk_user_id') ? `${OF_RESIDENT}${read('jk_user_id')}.${name}` : name)
  return {
    read: () => readRecord(key(), readRecord(name, none)),
    /** Settles once it is safe even if the app is killed; a full phone keeps it as long as the app runs. */
    async keep(record: T) {
      remove(name)
      await secure(key(), JSON.stringify(record)).catch(() => {})
    },
    forget: () => remove(key(), name),
  }
}

const MOST = 20

/** The ids of which a resident hasn't heard the end yet, such as payments that another app may still collect. The oldest give way. */
export function unsettledIds(name: string) {
  const kept = ofResident<string[]>(name, [])
  const ids = () => [kept.read()].flat().map(String)
  const othersThan = (ended: unknown[]) => ids().filter(id => !ended.map(String).includes(id))
  return {
    ids,
    has: (id: unknown) => ids().includes(String(id)),
    add: (id: unknown) => kept.keep([...othersThan([id]), String(id)].slice(-MOST)),
    end: (...ended: unknown[]) => kept.keep(othersThan(ended)),
  }
}
