import { Refusal } from '@/api/answers'
import { checkPagePermission, PermissionCode } from '@/api/permissions'
import { pointText } from '@/areas/care/rules'
import { notStored } from '@/areas/care/visit/unkept'
import { keepFile } from '@/platform/files'
import { takePhoto } from '@/platform/media/pictures'
import { locate } from '@/platform/places/position'
import { claimSpace, read } from '@/platform/storage'
import { pause, serverTime, timeOf } from '@/shared/times'
import { addVisit, changeVisit, storedVisit, VISITS_FOLDER, type OfflineServiceRecord } from './visits'
import { joinPending } from '@/platform/lists'

/** Start and end of an offline visit. Each has a photo of the worker's face, and a position if the phone can find one. */

const now = () => timeOf(Date.now() / 1000)

/** Gives `undefined` without the camera permission. Without a photo it rejects; `say` shows the message in place of a toast. */
export async function photographWorker(say?: (text: string) => unknown) {
  if (!(await checkPagePermission(PermissionCode.camera))) return
  const photo = await takePhoto({ front: true }).catch(() => undefined)
  if (!photo) throw new Refusal('拍摄图片失败', say)
  return photo
}

export type EnteredVisit = Pick<OfflineServiceRecord, 'idCard' | 'items' | 'items_name' | 'plan_duration'>

const photoNotStored = notStored('拍摄图片出错，请重新拍摄')

/** Stores the visit at once, so that it continues even if the system ends the app. */
export async function beginVisit(entered: EnteredVisit, face: File) {
  // Else the browser may delete the visit when the phone runs out of space.
  claimSpace()
  const start_face = await keepFile(face, VISITS_FOLDER).catch(photoNotStored)
  const visit = { ...entered, start_face, start_time: now(), eq_no: read('jk_uuid') }
  await addVisit(visit).catch(photoNotStored)
  return visit
}

/** `seconds`: how long the visit has run. If the phone's clock was put back meanwhile, the end is computed from that. */
export async function endVisit(visit: OfflineServiceRecord, face: File, service_result: number, seconds: number) {
  const end_face = await keepFile(face, VISITS_FOLDER).catch(photoNotStored)
  const end = serverTime(visit.start_time).getTime() / 1000 + seconds
  const end_time = end > Date.now() / 1000 ? timeOf(end) : now()
  await changeVisit(visit, { end_face, end_time, service_result }).catch(photoNotStored)
}

/** Undoes `endVisit`. */
export const reopenVisit = (visit: OfflineServiceRecord) =>
  changeVisit(visit, { end_face: undefined, end_time: undefined, end_point: undefined, service_result: undefined })

/** The fields for a visit's positions, each with the field for the time of that position. */
const timeFields = { start_point: 'start_time', end_point: 'end_time' } as const
type PositionField = keyof typeof timeFields

/** In ms. A position that is found later is dropped, because the worker may have moved on. */
const MAX_POSITION_DELAY = 5 * 60_000
/** In ms. The worker waits no longer than this. */
const POSITION_TIMEOUT = 15_000

const searches = new Map<string, Promise<void>>()
const searchKey = (visit: OfflineServiceRecord, field: PositionField) =>
  `${visit.start_face} ${field} ${visit[timeFields[field]]}`

/** Finds and stores where a visit starts or ends. Settles after `POSITION_TIMEOUT` at the latest, while the search goes on. */
export function storePosition(visit: OfflineServiceRecord, field: PositionField) {
  const key = searchKey(visit, field)
  const search = joinPending(searches, key, () => searchPosition(visit, field))
  return Promise.race([search, pause(POSITION_TIMEOUT)])
}

async function searchPosition(visit: OfflineServiceRecord, field: PositionField) {
  const timeField = timeFields[field]
  const tooLate = pause(MAX_POSITION_DELAY).then(() => undefined)
  const point = await Promise.race([locate({ orLastAfter: 10_000 }).catch(() => undefined), tooLate])
  // The visit may have been reopened meanwhile.
  if (point && storedVisit(visit)?.[timeField] === visit[timeField])
    await changeVisit(visit, { [field]: pointText(point) }).catch(() => {})
}

const isRecent = (time?: string) => Math.abs(Date.now() - serverTime(time).getTime()) < MAX_POSITION_DELAY

/** Waits for the running searches for positions, and restarts those that ended with the app a moment ago. */
export const findMissingPositions = (visit: OfflineServiceRecord) =>
  Promise.all(
    (Object.keys(timeFields) as PositionField[])
      .filter(field => !visit[field] && (searches.has(searchKey(visit, field)) || isRecent(visit[timeFields[field]])))
      .map(field => storePosition(visit, field)),
  )
