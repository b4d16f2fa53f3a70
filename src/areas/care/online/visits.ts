import { listOf, Refusal } from '@/api/answers'
import { newer } from '@/api/requests'
import type { Rows, ServedTime, ServiceDetail, ServiceLogRecord } from '@/areas/care/records'
import { lacksPlace, pointText } from '@/areas/care/rules'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import type { Point } from '@/platform/places/position'
import { read } from '@/platform/storage'
import { baseUrl as host } from '@/settings'
import { isNumber } from '@/shared/texts'

/**
 * What the care server is told while a visit runs. Workers are paid by it, so before each start, and before a second try to end,
 * the server is asked which visits run: an answer may have got lost.
 */

declare module '@/platform/events' {
  interface AppEvents {
    /** A visit has begun and its page is open: the pages that led there close. */
    visitBegun: undefined
    visitEnded: { log_id?: Id }
  }
}

type Id = number | string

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

/** A start or an end that is on its way. Whoever has left its page and tries again waits for its answer. */
let underWay: Promise<unknown> = Promise.resolve()
const answered = () => underWay.catch(() => {})

/** What the page of a running visit is opened with. */
interface Opening {
  serviceDetail: ServiceDetail
  /** 1: as the server lists it. */
  type?: 1
}

/** The visit to that elder which runs already: it goes on instead of a second one. */
export async function runningWith(elder: Id): Promise<Opening | undefined> {
  await answered()
  const visit = await findRunning(({ assistance_id }) => assistance_id == elder)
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
  underWay = start
  const { log_id, start_time } = await start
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

/** Visits whose end has been sent since the app started. */
const toEnd = new Set<string>()

/** Whether an end whose answer was late or lost has done it. */
export async function hasEnded(log_id?: Id) {
  await answered()
  if (!toEnd.has(String(log_id)) || (await runningVisit(log_id))) return false
  announce('visitEnded', { log_id })
  return true
}

export async function endVisit(visit: ServiceDetail, img: string, say: Say) {
  const log_id = String(visit.log_id)
  if (await hasEnded(log_id)) return
  toEnd.add(log_id)
  const fields = {
    log_id,
    img,
    end_point: visit.end_point,
    service_result: Number(visit.service_result),
    host,
    exception_status: visit.exception_status ? String(visit.exception_status) : undefined,
    remark: visit.remark || undefined,
  }
  underWay = newer.post('zhyl/service/end', fields, { otherwise: '结束接口请求异常', say })
  await underWay
  announce('visitEnded', { log_id })
}

/** Where the worker is. The next report makes up for a lost one. */
export const reportPoint = (log_id: Id | undefined, point: Point) =>
  newer.post('zhyl/service/reportPoint', { log_id, point: pointText(point) }).catch(() => {})

/** What the elder has been given of this month's service. */
export const servedTime = (assistance_id: Id) =>
  newer.post<ServedTime>('zhyl/service/getServedTime', { assistance_id }, { needs: true })
