import { isNumber, textOf } from '@/shared/texts'
import type { ApiResponse } from './records'
import { hybrid, type Options } from './requests'
import { storeOwn } from './residents'
import { stored } from './server'

/** How far the office has come with a resident's certification: "-1" not begun, "0" under review, "1" passed, "2" refused. */

interface Certified {
  certification?: number | string
  /** 1: identity card, 2: bank card, 3: face. */
  certificate_method?: number | string
}

/** The answer tells the state twice; its top level counts for all but the tab. One that tells none changes nothing. */
export function storeCertification(
  { certification, data }: Certified & { data?: Certified },
  first?: Certified['certification'],
) {
  const state = first ?? certification ?? data?.certification
  if (isNumber(state)) storeOwn({ jk_certification: state, jk_certification_type: data?.certificate_method })
}

/** Once passed it stays so. Any other state may have changed since, and of who has just signed in the store knows none. */
export async function certificationState(options?: Options) {
  const known = stored('jk_certification') ?? '-1'
  if (known === '1' || !stored('jk_user_token')) return known
  const path = 'personal/user_profile/getselfprofile'
  storeCertification(await hybrid.get<ApiResponse<Certified> & Certified>(path, {}, { ...options, whole: true }))
  return textOf(stored('jk_certification')) || known
}
