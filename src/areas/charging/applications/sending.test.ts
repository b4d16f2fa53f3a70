/*
 * Runs the sending of applications against an in-memory store and a scripted `get`, to check that
 * unanswered applications are remembered separately for each type.
 */
import { expect, test, vi } from 'vitest'
import { RequestFailure } from '@/api/server'
import { applicationOf, DISCOUNT, SUBSIDY } from './application'
import { findUnanswered, sendApplication } from './sending'

/**
 * Vitest moves `vi.mock` above the imports, so what its factories use has to be hoisted too.
 */
const { store, get } = vi.hoisted(() => ({ store: new Map<string, string>(), get: vi.fn() }))
vi.mock('@/api/requests', () => ({ charging: { get } }))
vi.mock('@/api/server', () => ({ RequestFailure: class extends Error {} }))
vi.mock('@/platform/dialogs', () => ({}))
vi.mock('@/platform/storage', () => ({
  read: (key: string) => store.get(key) ?? '',
  readRecord: (key: string, otherwise: unknown) => JSON.parse(store.get(key) ?? 'null') ?? otherwise,
  remove: (key: string) => store.delete(key),
  writeDurably: async (key: string, text: string) => void store.set(key, text),
}))

test('a subsidy application whose answer got lost is still found after a discount application was sent', async () => {
  const subsidy = { id: 1, application_type: SUBSIDY, status: 0, license_pic: 'first' }
  get.mockRejectedValueOnce(new RequestFailure('网络超时'))
  await expect(sendApplication(applicationOf(subsidy))).rejects.toThrow('网络超时')
  // This success clears the unanswered discounts only, because the type is part of the storage
  // key.
  get.mockResolvedValueOnce({})
  await sendApplication(applicationOf({ application_type: DISCOUNT, license_pic: 'second' }))
  // Answers are used up in order: first the list, then the single record that `findUnanswered`
  // reads for its photo's URL.
  get.mockResolvedValueOnce([subsidy]).mockResolvedValueOnce(subsidy)
  expect(await findUnanswered(applicationOf(subsidy))).toBe(subsidy)
})
