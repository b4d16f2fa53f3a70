/*
 * Tests the device's id and the opening of links outside the app, with the storage and the
 * browser's globals replaced by small substitutes.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { deviceId, openOutside } from './app'
import { configure, type PhoneSettings } from './settings'

// `update` reads and writes without a pause in between, so the second caller finds the id that the
// first has stored.
vi.mock('idb-keyval', () => {
  const stored = new Map<string, string>()
  return {
    get: async (key: string) => stored.get(key),
    set: async (key: string, value: string) => void stored.set(key, value),
    update: async (key: string, change: (value?: string) => string) => void stored.set(key, change(stored.get(key))),
  }
})

test('two callers who ask for the device’s id at the same time get the same one', async () => {
  const [first, second] = await Promise.all([deviceId(), deviceId()])
  expect(first).toMatch(/^[\da-f-]{36}$/)
  expect(second).toBe(first)
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  ['alipays://start', 'blur', true],
  ['alipays://start', undefined, false],
  ['tel:110', undefined, true],
])('in a browser, the link %s followed by the event %s counts as opened: %s', async (address, event, opens) => {
  // Fake timers let the wait of 2500 ms for another app pass at once.
  vi.useFakeTimers()
  const window = new EventTarget()
  vi.stubGlobal('addEventListener', window.addEventListener.bind(window))
  vi.stubGlobal('location', { assign: vi.fn() })
  configure({} as PhoneSettings)
  const opened = openOutside(address)
  // `openOutside` reaches its listeners without awaiting anything here, so they already hear this
  // event. With no event, `alipays` ends as false by the timeout, while `tel` counts as opened
  // without waiting.
  if (event) window.dispatchEvent(new Event(event))
  await vi.runAllTimersAsync()
  expect(await opened).toBe(opens)
  expect(location.assign).toHaveBeenCalledWith(address)
})
