/** The backspace key. */
export const ERASE = '×'

/** The entry after a key was pressed. It holds up to `length` characters. */
export const typed = (entry: string, key: string, length: number) =>
  key === ERASE ? entry.slice(0, -1) : entry.length < length ? entry + key : entry
