import { checkPermission } from '@/api/permissions'
import { dial } from '@/platform/app'
import { ask, toast } from '@/platform/dialogs'
import { numberIn } from '@/shared/phones'

interface Confirmation {
  title?: string
  /** Question in place of the number. */
  text?: string
  /** Text of the button that dials. */
  call?: string
  /** Skips the permission check, which Android's dialler doesn't need. */
  skipsPermission?: boolean
}

/** Dials the number in a text after a confirmation. */
export async function callNumber(text: string, confirm: Confirmation = {}) {
  const number = numberIn(text)
  if (number && !confirm.skipsPermission && !(await checkPermission('phone'))) return
  if (number && !(await ask(confirm.text ?? number, { title: confirm.title ?? '提示', yes: confirm.call ?? '拨打' }))) return
  return dialNumber(text)
}

/** Dials the number in a text at once. Shows a message if there is none, as in "暂无". */
export async function dialNumber(text: string) {
  const number = numberIn(text)
  if (!number) return toast('暂无联系电话~')
  if (!(await dial(number.replace(/[^\d+]/g, '')))) toast('当前环境无法拨打电话')
}
