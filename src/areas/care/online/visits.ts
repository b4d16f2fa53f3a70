import { ifAnswered, ifAvailable, unansweredText, Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { $api } from '@/api/http'
import { newer } from '@/api/requests'
import { unsettledIds } from '@/api/residents'
import { askServer, sessionFields } from '@/api/server'
import { careRows } from '@/areas/care/lists/careLists'
import type { ServedTime, ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { lacksPlace, pointText } from '@/areas/care/rules'
import { confirmUnsure } from '@/components/tellUnsure'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import type { Point } from '@/platform/places/position'
import { read } from '@/platform/storage'
import { baseUrl as host } from '@/settings'
import { isNumber, textOf } from '@/shared/texts'
import { pause } from '@/shared/times'

/**
 * Starts and ends online visits at the main server. Workers are paid by the visit, and answers may get lost. So the running
 * visits are loaded before each start, and before the retry of an end that went unanswered. If they can't be loaded, a first try
 * goes on, and before a retry the worker decides.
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
 * The requests that may have succeeded, as `start <elder's id>` or `end <visit's id>`, until the visit has ended. They are known
 * even after the phone has killed the app.
 */
const sentRequests = unsettledIds('visit_requests')
/** The times at which their answers got lost. */
const lostAt = new Map<string, number>()

async function track<T>(key: string, request: Promise<T>) {
  latestRequest = request
  const mayHaveSucceeded = sentRequests.has(key)
  sentRequests.add(key)
  try {
    return await request
  } catch (fault) {
    if (unansweredText(fault)) lostAt.set(key, performance.now())
    else if (fault instanceof Refusal && fault.answer && !mayHaveSucceeded) sentRequests.end(key)
    throw fault
  }
}

/** Gives `undefined` if the server can't tell. Waits longer if an earlier request may have succeeded. */
const lookIfAvailable = <T>(key: string, look: () => Promise<T>) =>
  ifAvailable(lookFor(look, lostAt.get(key)), sentRequests.has(key) ? 2 * MAX_PROCESSING : MAX_PROCESSING)

/** If an earlier request may have succeeded, and the server couldn't tell, the worker decides whether to send another one. */
async function confirmRetry(key: string, what: '开始服务' | '结束服务') {
  if (sentRequests.has(key)) await confirmUnsure(what)
}

/** Parameters of the page of a running visit. */
interface Opening {
  serviceDetail: ServiceDetail
  /** 1: `serviceDetail` comes from the server's list of running visits. */
  type?: 1
}

/** The running visit to that elder, if the server knows one. It is resumed instead of starting a second one. */
export async function visitToResume(elder: Id): Promise<Opening | undefined> {
  const start = `start ${elder}`
  await latestAnswered()
  const visit = await lookIfAvailable(start, async () => (await findRunning(({ elderId }) => elderId == elder)) ?? null)
  if (visit === null) sentRequests.end(start)
  return visit ? { serviceDetail: visit, type: 1 } : undefined
}

type Say = (reason: string) => unknown

export async function startVisit(visit: ServiceDetail, img: string, say: Say): Promise<Opening> {
  const { elderId, planId, service_duration, items, start_point, currentAddress, exception_status } = visit
  const running = await visitToResume(elderId)
  if (running) return running
  await confirmRetry(`start ${elderId}`, '开始服务')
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
  if (!sentRequests.has(end)) return
  const isOver = await lookIfAvailable(end, async () => !(await runningVisit(visitId)))
  if (isOver === false) sentRequests.end(end)
  if (isOver) return tellEnd(visit, (await isRatingStored(visit).catch(() => true)) ? ENDED : ENDED_BEFORE)
}

function tellEnd({ visitId, elderId }: ServiceDetail, message: string) {
  sentRequests.end(`start ${elderId}`, `end ${visitId}`)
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
  const closing = runningVisit(visitId).then(visit => {
    if (!visit) announce('visitEnded', { visitId, message: refusal.message })
    return !visit
  })
  return !!(await ifAnswered(closing).catch(() => false))
}

/** Gives the message for the worker. */
export async function endVisit(visit: ServiceDetail, img: string, say: Say) {
  const { visitId } = visit
  const earlier = await checkEarlierEnd(visit)
  if (earlier) return earlier
  await confirmRetry(`end ${visitId}`, '结束服务')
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
  return tellEnd(visit, ENDED)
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
