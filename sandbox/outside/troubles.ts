import type { Area } from '../city/areas'

/** Faults to play, by path of the service. */
const troubles = new Map<string, { wait: number; lost: boolean; times: number }>()

/** Plays the fault of a service before its answer. `false`: no answer at all. */
export async function endure(path: string) {
  const trouble = troubles.get(path)
  if (!trouble || trouble.times-- <= 0) return true
  await new Promise(resolve => setTimeout(resolve, trouble.wait))
  return !trouble.lost
}

export const troubleControl: Area['controls'] = {
  /**
   * The outside service at `path` takes `wait` ms for its next answer, or for so many `times`; with `lost=1` none comes. Such are
   * `time/getSysTime.do`, `faces/match`, `validateAndCacheCardInfo.json` (a card's bank), `map/v3/geocode/regeo` (a place's name)
   * and `phone/videos/piece`.
   */
  company({ fields: { path = '', wait = '0', lost, times = '1' } }) {
    troubles.set(path, { wait: Number(wait), lost: lost === '1', times: Number(times) })
  },
}
