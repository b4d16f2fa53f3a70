import type { Area } from '../../city/areas'
import { breakOff, radio } from './radio'

export default {
  // No page of the app leads to the live rooms, so they need an icon on the first screen, "Kestrun".
  menus: { Kestrun: [{ name: '直播间', img: 'upload/menus/live.svg', newPath: '/pages/live/Index' }] },
  generatedFiles: { 'platform/static/radio.mp3': radio },
  controls: {
    /** Cuts off everybody who listens to the radio. They have to reconnect. */
    tunnel: () => breakOff(),
  },
} satisfies Area
