import { accepted, dataOf, listOf, Refusal } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { codeOf } from '@/api/server'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import type { Point } from '@/platform/places/position'
import { readRecord, read, secure, write } from '@/platform/storage'
import { baseUrl as host } from '@/settings'
import { ongoingVisits, type ServiceDetail, type ServiceLogRecord } from '@/areas/care/records'
import { lacksPlace, pointText } from '@/areas/care/rules'

/**
 * What the care server is told while a visit runs. Workers are paid by it: a start or an end whose answer was lost is never sent
 * again before the server has been asked what became of it.
 */

declare module '@/platform/events' {
  interface AppEvents {
    /** A visit runs, and has a page of its own: what led there is done. */
    visitBegun: undefined
    visitEnded: { log_id?: Id }
  }
}

type Id = number | string

const by = { by: 'error_code' } as const

/** One of the visits that run, if the server tells of them all. */
async function running(isMeant: (visit: ServiceLogRecord) => boolean) {
  const { count, list } = await ongoingVisits()
  const visits = listOf(list)
  const found = visits.find(isMeant)
  if (!found && Number(count ?? NaN) !== visits.length) throw new Refusal('接口请求异常')
  return found
}

/** A start or an end under way. Who has left its page and tries again waits for its answer. */
let telling: Promise<unknown> = Promise.resolve()
const told = () => telling.catch(() => {})

function tell<T>(action: 'start' | 'end', fields: Fields) {
  const answer = $api.post<ApiResponse<T>>(`zhyl/service/${action}`, fields)
  telling = answer
  return answer
}

/** Elders whose visit may have begun without the app's knowing; it may even have been killed since. */
const UNHEARD = 'zhyl_unheard_starts'
const unheard = () => readRecord<string[]>(UNHEARD, [])
const others = (elder: Id) => unheard().filter(one => one !== String(elder))
const settle = (elder: Id) => unheard().includes(String(elder)) && write(UNHEARD, JSON.stringify(others(elder)))

/** What the page of a running visit is opened with. */
interface Opening {
  serviceDetail: ServiceDetail
  /** 1: as the server lists it. */
  type?: 1
}

/** The visit that a start without an answer has begun. */
export async function begunUnheard(elder: Id): Promise<Opening | undefined> {
  await told()
  if (!unheard().includes(String(elder))) return
  const visit = await running(({ assistance_id }) => assistance_id == elder)
  return visit && { serviceDetail: visit as ServiceDetail, type: 1 }
}

/** For the page of a running visit: its start is no longer in doubt, and the pages that led there are done. */
export function noteBegun(elder: Id) {
  settle(elder)
  announce('visitBegun')
}

type Say = (reason: string) => unknown

export async function start(visit: ServiceDetail, img: string, say: Say): Promise<Opening> {
  const { id, service_duration, items, start_point, currentAddress, exception_status, plan_id } = visit
  const begun = await begunUnheard(id)
  if (begun) return begun
  await secure(UNHEARD, JSON.stringify([...others(id), String(id)]))
  const answer = await tell<{ log_id: Id; start_time?: string }>('start', {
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
  })
  // A refusal, in so many words.
  if (codeOf(answer)) settle(id)
  const { log_id, start_time } = dataOf(answer, { ...by, needs: 'log_id', otherwise: '开始服务接口请求异常', say })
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

/** Visits whose end may have been accepted. A killed app learns it from the list of those that run. */
const unheardEnds = new Set<string>()

/** Whether an end whose answer was late or lost has done it. */
export async function hasEnded(log_id?: Id) {
  await told()
  if (!unheardEnds.has(String(log_id)) || (await runningVisit(log_id))) return false
  announce('visitEnded', { log_id })
  return true
}

export async function end(visit: ServiceDetail, img: string, say: Say) {
  const log_id = String(visit.log_id)
  if (await hasEnded(log_id)) return
  unheardEnds.add(log_id)
  const answer = await tell('end', {
    log_id,
    img,
    end_point: visit.end_point,
    service_result: Number(visit.service_result),
    host,
    exception_status: visit.exception_status ? String(visit.exception_status) : undefined,
    remark: visit.remark || undefined,
  })
  if (!isNaN(codeOf(answer))) unheardEnds.delete(log_id)
  accepted(answer, { ...by, otherwise: '结束接口请求异常', say })
  announce('visitEnded', { log_id })
}

/** Where the worker is. The next report makes up for a lost one. */
export const reportPoint = (log_id: Id | undefined, point: Point) =>
  $api.post('zhyl/service/reportPoint', { log_id, point: pointText(point) }).catch(() => {})

/** As the server knows it; nothing once it has ended. */
export const runningVisit = (log_id?: Id) => running(({ id }) => id == log_id)
