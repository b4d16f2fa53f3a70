import { isYes } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { newer, acceptAny } from '@/api/requests'
import { read, remove, write } from '@/platform/storage'

type Renewal = ApiResponse<{ coupons?: unknown[] }> & { user_token?: string }

/**
 * Renews the token of the resident who is signed in. Only a refusal signs the resident out: a missing answer doesn't, nor
 * does an answer to an outdated token.
 */
export async function renewSession() {
  const token = read('jk_user_token')
  if (!token) return
  const request = newer.post<Renewal>('login/front_user/checkAccessToken', {}, acceptAny)
  const answer = await request.catch(() => undefined)
  if (!answer || read('jk_user_token') !== token) return
  if (answer.data?.coupons) write('coupons', JSON.stringify(answer.data.coupons))
  const { success, user_token } = answer
  if (isYes(success)) write('jk_user_token', user_token || token)
  else if (success != undefined) remove('jk_user_token', 'jk_user_id')
}
