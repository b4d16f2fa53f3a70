import { toast } from '@/platform/dialogs'
import { navigate } from '@/platform/places/maps'

/** Opens directions in the phone's map app. */
export const showWay = (...way: Parameters<typeof navigate>) => navigate(...way).catch(() => toast('没有可用的地图应用'))
