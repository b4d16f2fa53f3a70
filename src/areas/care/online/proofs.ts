import { ifAnswered, unansweredText } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { newer } from '@/api/requests'
import { RequestFailure } from '@/api/server'
import type { ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { baseUrl as host } from '@/settings'
import { closeIfOver, lookFor, runningVisit } from './visits'

type VisitId = ServiceDetail['visitId']
/** A running visit as the server has it when its page opens. */
export type LoadedVisit = Promise<ServiceLogRecord | undefined>

/** The latest request that changes photos or a recording. It may come from a page that the worker has left. */
let latestChange: Promise<unknown> = Promise.resolve()

export const loadVisit = (visitId: VisitId): LoadedVisit =>
  latestChange
    .catch(() => {})
    .then(() => runningVisit(visitId))
    .catch(() => undefined)

/** Uploads or deletes a photo or the recording of a running visit. */
export async function fillInfo(
  visitId: VisitId,
  fields: { del_image?: string; del_record?: 1 },
  files?: { img: File } | { record: File },
  otherwise?: string,
) {
  try {
    const change = newer.post<ApiResponse<{ new_image?: string }>>(
      'zhyl/service/fillInfo',
      { log_id: visitId, host, ...fields },
      { whole: true, files, otherwise },
    )
    latestChange = change
    return await change
  } catch (fault) {
    // If the visit is over, its page closes and tells the reason. So the error has no message.
    throw (await closeIfOver(visitId, fault)) ? new RequestFailure() : fault
  }
}

/**
 * Keeps the page's photos or recording in step with the server. If the answer to a change gets lost, the visit is loaded from the
 * server: at once, and if that fails, before the next change and before the visit ends, which don't depend on it. `updateFrom` shows
 * what the server has, and returns whether that was different. `loadedVisit` is ignored once the page has changed something.
 */
export function useProofSync(visitId: VisitId, updateFrom: (visit: ServiceLogRecord) => boolean, loadedVisit?: LoadedVisit) {
  /** When the answer to a change got lost. `undefined` once it is known whether the server has made the change. */
  let lostAt: number | undefined
  let hasChanged = false
  loadedVisit?.then(visit => visit && !hasChanged && updateFrom(visit))

  /** Gives `true` if the server has made a change whose answer got lost. If it can't tell, the next call asks again. */
  async function sync() {
    hasChanged = true
    if (lostAt === undefined) return false
    const result = await lookFor(async () => {
      const visit = await ifAnswered(runningVisit(visitId))
      return visit ? updateFrom(visit) : 'unknown'
    }, lostAt)
    if (result !== 'unknown') lostAt = undefined
    return result === true
  }

  /** Gives `undefined` if the answer got lost, but the server has made the change. */
  async function sendChange<T>(send: () => Promise<T>) {
    await sync()
    try {
      return await send()
    } catch (fault) {
      if (!unansweredText(fault)) throw fault
      lostAt = performance.now()
      if (!(await sync().catch(() => false))) throw fault
    }
  }
  return { sync, sendChange }
}
