import { doubtOf } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { newer } from '@/api/requests'
import type { ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { baseUrl as host } from '@/settings'
import { runningVisit } from './visits'

type LogId = ServiceDetail['log_id']
export type Latest = ServiceLogRecord | undefined

/** Sends what proves a visit, or takes a proof back. */
export const fillInfo = (
  log_id: LogId,
  fields: { del_image?: string; del_record?: 1 },
  files?: { img: File } | { record: File },
  otherwise?: string,
) =>
  newer.post<ApiResponse<{ new_image?: string }>>(
    'zhyl/service/fillInfo',
    { log_id, host, ...fields },
    { by: 'error_code', whole: true, files, otherwise },
  )

/**
 * What the server holds proves a visit. Where an answer got lost it is asked what that is: at once, or else before the visit
 * ends. `adopt` takes it over, and tells whether the page has shown something else. `latest` is what the server holds as the
 * page opens; it counts until the page has changed that.
 */
export function useProofs(log_id: LogId, adopt: (visit: ServiceLogRecord) => boolean, latest?: Promise<Latest>) {
  let inDoubt = false
  let isChanged = false
  latest?.then(visit => visit && !isChanged && adopt(visit))

  async function settle() {
    isChanged = true
    if (!inDoubt) return false
    const visit = await runningVisit(log_id)
    inDoubt = false
    return !!visit && adopt(visit)
  }

  /** Gives nothing where the server has done what it was asked, and only its answer got lost. */
  async function orDone<T>(answer: Promise<T>) {
    isChanged = true
    try {
      return await answer
    } catch (fault) {
      if (!doubtOf(fault)) throw fault
      inDoubt = true
      if (!(await settle().catch(() => false))) throw fault
    }
  }
  return { settle, orDone }
}
