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

/** Dials the number in a text after a confirmation; `false` skips it. Does nothing without a number, as in "暂无". */
export async function callNumber(text: string, confirm: Confirmation | false = {}) {
  const number = numberIn(text)
  if (!number) return toast('暂无联系电话~')
  if (confirm) {
    if (!confirm.skipsPermission && !(await checkPermission('phone'))) return
    if (!(await ask(confirm.text ?? number, { title: confirm.title ?? '提示', yes: confirm.call ?? '拨打' }))) return
  }
  if (!(await dial(number.replace(/[^\d+]/g, '')))) toast('当前环境无法拨打电话')
}
