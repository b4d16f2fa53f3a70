import { hybrid } from '@/api/requests'
import { ofResident } from '@/api/residents'
import { certified } from './identityChanges'

/** The check that Alipay was last asked for: its result counts also if the phone has ended the app meanwhile. */
const underWay = ofResident('face_check', '')

export const keepFaceCheck = underWay.keep

/** Whether the face has passed. Refused while Alipay hasn't finished. */
export async function faceResult(biz_no: string) {
  const { res } = await hybrid.get<{ res: number | string }>('my/AuthorizeBack/alipayNotifyUrl', { biz_no }, { needs: true })
  underWay.keep('')
  return res == 1
}

/** The same for a check that nobody has asked about yet, if there is one. */
export const passedMeanwhile = async () => !!underWay.read() && faceResult(underWay.read()).catch(() => false)

export const certifiedByFace = (passed: boolean) => certified(passed ? 1 : 2, 3)
