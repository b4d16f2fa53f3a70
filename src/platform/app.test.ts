import { afterEach, expect, test, vi } from 'vitest'
import { deviceId, openOutside } from './app'
import { configure, type PhoneSettings } from './settings'

vi.mock('idb-keyval', () => {
  const kept = new Map<string, string>()
  return {
    get: async (key: string) => kept.get(key),
    set: async (key: string, value: string) => void kept.set(key, value),
    update: async (key: string, change: (value?: string) => string) => void kept.set(key, change(kept.get(key))),
  }
})

test('a device has one id, however many ask for it first', async () => {
  const [one, other] = await Promise.all([deviceId(), deviceId()])
  expect(one).toMatch(/^[\da-f-]{36}$/)
  expect(other).toBe(one)
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  ['alipays://start', 'blur', true],
  ['alipays://start', undefined, false],
  ['tel:110', undefined, true],
])('in a browser %s opens an app if the page is left: %s', async (address, event, opens) => {
  vi.useFakeTimers()
  const window = new EventTarget()
  vi.stubGlobal('addEventListener', window.addEventListener.bind(window))
  vi.stubGlobal('location', { assign: vi.fn() })
  configure({} as PhoneSettings)
  const opened = openOutside(address)
  if (event) window.dispatchEvent(new Event(event))
  await vi.runAllTimersAsync()
  expect(await opened).toBe(opens)
  expect(location.assign).toHaveBeenCalledWith(address)
})
