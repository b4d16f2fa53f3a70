import { hybrid } from '@/api/requests'
import { ofResident } from '@/api/residents'
import { storeCertification } from './identityChanges'

/** Id of the latest face check. Stored, so that the result still counts if the phone kills the app during the check. */
const checkId = ofResident('face_check', '')

export const storeFaceCheck = checkId.keep

/** Resolves with whether the face check has passed. The server refuses to answer until Alipay has finished. */
export async function fetchFaceResult(biz_no: string) {
  const { res } = await hybrid.get<{ res: number | string }>('my/AuthorizeBack/alipayNotifyUrl', { biz_no }, { needs: true })
  checkId.keep('')
  return res == 1
}

/** Like `fetchFaceResult`, for a check whose result the app never fetched. False if there is none. */
export const fetchPendingResult = async () => !!checkId.read() && fetchFaceResult(checkId.read()).catch(() => false)

/** Stores that the certification has passed (1) or was refused (2), by face (3). */
export const storeFaceResult = (passed: boolean) => storeCertification(passed ? 1 : 2, 3)
