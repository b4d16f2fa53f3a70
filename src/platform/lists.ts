/** Takes an entry out of a list that may no longer hold it. */
export function drop<T>(list: T[], entry: T) {
  const place = list.indexOf(entry)
  if (place >= 0) list.splice(place, 1)
}
