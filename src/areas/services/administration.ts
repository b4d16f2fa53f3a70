import { hybrid } from '@/api/requests'
import { showAlert } from '@/platform/dialogs'
import type { Fields } from '@/platform/network'

/** Of the office that knows affairs and companies. Its answers hold what they showAlert beside `success`. */

interface Asking<A> {
  /** The field without which the answer is worth nothing. */
  needs?: keyof A
  method?: 'get' | 'post'
  /** In place of an alert. */
  say?(text: string): unknown
  signal?: AbortSignal
}

export const askOffice = <A extends object>(
  action: string,
  fields: Fields,
  { method = 'get', say = showAlert, needs, signal }: Asking<A> = {},
) =>
  hybrid[method]<A>(`administration/administration/${action}`, fields, {
    whole: true,
    needs,
    tokenRequest: false,
    // Whatever the office says, people hear one text.
    instead: '网络错误，请重新尝试',
    say,
    signal,
  })
