import { offerSettings } from '@/api/permissions'
import { system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import type { Grant } from '@/platform/system/permissions'

/** After the first refusal Android asks again next time. After that the permission can only be granted in the settings. */
export function explainRefusal(grant: Grant, once: string, forGood: string) {
  if (grant === 'denied' && system === 'android') return showAlert(once, { title: '温馨提示' })
  return offerSettings(forGood, { yes: '去设置' })
}
