import { selectChargeUser } from '@/api/chargeUser'
import { codeOf, formOf, reasonOf, askServer, RequestFailure } from '@/api/server'
import { Refusal } from '@/api/answers'
import { openChargeAuth } from '@/api/opening/signIn'
import { useToastIfInFront } from '@/composables/requests'
import { withIndicator } from '@/platform/dialogs'
import { chargeBaseUrl, signatureText } from '@/settings'
import { chargeToken } from '@/shared/signature'

/** Photos for the charging section's forms. They are uploaded first; the form then sends their URLs. */

type PhotoKind = 'feedback_images' | 'apply_images'

/** Returns the photo's URL. */
export async function uploadImage(photo: File, type: PhotoKind) {
  const path = 'file/upload'
  const { e_user_id = '', e_user_token = '' } = selectChargeUser() ?? {}
  const fields = { e_user_id, e_user_token, api_token: chargeToken(path, signatureText), type }
  const { body } = await askServer(chargeBaseUrl + path, { method: 'POST', body: formOf(fields, { img: photo }), fields })
  // 2003: the operator no longer accepts the resident's token.
  if (codeOf(body) === 2003 && openChargeAuth(e_user_token || undefined)) throw new RequestFailure()
  if (codeOf(body)) throw new Refusal(`接口错误：${reasonOf(body)}`)
  const { data } = body as { data?: { file_path?: string } }
  if (!data?.file_path) throw new RequestFailure('图片上传失败')
  return chargeBaseUrl + data.file_path
}

/** The `upload` function of a `PhotoField`. */
export function useImageUpload(type: PhotoKind) {
  const toastIfInFront = useToastIfInFront()
  return async (photo: File) => {
    const url = await withIndicator(uploadImage(photo, type), '图片上传中...')
    toastIfInFront('图片上传成功')
    return url
  }
}
