import { toast } from '@/platform/dialogs'
import { navigate } from '@/platform/places/maps'

/** Shows the way in the phone's map app, if there is one. */
export const showWay = (...way: Parameters<typeof navigate>) => navigate(...way).catch(() => toast('没有可用的地图应用'))
