import { expect, test, vi } from 'vitest'
import { deviceId } from './app'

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
