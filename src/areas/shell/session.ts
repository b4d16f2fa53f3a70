import type { ApiResponse } from '@/api/records'
import { newer, unjudged } from '@/api/requests'
import { ENTRY } from '@/api/signIn'
import { stack } from '@/platform/pages'
import { read, remove, write } from '@/platform/storage'

type Renewal = ApiResponse<{ coupons?: unknown[] }> & { user_token?: string }

/**
 * A refused or failed renewal ends the session, unless somebody has signed in anew meanwhile. Who is past the entry page by then
 * isn't thrown out for an answer that got lost.
 */
export async function renewSession() {
  const token = read('jk_user_token')
  if (!token) return
  const asked = newer.post<Renewal>('login/front_user/checkAccessToken', {}, unjudged)
  const answer = await asked.catch(() => undefined)
  if (read('jk_user_token') !== token) return
  if (answer?.data?.coupons) write('coupons', JSON.stringify(answer.data.coupons))
  if (answer?.success && answer.user_token) write('jk_user_token', answer.user_token)
  else if (answer || stack.value.includes(ENTRY)) remove('jk_user_token', 'jk_user_id')
}
