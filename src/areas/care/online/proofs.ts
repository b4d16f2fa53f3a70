import { unansweredText } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { newer } from '@/api/requests'
import { RequestFailure } from '@/api/server'
import type { ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { baseUrl as host } from '@/settings'
import { closeIfOver, lookFor, runningVisit } from './visits'

type VisitId = ServiceDetail['visitId']
export type Latest = ServiceLogRecord | undefined

/** Uploads or deletes a photo or the recording of a running visit. */
export async function fillInfo(
  visitId: VisitId,
  fields: { del_image?: string; del_record?: 1 },
  files?: { img: File } | { record: File },
  otherwise?: string,
) {
  try {
    return await newer.post<ApiResponse<{ new_image?: string }>>(
      'zhyl/service/fillInfo',
      { log_id: visitId, host, ...fields },
      { whole: true, files, otherwise },
    )
  } catch (fault) {
    throw (await closeIfOver(visitId, fault)) ? new RequestFailure() : fault
  }
}

/**
 * Keeps the page's photos or recording in step with the server. After a lost answer it loads the visit from the server: at once, and
 * if that fails, before the next change and before the visit ends. `adopt` shows what the server has, and returns whether that was
 * different. `latest` is the visit as the server had it when the page opened. It is ignored once the page has changed something.
 */
export function useProofs(visitId: VisitId, adopt: (visit: ServiceLogRecord) => boolean, latest?: Promise<Latest>) {
  /** When an answer got lost. `undefined` once the outcome is known. */
  let lost: number | undefined
  let isChanged = false
  latest?.then(visit => visit && !isChanged && adopt(visit))

  async function settle() {
    isChanged = true
    if (lost === undefined) return false
    const isDone = await lookFor(async () => {
      const visit = await runningVisit(visitId)
      return !!visit && adopt(visit)
    }, lost)
    lost = undefined
    return isDone
  }

  /** Gives `undefined` if the answer got lost, but the server has done what it was asked. */
  async function orDone<T>(ask: () => Promise<T>) {
    await settle()
    try {
      return await ask()
    } catch (fault) {
      if (!unansweredText(fault)) throw fault
      lost = performance.now()
      if (!(await settle().catch(() => false))) throw fault
    }
  }
  return { settle, orDone }
}
