import { computed, ref } from 'vue'
import { listOf } from '@/api/answers'
import { read, readRecord, secure, write } from '@/platform/storage'
import { partsOf, textOf } from '@/shared/texts'
import { VISITS } from '../keptAfterSignOut'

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
  /** The identity number with which it was sent first, where the answer got lost. */
  sentFor?: string
}

/** By the worker who made them, in the order in which they were started. */
type Book = Record<string, OfflineServiceRecord[]>

const readBook = () => readRecord<Book>(VISITS, {})
const writes = ref(0)

/** Where the phone can't write it, the book is put back as it was. */
async function storeBook(book: Book) {
  const before = read(VISITS)
  const text = JSON.stringify(book)
  const written = secure(VISITS, text)
  writes.value++
  await written.catch(fault => {
    if (read(VISITS) === text) write(VISITS, before)
    writes.value++
    throw fault
  })
}

/** Those of the worker to whom the phone belongs, unless another is named. */
export function visitsOnPhone(worker = read('zhyl_attendant')) {
  void writes.value
  return listOf(readBook()[worker])
}

/** The visit to that elder which runs already: it goes on instead of a second one. */
export const runningWith = (elder: string) =>
  visitsOnPhone().find(({ idCard, end_time }) => !end_time && textOf(idCard).toUpperCase() === elder.toUpperCase())

/** This and the two below settle once the change is safe on disk, even if the app is killed. */
export function addVisit(visit: OfflineServiceRecord) {
  const worker = read('zhyl_attendant')
  return storeBook({ ...readBook(), [worker]: [...visitsOnPhone(worker), visit] })
}

/** Looks through the lists of all workers, for another may have signed in since. A visit that has been removed isn't added again. */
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

/** Nothing once it has been removed. */
export function storedVisit(visit: OfflineServiceRecord) {
  void writes.value
  return Object.values(readBook())
    .flatMap(listOf)
    .find(stored => isSame(stored, visit))
}

/** The visit as it is stored now, whatever page changes it; once it has been removed, as it was before. */
export function useVisit(given: OfflineServiceRecord) {
  let last = given
  return computed(() => (last = storedVisit(given) ?? last))
}

export const photosOf = ({ service_pics }: OfflineServiceRecord) => partsOf(service_pics)

/** Their photos and recordings. */
export const FOLDER = 'visits/'

/** For clearing the cache: a file that no stored visit names any more. */
export const isLeftOver = (path: string) => path.startsWith(FOLDER) && !read(VISITS).includes(path)
