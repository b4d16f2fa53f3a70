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
    { whole: true, files, otherwise },
  )

/**
 * Keeps photos or recording on the page as the server has them. After a lost answer the server is asked for the visit: at once,
 * and if that fails, before the visit ends. `adopt` shows what the server has, and tells whether something else was shown.
 * `latest` is the visit as the page opens; it is ignored once the page has changed something.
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
