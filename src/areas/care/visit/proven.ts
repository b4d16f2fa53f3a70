import { checksPass } from '@/composables/requests'
import { showAlert } from '@/platform/dialogs'

/** Whether a visit has a photo, a recording and a rating. If not, this tells the worker the first of them that is missing. */
export const checkProofs = (photos: unknown[], recording: unknown, rating?: number) =>
  checksPass(
    [!photos.length && '请上传服务照片', !recording && '请录制服务录音', rating === undefined && '请长者对服务做出评价'],
    title => showAlert('', { title }),
  )
