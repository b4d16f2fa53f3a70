import { expect, test, vi } from 'vitest'
import { configure, type PhoneSettings } from '@/platform/settings'
import { storePosition } from './steps'
import { changeVisit, type OfflineServiceRecord } from './visits'

vi.mock('./visits', () => ({ changeVisit: vi.fn(async () => {}), storedVisit: (visit: object) => visit }))
vi.mock('@/api/permissions')
configure({} as PhoneSettings)

test('a visit gets the phone’s last known position if no new one can be found', async () => {
  vi.useFakeTimers()
  const coords = { latitude: 31, longitude: 120 }
  const getCurrentPosition = (found: (fix: object) => void, failed: (fault: object) => void, how: PositionOptions) =>
    how.maximumAge ? found({ coords }) : setTimeout(failed, how.timeout, { message: 'timeout' })
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
  const visit = {} as OfflineServiceRecord
  const stored = storePosition(visit, 'start_point')
  await vi.advanceTimersByTimeAsync(15_000)
  await stored
  // The phone's position, converted from WGS-84 to GCJ-02.
  expect(changeVisit).toHaveBeenCalledWith(visit, { start_point: expect.stringMatching(/^120\.0047\d*,30\.9978\d*$/) })
})
