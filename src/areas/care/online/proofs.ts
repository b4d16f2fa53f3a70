import { accepted } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { RequestFailure } from '@/api/server'
import { baseUrl as host } from '@/settings'
import type { ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { runningVisit } from './visits'

type LogId = ServiceDetail['log_id']
export type Latest = ServiceLogRecord | undefined

/** What proves a visit, or takes a proof back. */
export const fillInfo = async <T>(
  log_id: LogId,
  fields: { del_image?: string; del_record?: 1 },
  files?: { img: File } | { record: File },
  otherwise?: string,
) =>
  accepted(await $api.post<ApiResponse<T>>('zhyl/service/fillInfo', { log_id, host, ...fields }, { files }), {
    by: 'error_code',
    otherwise,
  })

/**
 * What the server holds proves a visit. Where an answer got lost it is asked what that is: at once, or else before the visit
 * ends. `adopt` takes it over, and tells whether the page has shown something else. `latest` is what the server holds as the
 * page opens; it counts until the page has changed that.
 */
export function useDoubt(log_id: LogId, adopt: (visit: ServiceLogRecord) => boolean, latest?: Promise<Latest>) {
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

  /** Nothing where the server has done what it was asked, and only its answer got lost. */
  async function heard<T>(answer: Promise<T>) {
    isChanged = true
    try {
      return await answer
    } catch (fault) {
      if (!(fault instanceof RequestFailure)) throw fault
      inDoubt = true
      if (!(await settle().catch(() => false))) throw fault
    }
  }
  return { settle, heard }
}
