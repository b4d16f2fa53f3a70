import { toBase64 } from '@/platform/files'
import { textOf } from '@/shared/texts'
import { Refusal } from './answers'
import { myAjax } from './hybridClient'
import { hybrid } from './requests'

/** Watermark that the main server adds to a photo. */
const watermarks = { snapshot: 1, certification: 2 }

interface UploadAnswer {
  code: number | string
  /** The photo's path, or the reason of a refusal. */
  data?: string
}

/** Uploads a photo to the main server and returns its path there. */
export async function setPic(photo: File, watermark: keyof typeof watermarks = 'snapshot') {
  const fields = { img: await toBase64(photo), type: watermarks[watermark], watermark: 1 }
  const { code, data } = await myAjax<UploadAnswer>('home/snapshot/setPic', 'post', fields, { timeout: 60_000 })
  if (code == 1 && data) return data
  throw new Refusal((code != 1 && textOf(data)) || '接口请求异常')
}

/** Uploads a photo without a watermark. `part` is the name of the form field, which differs only for course sign-ups. */
export async function imgUpload(photo: File, part: 'image[0]' | 'image[]' = 'image[0]') {
  const options = { needs: 'list', files: { [part]: photo }, timeout: 60_000 } as const
  const { list } = await hybrid.post<{ list: { origin?: string }[] }>('h5/Manage/imgUpload', { type: 'card' }, options)
  return list[0]?.origin
}
