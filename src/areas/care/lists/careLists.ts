import { listOf } from '@/api/answers'
import { newer } from '@/api/requests'
import { elderFrom, planFrom, plannedFrom, visitFrom } from '@/areas/care/ids'
import type { Rows } from '@/areas/care/records'
import { usePages, type LoadPage } from '@/composables/paging'
import type { Fields } from '@/platform/network'

/** The care server's lists by its names for them, and how their rows are read. */
const readers = { agedList: elderFrom, fromPlan: plannedFrom, ongoingList: visitFrom, plan: planFrom, serviceLog: visitFrom }

export type CareList = keyof typeof readers
export type CareRow<L extends CareList> = ReturnType<(typeof readers)[L]>

const read = <L extends CareList>(list: L, sent: object) => readers[list](sent as never) as CareRow<L>

/** What the server sends of a list at once. */
export async function careRows<L extends CareList>(list: L, fields?: Fields, signal?: AbortSignal): Promise<Rows<CareRow<L>>> {
  const answer = await newer.get<Rows<object>>(`zhyl/service/${list}`, fields, { needs: true, signal })
  return { count: answer.count, list: listOf(answer.list).map(row => read(list, row)) }
}

/** The same for a `PagedList`. */
export function useCareList<L extends CareList>(list: L, fields?: Fields) {
  const pages = usePages<object>(`zhyl/service/${list}`, { fields })
  const load: LoadPage<CareRow<L>> = async (...asked) => {
    const rows = await pages.load(...asked)
    return Array.isArray(rows) ? rows.map(row => row && read(list, row)) : rows
  }
  return { ...pages, load }
}
