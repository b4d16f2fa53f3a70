import { computed, nextTick, ref, type Ref } from 'vue'
import { unansweredText, showFault } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { hybrid, type Options } from '@/api/requests'
import type { Fields } from '@/platform/network'
import { useInFront } from '@/platform/pages'
import { drawn } from '@/platform/screen'
import { useUnmountSignal, useSecondTries, useServer } from './requests'

/** A `null` row isn't shown, but counts towards the page size, which tells whether there are more pages. */
export type LoadPage<T> = (page: number, last: T | undefined, signal: AbortSignal) => Promise<(T | null)[] | undefined>

/** Replaces rows without anything to show by `null`. */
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
  return { pageSize, load, question: () => JSON.stringify({ ...fields }) }
}

interface Marked<T> extends ApiResponse<T[]> {
  update_time?: string
  is_recommend?: number | string
}

/** Loads a list by GET whose answers contain the cursor of the next page. `later` are additional fields from page 2 on. */
export function markedPages<T>(
  path: string,
  fields: Fields,
  { later, ...options }: Options & { later?: Fields } = {},
): LoadPage<T> {
  let mark: Fields = {}
  return async (page, _, signal) => {
    const asked = { ...fields, ...(page > 1 && { ...later, ...mark }) }
    const { data, update_time, is_recommend } = await hybrid.get<Marked<T>>(path, asked, { ...options, whole: true, signal })
    mark = { update_time, is_recommend }
    return data ?? []
  }
}

const AT_ONCE = 4

/** Loads a list page by page. A reload aborts the request that is under way. */
export function usePaging<T>(load: LoadPage<T>, sizeOf: (page: number) => number, first: T[] = [], question = () => '') {
  const rows = ref(first) as Ref<T[]>
  let answered = question()
  const state = ref<'waiting' | 'loading' | 'more' | 'failed' | 'ended'>('waiting')
  const next = ref(1)
  /** Number of pages that are shown. */
  let shown = 0
  let isUnanswered = false
  /** The previous page as JSON. */
  let before = ''
  let latest: AbortController | undefined
  const inFront = useInFront()
  useUnmountSignal().addEventListener('abort', () => latest?.abort())

  /** Loads the next page, or all pages `upTo` that number, and shows them together. */
  async function loadNext(upTo = 1) {
    latest?.abort()
    const { signal } = (latest = new AbortController())
    const isFirst = next.value === 1
    const asked = question()
    state.value = 'loading'
    const fresh: T[] = []
    let page = next.value
    let isLast = false
    if (isFirst) before = ''
    do {
      const last = fresh.at(-1) ?? (isFirst ? undefined : rows.value.at(-1))
      const loaded = await load(page, last, signal).catch(fault => {
        isUnanswered = !!unansweredText(fault)
        if (!signal.aborted && inFront()) showFault(fault)
      })
      if (signal.aborted) return
      if (!Array.isArray(loaded)) {
        if (asked !== answered) {
          rows.value = []
          shown = 0
        }
        return void (state.value = 'failed')
      }
      const visible = loaded.filter((row): row is T => !!row)
      const told = JSON.stringify(visible)
      // Some servers repeat the last page, or send empty rows, when there are no more pages.
      const isStuck = !visible.length || told === before
      if (!isStuck) fresh.push(...visible)
      before = told
      isLast = isStuck || loaded.length < sizeOf(page)
    } while (++page <= upTo && !isLast)
    answered = asked
    if (isFirst) rows.value = fresh
    else await add(fresh, signal)
    if (signal.aborted) return
    next.value = page
    shown = page - 1
    state.value = isLast ? 'ended' : 'more'
    await nextTick()
  }

  /** Adds a few rows at a time: drawing a whole page in one frame would make scrolling stutter. */
  async function add(whole: T[], signal: AbortSignal) {
    for (let from = 0; from < whole.length; from += AT_ONCE) {
      if (from) await drawn()
      if (signal.aborted) return
      rows.value = [...rows.value, ...whole.slice(from, from + AT_ONCE)]
    }
  }

  /** A failed renewal is retried with all pages that show, so that the reader's place is kept. */
  const retry = () => loadNext(next.value === 1 ? shown : 1)
  useSecondTries(() => (state.value !== 'failed' ? undefined : isUnanswered ? 'unanswered' : 'refused'), retry)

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
      return loadNext(shown)
    },
    remove(row: T) {
      rows.value = rows.value.filter(one => one !== row)
    },
  }
}
