import type { Area } from '../city/areas'
import { timeText } from '../times'

/** The network's time, which no phone's clock can change. */
export const clock: Area['outside'] = {
  'time/getSysTime.do': () => ({ sysTime2: timeText(new Date()) }),
}
