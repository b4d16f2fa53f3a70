/** Removes an entry from a list, if it is there. */
export function drop<T>(list: T[], entry: T) {
  const index = list.indexOf(entry)
  if (index >= 0) list.splice(index, 1)
}
