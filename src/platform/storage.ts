import { del, entries, set } from 'idb-keyval'
import { prefetched } from './prefetch'
import { onDisk } from './disk'

export { claimSpace, isFull } from './disk'

/** The app's key-value store of texts, one for both layers. */

/** '' for a missing key. */
export const read = (key: string) => localStorage.getItem(key) ?? ''

export const has = (key: string) => localStorage.getItem(key) !== null

export function write(key: string, text: string) {
  localStorage.setItem(key, text)
  if (secured.has(key)) copy(key, text).catch(() => {})
}

/** Settles when the removal is safe even if the app is killed. */
export const remove = (...keys: string[]) =>
  Promise.all(
    keys.map(key => {
      localStorage.removeItem(key)
      // A full phone can't store the `null`, but can delete the copy. If that stayed, the next start would restore the key.
      if (secured.has(key))
        return copy(key, null)
          .catch(() => del(key, copies))
          .catch(() => {})
    }),
  )

/** Removes all other keys one by one: a kill in between loses nothing that is kept. */
export const keepOnly = (stays: (key: string) => boolean) => remove(...Object.keys(localStorage).filter(key => !stays(key)))

/** A list or record kept as JSON; unreadable counts as none. */
export function readRecord<T>(key: string, otherwise: T): T {
  try {
    return JSON.parse(read(key)) ?? otherwise
  } catch {
    return otherwise
  }
}

/**
 * A killed browser loses what it has written to `localStorage` within the last minute. Keys that were secured once have copies
 * on disk, which every later change reaches; `null` stands for a removed key.
 */
const copies = onDisk('secured')

/** The document's script begins to read the copies while the app's scripts are loading. */
const atStart = prefetched('copies', () => {
  const secured = new Set<string>()
  if (!globalThis.indexedDB) return { secured, kept: Promise.resolve([]) }
  const windows = new BroadcastChannel('secured')
  windows.onmessage = ({ data }) => secured.add(data)
  return { secured, windows, kept: entries<string, string | null>(copies).catch(() => []) }
})
const { secured } = atStart

function copy(key: string, text: string | null) {
  atStart.windows?.postMessage(key)
  return set(key, text, copies)
}

/** Writes at once. After this has settled, the text is safe even if the app is killed. */
export async function secure(key: string, text: string) {
  secured.add(key)
  localStorage.setItem(key, text)
  await copy(key, text)
}

export const isSecured = (key: string) => secured.has(key)

/** Restores the store from the copies, before anything reads it. Keys that another window has changed meanwhile are newer. */
export async function putBack() {
  for (const [key, text] of await atStart.kept) {
    if (secured.has(key)) continue
    secured.add(key)
    if (text === null) localStorage.removeItem(key)
    else localStorage.setItem(key, text)
  }
}
