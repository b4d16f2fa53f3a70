import { createApp, effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { usePages, usePaging, type LoadPage } from './paging'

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
vi.mock('@/platform/screen', () => ({ drawn: async () => {} }))

const within = <T>(make: () => T) => createApp({}).runWithContext(() => effectScope().run(make))!

/** Two rows a page, until the list ends or has been asked ten times. */
async function readAll<T>(load: LoadPage<T>) {
  const list = within(() => usePaging(load, () => 2))
  let asked = 0
  do await list.loadNext()
  while (list.state.value === 'more' && ++asked < 10)
  return { rows: list.rows.value, state: list.state.value }
}

const pages: [string, LoadPage<number>, number[], string][] = [
  ['with a short page', async page => [[1, 2], [3]][page - 1], [1, 2, 3], 'ended'],
  ['with the same rows again, when the server has lost the place', async () => [1, 2], [1, 2], 'ended'],
  ['with rows of which none shows', async page => (page === 1 ? [1, 2] : [null, null]), [1, 2], 'ended'],
  ['not with one that doesn’t show', async page => [[1, null], [2]][page - 1], [1, 2], 'ended'],
  ['nowhere, if a page can’t be had', async page => (page === 1 ? [1, 2] : undefined), [1, 2], 'failed'],
]
test.each(pages)('a list ends %s', async (_, load, rows, state) => {
  expect(await readAll(load)).toEqual({ rows, state })
})

test('a failed renewal is retried with every page that showed', async () => {
  const load = vi.fn<LoadPage<number>>(async page => [page * 2, page * 2 + 1])
  const list = within(() => usePaging(load, () => 2))
  await list.loadNext()
  await list.loadNext()
  load.mockResolvedValueOnce(undefined)
  await list.renew()
  await list.retry()
  expect(list.rows.value).toEqual([2, 3, 4, 5])
})

test('an endpoint that counts its pages is asked with its fields as they are by then', async () => {
  const fields = { type: 1 }
  const { load } = within(() => usePages<number>('my/order/refundList', { fields, pageSize: 3 }))
  server.get.mockResolvedValue({ list: [7] })
  fields.type = 2
  expect(await load(4, undefined, new AbortController().signal)).toEqual([7])
  expect(server.get.mock.lastCall?.slice(0, 2)).toEqual(['my/order/refundList', { type: 2, page: 4, pageSize: 3 }])
})
