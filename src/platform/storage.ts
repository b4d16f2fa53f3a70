/** The app's key-value store of texts, one for both layers. */

/** '' for none. */
export const read = (key: string) => localStorage.getItem(key) ?? ''

export const has = (key: string) => localStorage.getItem(key) !== null

export const write = (key: string, text: string) => localStorage.setItem(key, text)

export const remove = (...keys: string[]) => keys.forEach(key => localStorage.removeItem(key))

/** Removes all other keys one by one: a kill in between loses nothing that is kept. */
export const keepOnly = (keys: string[]) => remove(...Object.keys(localStorage).filter(key => !keys.includes(key)))

/** A list or record kept as JSON; unreadable counts as none. */
export function readRecord<T>(key: string, otherwise: T): T {
  try {
    return JSON.parse(read(key)) ?? otherwise
  } catch {
    return otherwise
  }
}
