import type { DetailRow } from '@/components/DetailRows.vue'
import { textOf } from '@/shared/texts'
import { call } from './call'
import type { Person } from './records'
import { sexOf } from './rules'

/** Rows about the elder and the emergency contact. Unless the visit `isPast`, a tap calls the contact. */
export function elderRows(elder: Partial<Person>, { isPast = false } = {}): DetailRow[] {
  const number = textOf(elder.qslxrTel)
  return [
    ['姓名:', textOf(elder.xm)],
    ['性别：', sexOf(elder)],
    ['紧急联系人：', textOf(elder.qslxr)],
    ['紧急联系人电话：', number, number && !isPast ? () => call(number) : undefined, 'phone'],
    ['长者地址：', textOf(elder.xjzd)],
  ]
}
