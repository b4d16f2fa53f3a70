/*
 * Runs the service timer with a phone clock that is hours behind the network's, from an unknown
 * service through a running one to an ended one. The mocked `useManualLoad` just stores what it
 * loads, so the offset comes from the timer's own code.
 */
import { effectScope, nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { useServiceTimer } from './serviceTimer'

vi.mock('@/api/networkTime', () => ({ networkTime: async () => new Date('2026-03-05T09:31:30').getTime() }))
vi.mock('@/platform/app')
vi.mock('@/platform/network')
vi.mock('@/platform/pages')
vi.mock('./requests', () => ({
  useManualLoad<T>(load: () => Promise<T>) {
    const record = ref<T>()
    return { record, reload: async () => void (record.value = await load()) }
  },
}))

test('a home visit is timed by the network’s clock as soon as its start is known, and the timer stops at its end', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-05T03:00:00') })
  const service = ref<{ start_time?: string; end_time?: string }>()
  const { serviceTime, isKnown: isTimeKnown } = effectScope().run(() => useServiceTimer(service))!
  expect([serviceTime.value, isTimeKnown.value]).toEqual([0, true])

  service.value = { start_time: '2026-03-05 09:30:00' }
  await nextTick()
  expect(isTimeKnown.value).toBe(false)
  await vi.advanceTimersByTimeAsync(10_000)
  // The network said 09:31:30 and ten seconds have passed: 09:31:40 minus 09:30:00 is 100 seconds.
  expect(serviceTime.value).toBe(100)

  service.value = { start_time: '2026-03-05 09:30:00', end_time: '2026-03-05 09:32:00' }
  await vi.advanceTimersByTimeAsync(60_000)
  expect(serviceTime.value).toBe(120)
})
