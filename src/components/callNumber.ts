import { checkPermission } from '@/api/permissions'
import { dial } from '@/platform/app'
import { ask as askUser, toast } from '@/platform/dialogs'
import { numberIn } from '@/shared/phones'

interface Question {
  title?: string
  /** In place of the number alone. */
  text?: string
  call?: string
  /** Skips the permission check, which Android's dialler doesn't need. */
  freely?: boolean
}

/** Asks and dials; `false`: dials at once. A text without a number, such as "暂无", is never dialled. */
export async function callNumber(text: string, ask: Question | false = {}) {
  const number = numberIn(text)
  if (!number) return toast('暂无联系电话~')
  if (ask) {
    if (!ask.freely && !(await checkPermission('phone'))) return
    if (!(await askUser(ask.text ?? number, { title: ask.title ?? '提示', yes: ask.call ?? '拨打' }))) return
  }
  if (!(await dial(number.replace(/[^\d+]/g, '')))) toast('当前环境无法拨打电话')
}
