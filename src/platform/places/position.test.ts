/*
 * Runs `locate` against a stubbed `navigator`, whose `getCurrentPosition` answers at once through
 * one of its two callbacks. Each test installs its own stub, and `afterEach` takes it away again.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { locate } from './position'
import { configure, type PhoneSettings } from '../settings'

configure({} as PhoneSettings)
afterEach(() => vi.unstubAllGlobals())

test('the phone’s GPS position is converted to the map’s coordinates', async () => {
  const coords = { latitude: 31, longitude: 120 }
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: (found: (fix: object) => void) => found({ coords }) } })
  const { lng, lat } = await locate()
  // The fix at 120, 31 moves by about +0.004745° in longitude and -0.002165° in latitude.
  expect(lng).toBeCloseTo(120.004745, 5)
  expect(lat).toBeCloseTo(30.997835, 5)
})

test('a refused permission and a phone without location service are reported as different errors', async () => {
  const refuse = (_: unknown, failed: (fault: object) => void) => failed({ message: 'denied' })
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: refuse } })
  await expect(locate()).rejects.toMatchObject({ code: 'position' })
  // Without `geolocation`, `locate` rejects before any search begins.
  vi.stubGlobal('navigator', {})
  await expect(locate()).rejects.toMatchObject({ code: 'unavailable' })
})
