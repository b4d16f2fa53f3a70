import { hybrid } from '@/api/requests'
import { showAlert } from '@/platform/dialogs'
import type { Fields } from '@/platform/network'

/** Requests about administrative procedures and companies. Their answers have the data at the top level, beside `success`. */

interface AskOptions<A> {
  /** Field that a valid answer must have. */
  needs?: keyof A
  method?: 'get' | 'post'
  /** Shows the error message, in place of an alert. */
  say?(text: string): unknown
  signal?: AbortSignal
}

export const askAdministration = <A extends object>(
  action: string,
  fields: Fields,
  { method = 'get', say = showAlert, needs, signal }: AskOptions<A> = {},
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
