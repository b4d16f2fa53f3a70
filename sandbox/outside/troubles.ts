import type { Area } from '../city/areas'

/** The faults that services are to have, by path. */
const troubles = new Map<string, { wait: number; lost: boolean; times: number }>()

/** Delays the answer of a service that is to have a fault. Returns false if it is to send no answer at all. */
export async function playTrouble(path: string) {
  const trouble = troubles.get(path)
  if (!trouble || trouble.times-- <= 0) return true
  await new Promise(resolve => setTimeout(resolve, trouble.wait))
  return !trouble.lost
}

export const troubleControl: Area['controls'] = {
  /**
   * The outside service at `path` delays its next answer, or the next `times` answers, by `wait` ms. With `lost=1` it sends none.
   * Useful paths are `time/getSysTime.do`, `faces/match`, `validateAndCacheCardInfo.json` (finds a card's bank),
   * `map/v3/geocode/regeo` (finds a point's address) and `phone/videos/piece`.
   */
  company({ fields: { path = '', wait = '0', lost, times = '1' } }) {
    troubles.set(path, { wait: Number(wait), lost: lost === '1', times: Number(times) })
  },
}
