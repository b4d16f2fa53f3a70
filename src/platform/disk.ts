import { createStore, type UseStore } from 'idb-keyval'

/** A database whose writes are safe, once reported, even if the app is killed or the battery dies. */
export function onDisk(name: string): UseStore {
  const open = createStore(name, name)
  return (mode, use) =>
    open('readonly', ({ transaction }) => use(transaction.db.transaction(name, mode, { durability: 'strict' }).objectStore(name)))
}

/** Why something couldn't be written. */
export const isFull = (fault: unknown) => (fault as Error | undefined)?.name === 'QuotaExceededError'

/** Asks the browser to spare the app's data when the phone runs out of space. */
export const claimSpace = () => void navigator.storage?.persist?.().catch(() => {})
