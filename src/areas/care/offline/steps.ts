import { Refusal } from '@/api/answers'
import { checkPagePermission } from '@/api/permissions'
import { pointText } from '@/areas/care/rules'
import { unkept } from '@/areas/care/visit/unkept'
import { keepFile } from '@/platform/files'
import { takePhoto } from '@/platform/media/pictures'
import { locate } from '@/platform/places/position'
import { claimSpace, read } from '@/platform/storage'
import { pause, serverTime, timeOf } from '@/shared/times'
import { addVisit, changeVisit, FOLDER, storedVisit, type OfflineServiceRecord } from './visits'

/** Start and end of an offline visit. Each has a photo of the worker's face, and the position if the phone finds it. */

const now = () => timeOf(Date.now() / 1000)

/** Gives `undefined` without the camera permission. Rejects if no photo was taken, and `say` shows that message. */
export async function photographWorker(say?: (text: string) => unknown) {
  if (!(await checkPagePermission('3'))) return
  const photo = await takePhoto({ front: true }).catch(() => undefined)
  if (!photo) throw new Refusal('拍摄图片失败', say)
  return photo
}

export type PlannedVisit = Pick<OfflineServiceRecord, 'idCard' | 'items' | 'items_name' | 'plan_duration'>

const photoUnkept = unkept('拍摄图片出错，请重新拍摄')

/** Stores the visit, so that it continues after a kill. */
export async function beginVisit(planned: PlannedVisit, face: File) {
  claimSpace()
  const start_face = await keepFile(face, FOLDER).catch(photoUnkept)
  const visit = { ...planned, start_face, start_time: now(), eq_no: read('jk_uuid') }
  await addVisit(visit).catch(photoUnkept)
  return visit
}

/** `seconds`: how long the visit has run. They make up the end if the phone's clock was put back meanwhile. */
export async function endVisit(visit: OfflineServiceRecord, face: File, service_result: number, seconds: number) {
  const end_face = await keepFile(face, FOLDER).catch(photoUnkept)
  const end = serverTime(visit.start_time).getTime() / 1000 + seconds
  const end_time = end > Date.now() / 1000 ? timeOf(end) : now()
  await changeVisit(visit, { end_face, end_time, service_result }).catch(photoUnkept)
}

/** Undoes `endVisit`. */
export const reopenVisit = (visit: OfflineServiceRecord) =>
  changeVisit(visit, { end_face: undefined, end_time: undefined, end_point: undefined, service_result: undefined })

/** The fields of a visit's positions, and those of the times at which they were taken. */
const places = { start_point: 'start_time', end_point: 'end_time' } as const
type Place = keyof typeof places

/** In ms. A position that is found later is dropped, because the worker may have moved on. */
const MAX_POSITION_DELAY = 5 * 60_000
/** In ms. The worker waits no longer than this. */
const POSITION_TIMEOUT = 15_000

const searches = new Map<string, Promise<void>>()
const searchFor = (visit: OfflineServiceRecord, name: Place) => `${visit.start_face} ${name} ${visit[places[name]]}`

/** Stores where a visit starts or ends. Settles after `POSITION_TIMEOUT` at the latest, while the search goes on. */
export function notePlace(visit: OfflineServiceRecord, name: Place) {
  const search = searchFor(visit, name)
  const begun = searches.get(search) ?? findPlace(visit, name).finally(() => searches.delete(search))
  searches.set(search, begun)
  return Promise.race([begun, pause(POSITION_TIMEOUT)])
}

async function findPlace(visit: OfflineServiceRecord, name: Place) {
  const time = places[name]
  const tooLate = pause(MAX_POSITION_DELAY).then(() => undefined)
  const point = await Promise.race([locate({ orLastAfter: 10_000 }).catch(() => undefined), tooLate])
  // The visit may have been reopened meanwhile.
  if (point && storedVisit(visit)?.[time] === visit[time]) await changeVisit(visit, { [name]: pointText(point) }).catch(() => {})
}

const isRecent = (time?: string) => Math.abs(Date.now() - serverTime(time).getTime()) < MAX_POSITION_DELAY

/** Waits for running position searches, and restarts those that a kill has interrupted a moment ago. */
export const notePlaces = (visit: OfflineServiceRecord) =>
  Promise.all(
    (Object.keys(places) as Place[])
      .filter(name => !visit[name] && (searches.has(searchFor(visit, name)) || isRecent(visit[places[name]])))
      .map(name => notePlace(visit, name)),
  )
