import { listOf } from '@/api/answers'
import { hybrid } from '@/api/requests'
import type { Fields } from '@/platform/network'
import { textOf } from '@/shared/texts'
import type { FundAnswer } from './records'

/** Asks the housing fund centre. Resolves with its records and its server time. */
export async function askFund<T>(action: string, fields: Fields, signal?: AbortSignal) {
  const request = hybrid.post<FundAnswer<T>>(`home/provident/${action}`, fields, { by: 'code', whole: true, signal })
  const { head, body } = (await request).data ?? {}
  return { records: listOf(body ? body.list?.acc_info : []), time: textOf(head?.trantime) }
}
