import { offerSettings } from '@/api/permissions'
import { system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import type { Grant } from '@/platform/system/permissions'

/**
 * Tells that a permission is missing. After a first refusal Android will ask again, and `text` shows. Later, and on iOS, only the
 * settings can grant the permission: `settingsText` shows, with a button that opens them.
 */
export function explainRefusal(grant: Grant, text: string, settingsText: string) {
  if (grant === 'denied' && system === 'android') return showAlert(text, { title: '温馨提示' })
  return offerSettings(settingsText, { yes: '去设置' })
}
