import { recognise } from '@/api/recognition'
import { baseUrl, faceMatch } from '@/settings'
import { absolute } from '@/shared/addresses'
import { pause } from '@/shared/times'

/** Asks the recognition service whether two pictures show the same person. */

const faults: Record<number, string | undefined> = {
  222201: '服务端请求失败，请重试',
  222202: '图片中没有人脸，请重试',
  222203: '无法解析人脸，请重试',
  222204: '从图片的url下载图片失败，请重试',
  222205: '服务端请求失败，请重试',
  222206: '服务端请求失败，请重试',
  222207: '未找到匹配的用户',
  222208: '图片的数量错误',
  222209: 'face token不存在',
  222210: '人脸库中用户下的人脸数目超过限制',
  222300: '人脸图片添加失败',
  222301: '获取人脸图片失败',
  222302: '服务端请求失败，请重试',
  222303: '获取人脸图片失败，请重试',
  223100: '操作的用户组不存在',
  223101: '该用户组已存在',
  223102: '该用户已存在',
  223103: '找不到该用户',
  223104: 'group_list包含组数量过多',
  223105: '该人脸已存在',
  223106: '该人脸不存在',
  223110: 'uid_list包含数量过多',
  223111: '目标用户组不存在',
  223112: 'quality_conf格式不正确',
  223113: '请勿遮挡面部',
  223114: '人脸模糊，拍摄时请不要晃动手机',
  223115: '请到光线适宜的地方拍摄',
  223116: '请勿遮挡面部',
  223117: 'app_list包含app数量过多',
  223118: '质量控制项错误',
  223119: '活体控制项错误',
  223120: '活体检测未通过',
  223121: '请勿遮挡左眼',
  223122: '请勿遮挡右眼',
  223123: '请勿遮挡左脸颊',
  223124: '请勿遮挡右脸颊',
  223125: '请勿遮挡下巴',
  223126: '请勿遮挡鼻子',
  223127: '请勿遮挡嘴巴',
}

const faceCompareErrorMsg = (code: unknown) => faults[Number(code)] ?? '人脸认证失败,请重试'

/** `uncompared`: the service has reported a fault, and not at the first attempt. The visit then goes on without a comparison. */
export type Likeness = 'alike' | 'unlike' | 'uncompared'

const MIN_SCORE = 70
/** The `error_code` of an overloaded service. */
const OVERLOADED = 18
const MAX_RETRIES = 3

interface Comparison {
  error_code?: number | string
  result?: { score?: number | string }
}

/**
 * The returned function compares a photo with a reference picture. It gives `fault`, a message, if the first attempt meets a
 * fault, and `undefined` without an answer. Attempts are counted for as long as the page is open. `token` grants access to the
 * service.
 */
export function useFaceMatch() {
  let attempts = 0
  return async (token: string, photo: string, reference: string): Promise<Likeness | { fault: string } | undefined> => {
    for (let retries = 0; ; retries++) {
      attempts++
      const answer = await recognise<Comparison>(faceMatch, token, {
        body: JSON.stringify([photo, reference].map(pictureFields)),
      })
      if (!answer) return
      const { error_code, result } = answer
      const score = Number(result?.score ?? NaN)
      if (error_code == 0 && score >= 0) return score >= MIN_SCORE ? 'alike' : 'unlike'
      if (error_code != OVERLOADED || retries === MAX_RETRIES)
        return attempts > 1 ? 'uncompared' : { fault: faceCompareErrorMsg(error_code) }
      await pause(1000)
    }
  }
}

/** `picture` is an address, a path on the main server, or the picture itself in Base64. */
function pictureFields(picture: string) {
  const isAddress = /https?:\/\/|\.(jpg|jpeg|png)/.test(picture)
  return {
    image: isAddress ? absolute(picture, baseUrl) : picture,
    image_type: isAddress ? 'URL' : 'BASE64',
    face_type: 'LIVE',
    liveness_control: 'LOW',
  }
}
