import { computed, ref } from 'vue'
import { listOf } from '@/api/answers'
import { read, readRecord, secure, write } from '@/platform/storage'
import { partsOf } from '@/shared/texts'

/** Visits that are made without a network. They wait on the phone until the care server has them. */

/** Times are the phone's, "2026-03-05 08:07:09"; points are GCJ-02, "119.98312,31.00974"; files are named by their paths. */
export interface OfflineServiceRecord {
  start_time: string
  /** The worker's face. */
  start_face: string
  idCard: string
  items: string
  items_name: string
  /** In minutes. */
  plan_duration: string
  /** The phone. */
  eq_no: string
  start_point?: string
  /** What the map calls that point. */
  address?: string
  service_pics?: string
  service_rec?: string
  remark?: string
  /** 1: the elder was satisfied. */
  service_result?: number
  end_face?: string
  /** A visit that has one is over. */
  end_time?: string
  end_point?: string
}

const KEY = 'zhyl_service_record'

/** By the worker who made them, in the order in which they were started. */
type Book = Record<string, OfflineServiceRecord[]>

const readBook = () => readRecord<Book>(KEY, {})
const writes = ref(0)

/** What can't be written has not happened. */
async function storeBook(book: Book) {
  const before = read(KEY)
  const text = JSON.stringify(book)
  const written = secure(KEY, text)
  writes.value++
  await written.catch(fault => {
    if (read(KEY) === text) write(KEY, before)
    writes.value++
    throw fault
  })
}

/** Those of the worker to whom the phone belongs, unless another is named. */
export function visitsOnPhone(worker = read('zhyl_attendant')) {
  void writes.value
  return listOf(readBook()[worker])
}

/** This and the two below settle once it outlives a kill. */
export function addVisit(visit: OfflineServiceRecord) {
  const worker = read('zhyl_attendant')
  return storeBook({ ...readBook(), [worker]: [...visitsOnPhone(worker), visit] })
}

/** The worker may have changed since, and other visits may have gone from the list. One that has gone itself stays gone. */
const changeStored = (visit: OfflineServiceRecord, how: (stored: OfflineServiceRecord) => OfflineServiceRecord[]) =>
  storeBook(
    Object.fromEntries(
      Object.entries(readBook()).map(([worker, visits]) => [
        worker,
        listOf(visits).flatMap(stored => (isSame(stored, visit) ? how(stored) : [stored])),
      ]),
    ),
  )

const isSame = (one: OfflineServiceRecord, other: OfflineServiceRecord) =>
  one.start_time === other.start_time && one.start_face === other.start_face

export const changeVisit = (visit: OfflineServiceRecord, change: Partial<OfflineServiceRecord>) =>
  changeStored(visit, stored => [{ ...stored, ...change }])

export const removeVisit = (visit: OfflineServiceRecord) => changeStored(visit, () => [])

/** Nothing once it has gone. */
export function storedVisit(visit: OfflineServiceRecord) {
  void writes.value
  return Object.values(readBook())
    .flatMap(listOf)
    .find(stored => isSame(stored, visit))
}

/** The visit as it is stored now, whatever page changes it, and as it last was once it has gone. */
export function useVisit(given: OfflineServiceRecord) {
  let last = given
  return computed(() => (last = storedVisit(given) ?? last))
}

export const photosOf = ({ service_pics }: OfflineServiceRecord) => partsOf(service_pics)

/** Their photos and recordings. */
export const FOLDER = 'visits/'

/** Files outlive their visit until somebody wants the space. */
export const isLeftOver = (path: string) => path.startsWith(FOLDER) && !read(KEY).includes(path)
