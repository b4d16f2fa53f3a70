import { Refusal } from '@/api/answers'
import { checkPagePermission } from '@/api/permissions'
import { pointText } from '@/areas/care/rules'
import { unkept } from '@/areas/care/visit/unkept'
import { keepFile } from '@/platform/files'
import { takePhoto } from '@/platform/media/pictures'
import { locate } from '@/platform/places/position'
import { claimSpace, read } from '@/platform/storage'
import { timeOf } from '@/shared/times'
import { addVisit, changeVisit, FOLDER, type OfflineServiceRecord } from './visits'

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

export async function endVisit(visit: OfflineServiceRecord, face: File, service_result: number) {
  const end_face = await keepFile(face, FOLDER).catch(photoUnkept)
  await changeVisit(visit, { end_face, end_time: now(), service_result }).catch(photoUnkept)
}

/** Takes the end back: the visit runs again. */
export const reopenVisit = (visit: OfflineServiceRecord) =>
  changeVisit(visit, { end_face: undefined, end_time: undefined, end_point: undefined, service_result: undefined })

const LONGEST = 15_000

/** Settles after a while also where the phone can't tell its place. */
export async function notePlace(visit: OfflineServiceRecord, name: 'start_point' | 'end_point') {
  const givenUp = new Promise<undefined>(resolve => setTimeout(resolve, LONGEST))
  const point = await Promise.race([locate({ orLastAfter: 10_000 }).catch(() => undefined), givenUp])
  if (point) await changeVisit(visit, { [name]: pointText(point) }).catch(() => {})
}
