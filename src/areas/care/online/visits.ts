import { unansweredText, Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { $api } from '@/api/http'
import { newer } from '@/api/requests'
import { askServer, sessionFields } from '@/api/server'
import { careRows } from '@/areas/care/lists/careLists'
import type { ServedTime, ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { lacksPlace, pointText } from '@/areas/care/rules'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import type { Point } from '@/platform/places/position'
import { read } from '@/platform/storage'
import { baseUrl as host } from '@/settings'
import { isNumber, textOf } from '@/shared/texts'
import { pause } from '@/shared/times'

/**
 * Starts and ends online visits at the main server. Workers are paid by the visit, and answers may get lost. So the running
 * visits are loaded before each start, and before each retry of an end.
 */

declare module '@/platform/events' {
  interface AppEvents {
    /** A visit has begun: the pages that led there close. */
    visitBegun: undefined
    /** `message` tells the worker how the visit has ended. */
    visitEnded: { visitId?: Id; message: string }
  }
}

export const ongoingVisits = (signal?: AbortSignal, fields?: Fields) => careRows('ongoingList', fields, signal)

/** Finds a running visit. Rejects if it isn't found, but the server's list was incomplete. */
async function findRunning(isMeant: (visit: ServiceLogRecord) => boolean) {
  let { count, list = [] } = await ongoingVisits()
  if (Number(count) > list.length) ({ count, list = [] } = await ongoingVisits(undefined, { page: 1, pageSize: count }))
  const found = list.find(isMeant)
  if (!found && !(isNumber(count) && Number(count) <= list.length)) throw new Refusal('接口请求异常')
  return found
}

/** Gives `undefined` once the visit has ended. */
export const runningVisit = (id?: Id) => findRunning(({ visitId }) => visitId == id)

/** In ms. How long a server may still process a request whose answer got lost. */
const MAX_PROCESSING = 10_000

/**
 * Looks for the result of a request whose answer got lost at the time `lostAt`. A gateway may have timed out while the server
 * still works, so this retries until `MAX_PROCESSING` has passed.
 */
export async function lookFor<T>(look: () => Promise<T>, lostAt = -Infinity): Promise<T> {
  const isFinal = performance.now() > lostAt + MAX_PROCESSING
  const found = await look()
  if (found || isFinal) return found
  await pause(2000)
  return lookFor(look, lostAt)
}

/** The latest request that starts or ends a visit. Retries from other pages wait for its answer. */
let latestRequest: Promise<unknown> = Promise.resolve()
const latestAnswered = () => latestRequest.catch(() => {})

/**
 * The requests that were sent since the app started, as `start <elder's id>` or `end <visit's id>`, with the time at which the
 * answer got lost.
 */
const sentRequests = new Map<string, number | undefined>()

async function track<T>(key: string, request: Promise<T>) {
  latestRequest = request
  sentRequests.set(key, undefined)
  try {
    return await request
  } catch (fault) {
    if (unansweredText(fault)) sentRequests.set(key, performance.now())
    throw fault
  }
}

/** Parameters of the page of a running visit. */
interface Opening {
  serviceDetail: ServiceDetail
  /** 1: `serviceDetail` comes from the server's list of running visits. */
  type?: 1
}

/** The running visit to that elder, if there is one. It is resumed instead of starting a second one. */
export async function visitToResume(elder: Id): Promise<Opening | undefined> {
  await latestAnswered()
  const visit = await lookFor(() => findRunning(({ elderId }) => elderId == elder), sentRequests.get(`start ${elder}`))
  return visit && { serviceDetail: visit, type: 1 }
}

type Say = (reason: string) => unknown

export async function startVisit(visit: ServiceDetail, img: string, say: Say): Promise<Opening> {
  const { elderId, planId, service_duration, items, start_point, currentAddress, exception_status } = visit
  const running = await visitToResume(elderId)
  if (running) return running
  const fields = {
    assistance_id: elderId,
    plan_duration: service_duration ?? '',
    items,
    start_point,
    img,
    host,
    eq_no: read('jk_uuid'),
    exception_status: exception_status || undefined,
    plan_id: planId || undefined,
    address: lacksPlace(visit) ? currentAddress : undefined,
  }
  const options = { needs: 'log_id', otherwise: '开始服务接口请求异常', say } as const
  const start = newer.post<{ log_id: Id; start_time?: string }>('zhyl/service/start', fields, options)
  const { log_id, start_time } = await track(`start ${elderId}`, start)
  const serviceDetail = {
    ...visit,
    visitId: log_id,
    start_time: start_time || visit.start_time,
    face_image: visit.face_image || img,
    ...(lacksPlace(visit) && { fwstglxdz: start_point, address: currentAddress }),
    exception_status: '',
  }
  return { serviceDetail }
}

const ENDED = '提交成功'
const ENDED_BEFORE = '服务已结束，评价和备注以之前提交的为准'

/**
 * Checks whether an earlier try has ended the visit, though its answer was late or lost. Gives the message for the worker then,
 * otherwise `undefined`. If the worker has changed rating or remark since that try, the message says that the earlier ones
 * count.
 */
export async function checkEarlierEnd(visit: ServiceDetail) {
  const { visitId } = visit
  const end = `end ${visitId}`
  await latestAnswered()
  if (!sentRequests.has(end) || !(await lookFor(async () => !(await runningVisit(visitId)), sentRequests.get(end)))) return
  const message = (await isRatingStored(visit).catch(() => true)) ? ENDED : ENDED_BEFORE
  announce('visitEnded', { visitId, message })
  return message
}

/** `false` if the server has another rating or remark. */
async function isRatingStored({ visitId, elderId, service_result, remark }: ServiceDetail) {
  const { list } = await careRows('serviceLog', { assistance_id: elderId, page: 1, pageSize: 10 })
  const ended = list?.find(visit => visit.visitId == visitId)
  return !ended || (ended.service_result == service_result && textOf(ended.remark) === textOf(remark))
}

/** Checks after a refusal whether another phone has ended the visit. If so, the visit's page closes and tells the reason. */
export async function closeIfOver(visitId: Id | undefined, refusal: unknown) {
  if (!(refusal instanceof Refusal) || unansweredText(refusal)) return false
  const runs = await runningVisit(visitId).catch(() => true)
  if (!runs) announce('visitEnded', { visitId, message: refusal.message })
  return !runs
}

/** Gives the message for the worker. */
export async function endVisit(visit: ServiceDetail, img: string, say: Say) {
  const { visitId } = visit
  const earlier = await checkEarlierEnd(visit)
  if (earlier) return earlier
  const fields = {
    log_id: String(visitId),
    img,
    end_point: visit.end_point,
    service_result: Number(visit.service_result),
    host,
    exception_status: visit.exception_status ? String(visit.exception_status) : undefined,
    remark: visit.remark || undefined,
  }
  await track(`end ${visitId}`, newer.post('zhyl/service/end', fields, { otherwise: '结束接口请求异常', say })).catch(
    async fault => {
      await closeIfOver(visitId, fault)
      throw fault
    },
  )
  announce('visitEnded', { visitId, message: ENDED })
  return ENDED
}

const REPORT = 'zhyl/service/reportPoint'

/**
 * Reports the worker's position. Failures are ignored, because the next report follows soon. So is an expired session, for which
 * `newer.post` would open sign-in over whatever the worker is doing.
 */
export const reportPoint = (log_id: Id | undefined, point: Point) =>
  askServer(host + REPORT, {
    method: 'POST',
    fields: {
      log_id,
      point: pointText(point),
      mobile: read('jk_mobile'),
      api_token: $api.getApiToken(REPORT),
      ...sessionFields(),
    },
  }).catch(() => {})

export const getServedTime = (assistance_id: Id) =>
  newer.post<ServedTime>('zhyl/service/getServedTime', { assistance_id }, { needs: true })
