/*
 * Runs the paging composables without a component or a phone: the platform modules are replaced by
 * stubs, and requests go to a mocked `get`. Most cases feed a small page loader to `usePaging` and
 * compare the rows and the state it ends in.
 */
import { createApp, effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { usePages, usePaging, type LoadPage } from './paging'

/**
 * Vitest moves `vi.mock` calls above the imports, so an object that a mock factory uses has to be
 * hoisted as well.
 */
const server = vi.hoisted(() => ({ get: vi.fn() }))
vi.mock('@/api/requests', () => ({ hybrid: {}, newer: server }))
vi.mock('@/platform/app', () => ({ onResumed() {} }))
vi.mock('@/platform/dialogs', () => ({ toast() {} }))
vi.mock('@/platform/events', () => ({ onEvent() {} }))
vi.mock('@/platform/network', () => ({ onNetwork() {} }))
vi.mock('@/platform/pages', () => ({
  onBack() {},
  useInFront: () => () => true,
  pageKey: Symbol('page'),
  viewKey: Symbol('view'),
}))
vi.mock('@/platform/screen', () => ({ nextFrame: async () => {} }))

/** Calls composables as a component does. */
const within = <T>(make: () => T) => createApp({}).runWithContext(() => effectScope().run(make))!

/** Loads pages of two rows until the list ends, but at most ten. */
async function readAll<T>(load: LoadPage<T>) {
  const list = within(() => usePaging(load, () => 2))
  let pageCount = 0
  // The cap of ten loads makes a list that never ends fail by its state 'more' instead of looping
  // forever.
  do await list.loadNext()
  while (list.state.value === 'more' && ++pageCount < 10)
  return { rows: list.rows.value, state: list.state.value }
}

const lists: [title: string, load: LoadPage<number>, rows: number[], state: string][] = [
  ['a list ends with a short page', async page => [[1, 2], [3]][page - 1], [1, 2, 3], 'ended'],
  ['a list ends when the server repeats the last page', async () => [1, 2], [1, 2], 'ended'],
  ['a list ends with a page that has no visible rows', async page => (page === 1 ? [1, 2] : [null, null]), [1, 2], 'ended'],
  ['a hidden row counts towards the page size', async page => [[1, null], [2]][page - 1], [1, 2], 'ended'],
  ['a list whose next page fails to load keeps its rows', async page => (page === 1 ? [1, 2] : undefined), [1, 2], 'failed'],
]
test.each(lists)('%s', async (_, load, rows, state) => {
  expect(await readAll(load)).toEqual({ rows, state })
})

test('a retry after a failed reload loads all pages that were shown', async () => {
  const load = vi.fn<LoadPage<number>>(async page => [page * 2, page * 2 + 1])
  const list = within(() => usePaging(load, () => 2))
  await list.loadNext()
  await list.loadNext()
  // Page 1 fails once during `renew`, which leaves the next page at 1 but still remembers two
  // shown pages. So `retry` loads pages 1 and 2 together, giving 2, 3 and 4, 5.
  load.mockResolvedValueOnce(undefined)
  await list.renew()
  await list.retry()
  expect(list.rows.value).toEqual([2, 3, 4, 5])
})

test('each request has the current values of its fields', async () => {
  const fields = { type: 1 }
  const { load } = within(() => usePages<number>('my/order/refundList', { fields, pageSize: 3 }))
  server.get.mockResolvedValue({ list: [7] })
  // Changed after `usePages` was called, so the request has type 2 only if the fields are read at
  // each load.
  fields.type = 2
  expect(await load(4, undefined, new AbortController().signal)).toEqual([7])
  expect(server.get.mock.lastCall?.slice(0, 2)).toEqual(['my/order/refundList', { type: 2, page: 4, pageSize: 3 }])
})
