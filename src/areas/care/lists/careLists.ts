import { listOf } from '@/api/answers'
import { newer } from '@/api/requests'
import { elderFrom, planFrom, plannedVisitFrom, visitFrom } from '@/areas/care/ids'
import type { Rows } from '@/areas/care/records'
import { usePages, type LoadPage } from '@/composables/paging'
import type { Fields } from '@/platform/network'

/** The main server's lists by the names of their endpoints, each with the function that converts its rows. */
const converters = {
  /** The elders whom the worker looks after. */
  agedList: elderFrom,
  /** Planned visits that can be started. */
  fromPlan: plannedVisitFrom,
  /** Running visits. */
  ongoingList: visitFrom,
  /** The worker's schedule. */
  plan: planFrom,
  /** Past visits. */
  serviceLog: visitFrom,
}

export type CareList = keyof typeof converters
export type CareRow<L extends CareList> = ReturnType<(typeof converters)[L]>

const convert = <L extends CareList>(list: L, sent: object) => converters[list](sent as never) as CareRow<L>

/** Loads rows with a single request. */
export async function careRows<L extends CareList>(list: L, fields?: Fields, signal?: AbortSignal): Promise<Rows<CareRow<L>>> {
  const answer = await newer.get<Rows<object>>(`zhyl/service/${list}`, fields, { needs: true, signal })
  return { count: answer.count, list: listOf(answer.list).map(row => convert(list, row)) }
}

/** Loads a list page by page, for a `PagedList`. */
export function useCareList<L extends CareList>(list: L, fields?: Fields) {
  const pages = usePages<object>(`zhyl/service/${list}`, { fields })
  const load: LoadPage<CareRow<L>> = async (...args) => {
    const rows = await pages.load(...args)
    return Array.isArray(rows) ? rows.map(row => row && convert(list, row)) : rows
  }
  return { ...pages, load }
}
