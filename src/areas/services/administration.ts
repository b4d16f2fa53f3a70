import { hybrid } from '@/api/requests'
import { showAlert } from '@/platform/dialogs'
import type { Fields } from '@/platform/network'

/** Requests about affairs and companies. The answers have their data at the top level, beside `success`. */

interface Asking<A> {
  /** Field that a valid answer must have. */
  needs?: keyof A
  method?: 'get' | 'post'
  /** Shows errors in place of an alert. */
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
    // Replaces any reason that the server gives.
    instead: '网络错误，请重新尝试',
    say,
    signal,
  })
