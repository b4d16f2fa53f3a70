import type { Area } from '../city/areas'
import { timeText } from '../times'

/** A time service, for an app that can't trust the phone's clock. */
export const clock: Area['outside'] = {
  'time/getSysTime.do': () => ({ sysTime2: timeText(new Date()) }),
}
