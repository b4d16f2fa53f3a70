/** The backspace key. */
export const ERASE = '×'

/** The entry after a key was pressed. Further characters than `length` are ignored. */
export const entryAfter = (entry: string, key: string, length: number) =>
  key === ERASE ? entry.slice(0, -1) : entry.length < length ? entry + key : entry
