/** The key that takes back the last one. */
export const ERASE = '×'

/** What a key makes of an entry that holds up to `length` keys. */
export const typed = (entry: string, key: string, length: number) =>
  key === ERASE ? entry.slice(0, -1) : entry.length < length ? entry + key : entry
