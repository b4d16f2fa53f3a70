import { beforeEach, expect, test, vi } from 'vitest'
import type { VersionInfo } from './records'
import { askServer } from './server'
import { checkUpdate, showUpdateTip } from './update'

const { said, store, answer } = vi.hoisted(() => ({
  said: [] as string[],
  store: {} as Record<string, string>,
  answer: {} as Partial<VersionInfo>,
}))
vi.mock('./server', () => ({ askServer: vi.fn(async () => ({ status: 200, body: answer })) }))
vi.mock('@/store', () => ({ updateGray: () => {} }))
const takesPackages = vi.hoisted(() => vi.fn(() => true))
vi.mock('@/platform/app', () => ({ system: 'android', version: '3.4.9', takesPackages, quit: () => said.push('quit') }))
vi.mock('@/platform/dialogs', () => ({
  during: (work: Promise<unknown>) => work,
  ask(text: string) {
    said.push(text)
    return new Promise(resolve => setTimeout(resolve))
  },
}))
vi.mock('@/platform/storage', () => ({
  read: (key: string) => store[key] ?? '',
  write: (key: string, text: string) => (store[key] = text),
  remove: (key: string) => delete store[key],
}))

beforeEach(() => {
  said.length = 0
  for (const key in store) delete store[key]
  for (const field in answer) delete answer[field as keyof VersionInfo]
})

const declined = ['有新的版本', 'quit']
const cases: [why: string, stored: object, info: Partial<VersionInfo>, says: string[], ajaxVersion?: string][] = [
  ['newer', {}, { aversion: '3.4.10', time: 300000 }, declined, '3.4.10'],
  ['not newer', { ajaxVersion: '3.4.9' }, { aversion: '3.4.9', time: 300000 }, []],
  ['put off just under three days ago', { checkUpdate: '1' }, { aversion: '3.5', time: 259200 }, [], '3.5'],
  ['put off three days ago', { checkUpdate: '1' }, { aversion: '3.5', time: 259201 }, declined, '3.5'],
  ['put off, and no time is told', { checkUpdate: '1' }, { aversion: '3.5' }, declined, '3.5'],
  ['named oddly', { ajaxVersion: '3.5' }, { aversion: { name: '3.5' } as unknown as string }, []],
  ['that is no number', {}, { aversion: 'newest' }, []],
  ['seen on the About page', { newVersion: '3.5' }, { aversion: '3.5', time: 1 }, declined],
]
test.each(cases)('%s', async (_, stored, info, says, ajaxVersion) => {
  Object.assign(store, stored)
  Object.assign(answer, info)
  await checkUpdate(() => {})
  expect(said).toEqual(says)
  expect(store.ajaxVersion).toBe(ajaxVersion)
})

test('a build that takes no packages offers none', async () => {
  takesPackages.mockReturnValueOnce(false)
  answer.aversion = '3.5'
  await checkUpdate(() => {})
  expect(said).toEqual([])
  expect(store.ajaxVersion).toBeUndefined()
})

test('an update is offered once at a time', async () => {
  answer.aversion = '3.5'
  await Promise.all([showUpdateTip(), checkUpdate(() => {})])
  expect(said).toEqual(['请先更新版本'])
})

test.each([
  ['the page of a network that wants a sign-in', 200, '<html>'],
  ['a refusal', 200, { error_code: 40000, error_msg: 'closed' }],
  ['an empty answer', 200, {}],
  ['an error', 500, { aversion: '3.5' }],
])('%s leaves everything as it was', async (_, status, body) => {
  vi.mocked(askServer).mockResolvedValueOnce({ status, body })
  store.jk_gray_display = '1'
  await checkUpdate(() => {})
  expect(store).toEqual({ jk_gray_display: '1' })
})
