import { computed, ref } from 'vue'
import { listOf } from '@/api/answers'
import { read, readRecord, writeDurably, write } from '@/platform/storage'
import { partsOf, textOf } from '@/shared/texts'
import { VISITS } from '../keptAfterSignOut'

/** Offline visits. They stay on the phone until the main server has them. */

/** Times are the phone's, "2026-03-05 08:07:09". Points are GCJ-02, "119.98312,31.00974". Files are given by their paths. */
export interface OfflineServiceRecord {
  start_time: string
  /** Photo of the worker. */
  start_face: string
  /** Identity number of the elder. */
  idCard: string
  items: string
  items_name: string
  /** In minutes. */
  plan_duration: string
  /** Id of the phone. */
  eq_no: string
  start_point?: string
  /** Address of `start_point`. */
  address?: string
  service_pics?: string
  /** Sound recording. */
  service_rec?: string
  remark?: string
  /** 1: the elder was satisfied. */
  service_result?: number
  end_face?: string
  /** Missing while the visit runs. */
  end_time?: string
  end_point?: string
  /** The identity number under which the visit was first uploaded, if the answer to that upload got lost. */
  sentFor?: string
}

/** All offline visits on the phone, by the id of the worker, in the order of their starts. */
type Book = Record<string, OfflineServiceRecord[]>

const readBook = () => readRecord<Book>(VISITS, {})
/** Counts the writes. The store isn't reactive, so computed values read this too, to follow each write. */
const writes = ref(0)

/** Settles once the new book is on disk. If the phone can't write it, the previous one is restored. */
async function storeBook(book: Book) {
  const before = read(VISITS)
  const text = JSON.stringify(book)
  const written = writeDurably(VISITS, text)
  writes.value++
  await written.catch(fault => {
    if (read(VISITS) === text) write(VISITS, before)
    writes.value++
    throw fault
  })
}

/** Id of the worker who signed in last. Until the profile has come, `zhyl_attendant` is missing. */
export const latestWorkerId = () => read('zhyl_attendant') || read('jk_user_id')

/** Visits of the given worker, by default of the one who signed in last. */
export function visitsOnPhone(worker = latestWorkerId()) {
  void writes.value
  return listOf(readBook()[worker])
}

/** The running visit to the elder with that identity number, which is resumed instead of starting a second one. */
export const visitToResume = (elder: string) =>
  visitsOnPhone().find(({ idCard, end_time }) => !end_time && textOf(idCard).toUpperCase() === elder.toUpperCase())

/** Like `changeVisit` and `removeVisit`, this settles once the change is on disk. */
export function addVisit(visit: OfflineServiceRecord) {
  const worker = latestWorkerId()
  return storeBook({ ...readBook(), [worker]: [...visitsOnPhone(worker), visit] })
}

/** Searches the visits of all workers, because another one may have signed in since. A removed visit isn't added again. */
const changeStored = (visit: OfflineServiceRecord, replace: (stored: OfflineServiceRecord) => OfflineServiceRecord[]) =>
  storeBook(
    Object.fromEntries(
      Object.entries(readBook()).map(([worker, visits]) => [
        worker,
        listOf(visits).flatMap(stored => (isSame(stored, visit) ? replace(stored) : [stored])),
      ]),
    ),
  )

const isSame = (one: OfflineServiceRecord, other: OfflineServiceRecord) =>
  one.start_time === other.start_time && one.start_face === other.start_face

export const changeVisit = (visit: OfflineServiceRecord, change: Partial<OfflineServiceRecord>) =>
  changeStored(visit, stored => [{ ...stored, ...change }])

export const removeVisit = (visit: OfflineServiceRecord) => changeStored(visit, () => [])

/** Gives `undefined` once the visit has been removed. */
export function storedVisit(visit: OfflineServiceRecord) {
  void writes.value
  return Object.values(readBook())
    .flatMap(listOf)
    .find(stored => isSame(stored, visit))
}

/** The visit as it is stored, kept up to date. Once the visit has been removed, its last state stays. */
export function useVisit(given: OfflineServiceRecord) {
  let lastState = given
  return computed(() => (lastState = storedVisit(given) ?? lastState))
}

export const photosOf = ({ service_pics }: OfflineServiceRecord) => partsOf(service_pics)

/** Folder of the visits' photos and recordings. */
export const VISITS_FOLDER = 'visits/'

/** Whether the file belongs to no stored visit any more. Clearing the cache deletes such files. */
export const isLeftOver = (path: string) => path.startsWith(VISITS_FOLDER) && !read(VISITS).includes(path)
