/** Removes an entry from a list, if it is there. */
export function drop<T>(list: T[], entry: T) {
  const index = list.indexOf(entry)
  if (index >= 0) list.splice(index, 1)
}

/** Runs `begin`, unless an earlier call with the same key is still pending: then returns that call's promise. */
export function joinPending<T>(pending: Map<string, Promise<T>>, key: string, begin: () => Promise<T>) {
  const promise = pending.get(key) ?? begin().finally(() => pending.delete(key))
  pending.set(key, promise)
  return promise
}
