import type { Area } from '../../city/areas'
import { breakOff, radio } from './radio'

export default {
  pages: { 'static/h5/page/live.html': { title: '直播', text: '现在没有直播，晚上七点见。' } },
  made: { 'platform/static/radio.mp3': radio },
  controls: {
    /** Who listens to the radio loses it, and has to tune in again. */
    tunnel: () => breakOff(),
  },
} satisfies Area
