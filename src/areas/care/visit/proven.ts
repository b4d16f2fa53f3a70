import { passes } from '@/composables/requests'
import { tell } from '@/platform/dialogs'

/** Whether a visit has what it can't end without. */
export const isProven = (photos: unknown[], recording: unknown, evaluate?: number) =>
  passes(
    [!photos.length && '请上传服务照片', !recording && '请录制服务录音', evaluate === undefined && '请长者对服务做出评价'],
    title => tell('', { title }),
  )
