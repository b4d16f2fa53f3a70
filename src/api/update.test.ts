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
  withIndicator: (work: Promise<unknown>) => work,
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

/** The offer, and what follows when the user declines it. */
const declined = ['有新的版本', 'quit']
const cases: [title: string, stored: object, info: Partial<VersionInfo>, dialogs: string[], ajaxVersion?: string][] = [
  ['a newer version is offered', {}, { aversion: '3.4.10', time: 300000 }, declined, '3.4.10'],
  ['the installed version isn’t offered', { ajaxVersion: '3.4.9' }, { aversion: '3.4.9', time: 300000 }, []],
  ['a version put off almost three days ago isn’t offered', { checkUpdate: '1' }, { aversion: '3.5', time: 259200 }, [], '3.5'],
  ['a version put off three days ago is offered again', { checkUpdate: '1' }, { aversion: '3.5', time: 259201 }, declined, '3.5'],
  ['a version put off is offered again if the server sends no time', { checkUpdate: '1' }, { aversion: '3.5' }, declined, '3.5'],
  ['a version that isn’t a text isn’t offered', { ajaxVersion: '3.5' }, { aversion: { name: '3.5' } as unknown as string }, []],
  ['a version that is no number isn’t offered', {}, { aversion: 'newest' }, []],
  ['a version seen on the About page isn’t marked as new again', { newVersion: '3.5' }, { aversion: '3.5', time: 1 }, declined],
]
test.each(cases)('%s', async (_, stored, info, dialogs, ajaxVersion) => {
  Object.assign(store, stored)
  Object.assign(answer, info)
  await checkUpdate(() => {})
  expect(said).toEqual(dialogs)
  expect(store.ajaxVersion).toBe(ajaxVersion)
})

test('a build that can’t install update packages offers no update', async () => {
  takesPackages.mockReturnValueOnce(false)
  answer.aversion = '3.5'
  await checkUpdate(() => {})
  expect(said).toEqual([])
  expect(store.ajaxVersion).toBeUndefined()
})

test('while an update is being offered, it isn’t offered a second time', async () => {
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
