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

/** How a visit starts and ends on the phone alone: each with a photo of the worker's face, and with the place if it can be had. */

const now = () => timeOf(Date.now() / 1000)

/** Nothing when the camera may not be used. Who leaves it without a photo is told by `say`. */
export async function photographWorker(say?: (text: string) => unknown) {
  if (!(await checkPagePermission('3'))) return
  const photo = await takePhoto({ front: true }).catch(() => undefined)
  if (!photo) throw new Refusal('拍摄图片失败', say)
  return photo
}

export type PlannedVisit = Pick<OfflineServiceRecord, 'idCard' | 'items' | 'items_name' | 'plan_duration'>

const photoUnkept = unkept('拍摄图片出错，请重新拍摄')

/** From now on the visit runs, whatever happens to the app. */
export async function beginVisit(planned: PlannedVisit, face: File) {
  claimSpace()
  const start_face = await keepFile(face, FOLDER).catch(photoUnkept)
  const visit = { ...planned, start_face, start_time: now(), eq_no: read('jk_uuid') }
  await addVisit(visit).catch(photoUnkept)
  return visit
}

/** `seconds` is how long it has run: the phone's clock may have been put back, and no visit ends before it began. */
export async function endVisit(visit: OfflineServiceRecord, face: File, service_result: number, seconds: number) {
  const end_face = await keepFile(face, FOLDER).catch(photoUnkept)
  const end = serverTime(visit.start_time).getTime() / 1000 + seconds
  const end_time = end > Date.now() / 1000 ? timeOf(end) : now()
  await changeVisit(visit, { end_face, end_time, service_result }).catch(photoUnkept)
}

/** Takes the end back: the visit runs again. */
export const reopenVisit = (visit: OfflineServiceRecord) =>
  changeVisit(visit, { end_face: undefined, end_time: undefined, end_point: undefined, service_result: undefined })

/** The places of a visit, and the times that they belong to. */
const places = { start_point: 'start_time', end_point: 'end_time' } as const
type Place = keyof typeof places

/** In ms. What is found later may be somewhere else: no place is better than a wrong one. */
const IN_TIME = 5 * 60_000
/** Nobody is held up for longer. */
const POSITION_TIMEOUT = 15_000

const searches = new Map<string, Promise<void>>()
const searchFor = (visit: OfflineServiceRecord, name: Place) => `${visit.start_face} ${name} ${visit[places[name]]}`

/** While a visit begins or ends. Settles after a while also where the phone can't tell its place; what it finds soon still counts. */
export function notePlace(visit: OfflineServiceRecord, name: Place) {
  const search = searchFor(visit, name)
  const begun = searches.get(search) ?? findPlace(visit, name).finally(() => searches.delete(search))
  searches.set(search, begun)
  return Promise.race([begun, pause(POSITION_TIMEOUT)])
}

async function findPlace(visit: OfflineServiceRecord, name: Place) {
  const time = places[name]
  const tooLate = pause(IN_TIME).then(() => undefined)
  const point = await Promise.race([locate({ orLastAfter: 10_000 }).catch(() => undefined), tooLate])
  // The end may have been taken back.
  if (point && storedVisit(visit)?.[time] === visit[time]) await changeVisit(visit, { [name]: pointText(point) }).catch(() => {})
}

const isRecent = (time?: string) => Math.abs(Date.now() - serverTime(time).getTime()) < IN_TIME

/** Waits for the places that are being looked for, and looks on for those that were when the app was killed a moment ago. */
export const notePlaces = (visit: OfflineServiceRecord) =>
  Promise.all(
    (Object.keys(places) as Place[])
      .filter(name => !visit[name] && (searches.has(searchFor(visit, name)) || isRecent(visit[places[name]])))
      .map(name => notePlace(visit, name)),
  )
