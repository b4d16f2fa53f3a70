import { expect, test, vi } from 'vitest'
import { getNetwork } from './usableNetwork'

const phone = vi.hoisted(() => ({ system: 'android', state: () => Promise.resolve({}), store: {} as Record<string, string> }))
vi.mock('@/platform/app', () => ({
  get system() {
    return phone.system
  },
}))
vi.mock('@/platform/network', () => ({ networkState: () => phone.state() }))
vi.mock('@/platform/storage', () => ({ write: (key: string, text: string) => (phone.store[key] = text) }))

const mobile = { type: 'none', sim: true, airplane: false }

// Without a usable network care workers make offline visits. So that nobody can fake one, a missing SIM card counts as usable, and
// so does airplane mode on Android.
test.each([
  ['android', { ...mobile, type: 'wifi', radio: 'none' }, '1'],
  ['android', { ...mobile, radio: 'none' }, '0'],
  ['android', { ...mobile, radio: 'gprs' }, '0'],
  ['android', { ...mobile, radio: 'gprs', airplane: true }, '1'],
  ['android', { ...mobile, radio: 'edge' }, '1'],
  ['android', { ...mobile, radio: 'none', sim: false }, '1'],
  ['ios', { ...mobile, radio: 'edge' }, '0'],
  ['ios', { ...mobile, radio: 'none', airplane: true }, '0'],
  ['ios', { ...mobile, radio: '3g' }, '1'],
  ['ios', { ...mobile, radio: '5g' }, '1'],
])('%s with %j: %s', async (system, state, usable) => {
  Object.assign(phone, { system, state: async () => state })
  expect(await getNetwork()).toBe(usable === '1')
  expect(phone.store.jk_network_state).toBe(usable)
})

test.each([() => new Promise(() => {}), () => Promise.reject(new Error())])('no answer counts as usable', async state => {
  vi.useFakeTimers()
  Object.assign(phone, { state })
  const asked = getNetwork()
  await vi.runAllTimersAsync()
  expect(await asked).toBe(true)
})
