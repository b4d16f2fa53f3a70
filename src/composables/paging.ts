import { computed, nextTick, ref, type Ref } from 'vue'
import { isRetried } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { hybrid, type Options } from '@/api/requests'
import type { Fields } from '@/platform/network'
import { useInFront } from '@/platform/pages'
import { nextFrame } from '@/platform/screen'
import { showLoadFault, useUnmountSignal, useRetries, useServer } from './requests'

/** Loads a page of rows. A `null` row isn't shown, but counts towards the page size, which tells whether there are more pages. */
export type LoadPage<T> = (page: number, lastRow: T | undefined, signal: AbortSignal) => Promise<(T | null)[] | undefined>

/** Replaces rows that have nothing to show by `null`, so that they still count towards the page size. */
export const onlyShown = <T>(rows: T[] | undefined, shows: (row: T) => unknown) =>
  Array.isArray(rows) ? rows.map(row => (row && shows(row) ? row : null)) : undefined

interface Paged extends Options {
  /** Evaluated for each request. */
  fields?: Fields
  pageSize?: number
}

/** Some endpoints wrap their rows in an object, and omit them if there are none. */
type Rows<T> = T[] | { list?: T[]; data?: T[] }

function rowsIn<T>(answer: Rows<T> = []) {
  if (Array.isArray(answer) || !(answer instanceof Object)) return answer
  return answer.list ?? answer.data ?? []
}

/** For `v-bind` on a `PagedList`, if its endpoint takes `page` and `pageSize` by GET. Other lists write a `LoadPage`. */
export function usePages<T>(path: string, { fields, pageSize = 10, ...options }: Paged = {}, { get } = useServer()) {
  const load: LoadPage<T> = async (page, _, signal) =>
    rowsIn(await get<Rows<T>>(path, { ...fields, page, pageSize }, { ...options, signal }))
  return { pageSize, load, filterKey: () => JSON.stringify({ ...fields }) }
}

interface CursorAnswer<T> extends ApiResponse<T[]> {
  update_time?: string
  is_recommend?: number | string
}

/** Loads a list by GET whose answers contain the cursor of the next page. `later` are additional fields from page 2 on. */
export function cursorPages<T>(
  path: string,
  fields: Fields,
  { later, ...options }: Options & { later?: Fields } = {},
): LoadPage<T> {
  let cursor: Fields = {}
  return async (page, _, signal) => {
    const allFields = { ...fields, ...(page > 1 && { ...later, ...cursor }) }
    const { data, update_time, is_recommend } = await hybrid.get<CursorAnswer<T>>(path, allFields, {
      ...options,
      whole: true,
      signal,
    })
    cursor = { update_time, is_recommend }
    return data ?? []
  }
}

const ROWS_PER_FRAME = 4

/** Loads a list page by page. A reload aborts the request that is under way. */
export function usePaging<T>(load: LoadPage<T>, sizeOf: (page: number) => number, initialRows: T[] = [], filterKey = () => '') {
  const rows = ref(initialRows) as Ref<T[]>
  /** The list's filter, as a text, when the shown rows were loaded. */
  let shownKey = filterKey()
  const state = ref<'waiting' | 'loading' | 'more' | 'failed' | 'ended'>('waiting')
  const next = ref(1)
  let shownPages = 0
  let isUnanswered = false
  /** As JSON. */
  let previousPage = ''
  let latest: AbortController | undefined
  const inFront = useInFront()
  useUnmountSignal().addEventListener('abort', () => latest?.abort())

  /** Loads the next page, or all pages up to the number `upTo`, and then shows them together. */
  async function loadNext(upTo = 1) {
    latest?.abort()
    const { signal } = (latest = new AbortController())
    const isFirst = next.value === 1
    const key = filterKey()
    state.value = 'loading'
    const fresh: T[] = []
    let page = next.value
    let isLast = false
    if (isFirst) previousPage = ''
    do {
      const lastRow = fresh.at(-1) ?? (isFirst ? undefined : rows.value.at(-1))
      const loaded = await load(page, lastRow, signal).catch(fault => {
        isUnanswered = isRetried(fault)
        if (!signal.aborted && inFront()) showLoadFault(fault, shownPages > 0 && key === shownKey)
      })
      if (signal.aborted) return
      if (!Array.isArray(loaded)) {
        if (key !== shownKey) {
          rows.value = []
          shownPages = 0
        }
        return void (state.value = 'failed')
      }
      const visible = loaded.filter((row): row is T => !!row)
      const pageJson = JSON.stringify(visible)
      // Some servers repeat the last page, or send empty rows, when there are no more pages.
      const isStuck = !visible.length || pageJson === previousPage
      if (!isStuck) fresh.push(...visible)
      previousPage = pageJson
      isLast = isStuck || loaded.length < sizeOf(page)
    } while (++page <= upTo && !isLast)
    shownKey = key
    if (isFirst) rows.value = fresh
    else await add(fresh, signal)
    if (signal.aborted) return
    next.value = page
    shownPages = page - 1
    state.value = isLast ? 'ended' : 'more'
    await nextTick()
  }

  /** Adds a few rows at a time: drawing a whole page in one frame would make scrolling stutter. */
  async function add(added: T[], signal: AbortSignal) {
    for (let from = 0; from < added.length; from += ROWS_PER_FRAME) {
      if (from) await nextFrame()
      if (signal.aborted) return
      rows.value = [...rows.value, ...added.slice(from, from + ROWS_PER_FRAME)]
    }
  }

  /** After a failed `renew`, loads all shown pages again, so that the scroll position is kept. */
  const retry = () => loadNext(next.value === 1 ? shownPages : 1)
  useRetries(() => (state.value !== 'failed' ? undefined : isUnanswered ? 'unanswered' : 'refused'), retry)

  return {
    rows,
    state,
    /** Page 1 is loading. */
    renewing: computed(() => state.value === 'loading' && next.value === 1),
    loadNext,
    retry,
    reload() {
      next.value = 1
      return loadNext()
    },
    /** Reloads all pages that are shown, so that the scroll position is kept. Does nothing before the first load. */
    async renew() {
      if (state.value === 'waiting') return
      next.value = 1
      return loadNext(shownPages)
    },
    remove(row: T) {
      rows.value = rows.value.filter(other => other !== row)
    },
  }
}
