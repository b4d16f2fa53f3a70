import { Refusal } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { hybrid, acceptAny } from '@/api/requests'
import type { PaperKind } from './papers'

/** A resident's registered car or driving licence. Its numbers are further fields, such as "car_number". */
export type PaperRecord = Partial<Record<string, string>> & {
  id?: string
  name?: string
  /** Paths of the two photos on the main server. */
  mainpath?: string
  backpath?: string
  /** Why the reviewer has refused it. */
  reason?: string
}

/** Whether a car or driving licence is registered, and the state of its review. */
export const [UNREGISTERED, IN_REVIEW, PASSED, REFUSED] = [-1, 0, 1, 2]

/** Reads the registered car or driving licence, and the state of its review. */
export async function getPaper({ endpoints }: PaperKind, signal?: AbortSignal) {
  const request = hybrid.post<ApiResponse<PaperRecord> & { status?: number | string }>(
    `${endpoints}/index`,
    {},
    { ...acceptAny, signal },
  )
  const { success, status, data } = await request
  if (!success && status != UNREGISTERED) throw new Refusal('加载失败，请重新加载！')
  return { status: Number(status ?? IN_REVIEW), record: data ?? {} }
}
