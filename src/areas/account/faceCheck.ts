import { hybrid } from '@/api/requests'
import { ofResident } from '@/api/residents'
import { storeCertification } from './identityChanges'

/** Id of the latest face check. Stored, so that the result still counts if the phone kills the app during the check. */
const pending = ofResident('face_check', '')

export const keepFaceCheck = pending.keep

/** Resolves with whether the face check has passed. The server refuses to answer until Alipay has finished. */
export async function fetchFaceResult(biz_no: string) {
  const { res } = await hybrid.get<{ res: number | string }>('my/AuthorizeBack/alipayNotifyUrl', { biz_no }, { needs: true })
  pending.keep('')
  return res == 1
}

/** Whether there is a check that has passed, but whose result was never fetched. */
export const hasPassedMeanwhile = async () => !!pending.read() && fetchFaceResult(pending.read()).catch(() => false)

export const storeFaceResult = (passed: boolean) => storeCertification(passed ? 1 : 2, 3)
