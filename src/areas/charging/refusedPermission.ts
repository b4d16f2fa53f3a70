import { offerSettings } from '@/api/permissions'
import { system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import type { Grant } from '@/platform/system/permissions'

/** Who has refused once is asked again the next time; after that only the phone's settings help. */
export function explainRefusal(grant: Grant, once: string, forGood: string) {
  if (grant === 'denied' && system === 'android') return showAlert(once, { title: '温馨提示' })
  return offerSettings(forGood, { yes: '去设置' })
}
