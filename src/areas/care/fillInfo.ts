import { accepted } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { RequestFailure } from '@/api/server'
import { baseUrl as host } from '@/settings'
import type { ServiceDetail, ServiceLogRecord } from './records'
import { runningVisit } from './visiting'

type LogId = ServiceDetail['log_id']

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
 * ends. `adopt` takes it over, and tells whether the page has shown something else.
 */
export function useDoubt(log_id: LogId, adopt: (visit: ServiceLogRecord) => boolean) {
  let inDoubt = false

  async function settle() {
    if (!inDoubt) return false
    const visit = await runningVisit(log_id)
    inDoubt = false
    return !!visit && adopt(visit)
  }

  /** Nothing where the server has done what it was asked, and only its answer got lost. */
  async function heard<T>(answer: Promise<T>) {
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
