import { offerSettings } from '@/api/permissions'
import { system } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import type { Grant } from '@/platform/system/permissions'

interface Texts {
  /** After a first refusal Android will ask again. */
  willAskAgain: string
  /** Later, and on iOS, only the settings can grant the permission. A button opens them. */
  needsSettings: string
}

/** Tells that a permission is missing, by one of the two texts. */
export function explainRefusal(grant: Grant, { willAskAgain, needsSettings }: Texts) {
  if (grant === 'denied' && system === 'android') return showAlert(willAskAgain, { title: '温馨提示' })
  return offerSettings(needsSettings, { yes: '去设置' })
}
