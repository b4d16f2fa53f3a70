import { read, readRecord, remove, writeDurably, write } from '@/platform/storage'

/** Stores values of the signed-in resident; `undefined` removes a key. Does nothing without a session. */
export function storeOwn(values: Record<string, unknown>) {
  if (!read('jk_user_token')) return
  for (const [key, value] of Object.entries(values)) {
    if (value === undefined) remove(key)
    else write(key, String(value ?? ''))
  }
}

/** Prefix of keys that keep one resident's data beyond sign-out. */
export const OF_RESIDENT = 'resident.'

/**
 * A stored record that survives sign-out and kills, such as a pending payment or refund. Each resident has their own. A value under
 * `name` alone was stored before the sign-in, or by an earlier version.
 */
export function ofResident<T>(name: string, fallback: T) {
  const key = () => (read('jk_user_id') ? `${OF_RESIDENT}${read('jk_user_id')}.${name}` : name)
  return {
    read: () => readRecord(key(), readRecord(name, fallback)),
    /** Settles when the record would survive a kill. If the phone is full, it only lasts until the app ends. */
    async keep(record: T) {
      remove(name)
      await writeDurably(key(), JSON.stringify(record)).catch(() => {})
    },
    forget: () => remove(key(), name),
  }
}

const MAX_IDS = 20

/** Ids whose outcome is still unknown, such as payments in another app. Only the latest are kept. */
export function unsettledIds(name: string) {
  const record = ofResident<string[]>(name, [])
  const ids = () => [record.read()].flat().map(String)
  const idsWithout = (ended: unknown[]) => ids().filter(id => !ended.map(String).includes(id))
  return {
    ids,
    has: (id: unknown) => ids().includes(String(id)),
    add: (id: unknown) => record.keep([...idsWithout([id]), String(id)].slice(-MAX_IDS)),
    end: (...ended: unknown[]) => record.keep(idsWithout(ended)),
  }
}
