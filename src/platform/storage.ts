import { del, entries, set } from 'idb-keyval'
import { prefetched } from './prefetch'
import { onDisk } from './disk'

export { claimSpace, isFull } from './disk'

/** The app's key-value store of strings, which pages of both layers share. */

/** Returns '' for a missing key. */
export const read = (key: string) => localStorage.getItem(key) ?? ''

export const has = (key: string) => localStorage.getItem(key) !== null

export function write(key: string, text: string) {
  localStorage.setItem(key, text)
  if (secured.has(key)) writeCopy(key, text).catch(() => {})
}

/** Once this has settled, the keys stay removed even if the app is killed. */
export const remove = (...keys: string[]) =>
  Promise.all(
    keys.map(key => {
      localStorage.removeItem(key)
      // When its storage is full, a phone can't write `null` but can delete the copy. Otherwise the next start would restore the
      // key.
      if (secured.has(key))
        return writeCopy(key, null)
          .catch(() => del(key, copies))
          .catch(() => {})
    }),
  )

/** Removes all keys except those that `stays` selects. Even if the app is killed meanwhile, these are safe. */
export const keepOnly = (stays: (key: string) => boolean) => remove(...Object.keys(localStorage).filter(key => !stays(key)))

/** Reads a list or record that is stored as JSON. Returns `otherwise` if it is missing or unreadable. */
export function readRecord<T>(key: string, otherwise: T): T {
  try {
    return JSON.parse(read(key)) ?? otherwise
  } catch {
    return otherwise
  }
}

/**
 * A killed browser loses what it has written to `localStorage` within the last minute. So keys that were ever written with
 * `writeDurably` have copies in IndexedDB. Every later change of such a key also changes its copy; `null` stands for a removed key.
 */
const copies = onDisk('secured')

/** The script `src/prefetch.ts` already reads the copies, while the app's scripts are loading. */
const atStart = prefetched('copies', () => {
  const secured = new Set<string>()
  if (!globalThis.indexedDB) return { secured, copied: Promise.resolve([]) }
  const otherWindows = new BroadcastChannel('secured')
  otherWindows.onmessage = ({ data }) => secured.add(data)
  return { secured, otherWindows, copied: entries<string, string | null>(copies).catch(() => []) }
})
const { secured } = atStart

function writeCopy(key: string, text: string | null) {
  atStart.otherWindows?.postMessage(key)
  return set(key, text, copies)
}

/** Writes at once. When this has settled, the text is safe even if the app is killed. */
export async function writeDurably(key: string, text: string) {
  secured.add(key)
  localStorage.setItem(key, text)
  await writeCopy(key, text)
}

export const isWrittenDurably = (key: string) => secured.has(key)

/** Restores the store from the copies, before anything reads it. Skips keys that another window has changed meanwhile. */
export async function restore() {
  for (const [key, text] of await atStart.copied) {
    if (secured.has(key)) continue
    secured.add(key)
    if (text === null) localStorage.removeItem(key)
    else localStorage.setItem(key, text)
  }
}
