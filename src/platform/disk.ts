import { createStore, type UseStore } from 'idb-keyval'

/** An IndexedDB store whose settled writes survive a killed app and an empty battery. */
export function onDisk(name: string): UseStore {
  const open = createStore(name, name)
  return (mode, use) =>
    open('readonly', ({ transaction }) => use(transaction.db.transaction(name, mode, { durability: 'strict' }).objectStore(name)))
}

/** Whether a write has failed because the phone's storage is full. */
export const isFull = (fault: unknown) => (fault as Error | undefined)?.name === 'QuotaExceededError'

/** Asks the browser to spare the app's data when the phone runs out of space. */
export const claimSpace = () => void navigator.storage?.persist?.().catch(() => {})
