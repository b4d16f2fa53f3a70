import { doubtOf, listOf, Refusal } from '@/api/answers'
import type { Id } from '@/api/records'
import { newer } from '@/api/requests'
import type { Rows, ServedTime, ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { elderOf, lacksPlace, pointText } from '@/areas/care/rules'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import type { Point } from '@/platform/places/position'
import { read } from '@/platform/storage'
import { baseUrl as host } from '@/settings'
import { isNumber, textOf } from '@/shared/texts'
import { pause } from '@/shared/times'

/**
 * What the care server is told while a visit runs. Workers are paid by it, so before each start, and before a second try to end,
 * the server is asked which visits run: an answer may have got lost.
 */

declare module '@/platform/events' {
  interface AppEvents {
    /** A visit has begun and its page is open: the pages that led there close. */
    visitBegun: undefined
    visitEnded: { log_id?: Id; says: string }
  }
}

export const ongoingVisits = (signal?: AbortSignal, fields?: Fields) =>
  newer.get<Rows<ServiceLogRecord>>('zhyl/service/ongoingList', fields, { needs: true, signal })

/** One of the visits that run. It rejects where the server doesn't tell of them all. */
async function findRunning(isMeant: (visit: ServiceLogRecord) => boolean) {
  let { count, list } = await ongoingVisits()
  if (Number(count) > listOf(list).length) ({ count, list } = await ongoingVisits(undefined, { page: 1, pageSize: count }))
  const found = listOf(list).find(isMeant)
  if (!found && !(isNumber(count) && Number(count) <= listOf(list).length)) throw new Refusal('接口请求异常')
  return found
}

/** As the server knows it; nothing once it has ended. */
export const runningVisit = (log_id?: Id) => findRunning(({ id }) => id == log_id)

/** In ms. */
const STILL_AT_WORK = 10_000

/**
 * Looks for what came of a request whose answer got `lost` then. A gateway may have given up on a server that still works at it, so
 * what can't be found counts as not done only after some seconds.
 */
export async function lookFor<T>(look: () => Promise<T>, lost = -Infinity): Promise<T> {
  const isFinal = performance.now() > lost + STILL_AT_WORK
  const found = await look()
  if (found || isFinal) return found
  await pause(2000)
  return lookFor(look, lost)
}

/** A start or an end that is on its way. Whoever has left its page and tries again waits for its answer. */
let underWay: Promise<unknown> = Promise.resolve()
const answered = () => underWay.catch(() => {})

/** The starts and ends that were sent since the app started, and when the answer got lost. */
const sent = new Map<string, number | undefined>()

async function sendOnce<T>(what: string, asked: Promise<T>) {
  underWay = asked
  sent.set(what, undefined)
  try {
    return await asked
  } catch (fault) {
    if (doubtOf(fault)) sent.set(what, performance.now())
    throw fault
  }
}

/** What the page of a running visit is opened with. */
interface Opening {
  serviceDetail: ServiceDetail
  /** 1: as the server lists it. */
  type?: 1
}

/** The visit to that elder which runs already: it goes on instead of a second one. */
export async function runningWith(elder: Id): Promise<Opening | undefined> {
  await answered()
  const visit = await lookFor(() => findRunning(({ assistance_id }) => assistance_id == elder), sent.get(`start ${elder}`))
  return visit && { serviceDetail: visit as ServiceDetail, type: 1 }
}

type Say = (reason: string) => unknown

export async function startVisit(visit: ServiceDetail, img: string, say: Say): Promise<Opening> {
  const { id, service_duration, items, start_point, currentAddress, exception_status, plan_id } = visit
  const running = await runningWith(id)
  if (running) return running
  const fields = {
    assistance_id: id,
    plan_duration: service_duration ?? '',
    items,
    start_point,
    img,
    host,
    eq_no: read('jk_uuid'),
    exception_status: exception_status || undefined,
    plan_id: plan_id || undefined,
    address: lacksPlace(visit) ? currentAddress : undefined,
  }
  const options = { needs: 'log_id', otherwise: '开始服务接口请求异常', say } as const
  const start = newer.post<{ log_id: Id; start_time?: string }>('zhyl/service/start', fields, options)
  const { log_id, start_time } = await sendOnce(`start ${id}`, start)
  const serviceDetail = {
    ...visit,
    log_id,
    start_time: start_time || visit.start_time,
    face_image: visit.face_image || img,
    ...(lacksPlace(visit) && { fwstglxdz: start_point, address: currentAddress }),
    exception_status: '',
  }
  return { serviceDetail }
}

const ENDED = '提交成功'
const ENDED_OTHERWISE = '服务已结束，评价和备注以之前提交的为准'

/**
 * What to say of a visit that an earlier try has ended, though its answer was late or lost; nothing while it runs. The worker may
 * have changed his mind about the rest meanwhile, and an end can't be changed.
 */
export async function hasEnded(visit: ServiceDetail) {
  const { log_id } = visit
  const end = `end ${log_id}`
  await answered()
  if (!sent.has(end) || !(await lookFor(async () => !(await runningVisit(log_id)), sent.get(end)))) return
  const says = (await isAsSaid(visit).catch(() => true)) ? ENDED : ENDED_OTHERWISE
  announce('visitEnded', { log_id, says })
  return says
}

async function isAsSaid({ log_id, service_result, remark, ...visit }: ServiceDetail) {
  const fields = { assistance_id: elderOf(visit), page: 1, pageSize: 10 }
  const { list } = await newer.get<Rows<ServiceLogRecord>>('zhyl/service/serviceLog', fields, { needs: true })
  const ended = listOf(list).find(({ id }) => id == log_id)
  return !ended || (ended.service_result == service_result && textOf(ended.remark) === textOf(remark))
}

/** After a refusal: another phone may have ended the visit. Its page closes then, and says why. */
export async function closeIfOver(log_id: Id | undefined, refusal: unknown) {
  if (!(refusal instanceof Refusal) || doubtOf(refusal)) return false
  const runs = await runningVisit(log_id).catch(() => true)
  if (!runs) announce('visitEnded', { log_id, says: refusal.message })
  return !runs
}

/** Gives what to say of it. */
export async function endVisit(visit: ServiceDetail, img: string, say: Say) {
  const { log_id } = visit
  const earlier = await hasEnded(visit)
  if (earlier) return earlier
  const fields = {
    log_id: String(log_id),
    img,
    end_point: visit.end_point,
    service_result: Number(visit.service_result),
    host,
    exception_status: visit.exception_status ? String(visit.exception_status) : undefined,
    remark: visit.remark || undefined,
  }
  await sendOnce(`end ${log_id}`, newer.post('zhyl/service/end', fields, { otherwise: '结束接口请求异常', say })).catch(
    async fault => {
      await closeIfOver(log_id, fault)
      throw fault
    },
  )
  announce('visitEnded', { log_id, says: ENDED })
  return ENDED
}

/** Where the worker is. The next report makes up for a lost one. */
export const reportPoint = (log_id: Id | undefined, point: Point) =>
  newer.post('zhyl/service/reportPoint', { log_id, point: pointText(point) }).catch(() => {})

/** What the elder has been given of this month's service. */
export const servedTime = (assistance_id: Id) =>
  newer.post<ServedTime>('zhyl/service/getServedTime', { assistance_id }, { needs: true })
