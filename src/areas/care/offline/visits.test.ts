import { beforeEach, expect, test, vi } from 'vitest'
import { addVisit, changeVisit, removeVisit, visitsOnPhone, type OfflineServiceRecord } from './visits'

const { store } = vi.hoisted(() => ({ store: new Map<string, string>() }))
vi.mock('@/platform/storage', () => ({
  read: (key: string) => store.get(key) ?? '',
  readRecord: (key: string, otherwise: object) => JSON.parse(store.get(key) ?? 'null') ?? otherwise,
  writeDurably: async (key: string, text: string) => void store.set(key, text),
}))

const KEY = 'zhyl_service_record'
const visit = (name: string) =>
  ({ start_time: '2026-03-05 08:07:09', start_face: name, remark: `a&b=${name}` }) as OfflineServiceRecord
const [a, b, c] = ['a', 'b', 'c'].map(visit)
const stored = () => JSON.parse(store.get(KEY)!)

beforeEach(() => {
  store.clear()
  store.set('zhyl_attendant', '7')
})

test('each worker on a shared phone has a list of visits', async () => {
  expect(visitsOnPhone()).toEqual([])
  await addVisit(a)
  expect(stored()).toEqual({ 7: [a] })
  await addVisit(b)
  store.set('zhyl_attendant', '8')
  await addVisit(c)
  expect([visitsOnPhone(), visitsOnPhone('7'), visitsOnPhone('9')]).toEqual([[c], [a, b], []])
})

const changes = [
  {
    title: 'a visit can be changed after another worker has signed in',
    change: () => changeVisit(b, { idCard: 'X', remark: undefined }),
    after: [a, { ...b, idCard: 'X', remark: undefined }, c],
  },
  { title: 'a visit can be removed after another worker has signed in', change: () => removeVisit(b), after: [a, c] },
  {
    title: 'changing a removed visit doesn’t bring it back',
    change: () => removeVisit(b).then(() => changeVisit(b, { idCard: 'X' })),
    after: [a, c],
  },
]
for (const { title, change, after } of changes)
  test(title, async () => {
    store.set(KEY, JSON.stringify({ 8: [a], 7: [null, a, b, c] }))
    store.set('zhyl_attendant', '8')
    await change()
    expect(visitsOnPhone('7')).toEqual(after)
    expect(visitsOnPhone('8')).toEqual([a])
  })
