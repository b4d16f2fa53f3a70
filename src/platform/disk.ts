import { createStore, type UseStore } from 'idb-keyval'

/** A database of the browser. What it has reported as written outlives a killed app and an empty battery. */
export function onDisk(name: string): UseStore {
  const open = createStore(name, name)
  return (mode, use) =>
    open('readonly', ({ transaction }) => use(transaction.db.transaction(name, mode, { durability: 'strict' }).objectStore(name)))
}

/** Asks the browser to spare the app's data when the phone runs out of space. */
export const claimSpace = () => void navigator.storage?.persist?.().catch(() => {})
