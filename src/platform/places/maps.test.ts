/*
 * Checks how map answers become points and places, with `fetch` stubbed to return chosen JSON.
 * Unusable coordinates make a single lookup reject, but only shorten a list of suggestions.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { pointOf, suggestPlaces } from './maps'
import { configure, type PhoneSettings } from '../settings'

// Without a service address, each request would reject with `unavailable` before reaching `fetch`.
configure({ map: { service: 'https://map.test/', key: 'k' } } as PhoneSettings)
afterEach(() => vi.unstubAllGlobals())

const stubAnswer = (answer: object) => vi.stubGlobal('fetch', async () => new Response(JSON.stringify(answer)))
const stubPoints = (geocodes: unknown) => stubAnswer({ geocodes })

test('an address that the map has no point for is reported as missing', async () => {
  stubPoints([{ location: '120.004745,30.997835' }])
  expect(await pointOf('云杉路18号')).toEqual({ lng: 120.004745, lat: 30.997835 })
  // A point needs two numbers joined by a comma, so "120.1" alone fails.
  for (const unusable of [null, [], [{ location: [] }], [{ location: '120.1' }], [{ location: 'x,y' }]]) {
    stubPoints(unusable)
    await expect(pointOf('云杉路18号')).rejects.toMatchObject({ code: 'missing' })
  }
})

test('suggestions without a point on the map are left out', async () => {
  const near = { lng: 120, lat: 31 }
  stubAnswer({ tips: [{ name: '澄湾步道', address: '澄湾路', location: '120.1,31.2' }, { name: '公交1路', location: [] }, null] })
  expect(await suggestPlaces('澄湾', near)).toEqual([{ name: '澄湾步道', address: '澄湾路', lng: 120.1, lat: 31.2 }])
  // Only status "0" rejects; a missing list gives no suggestions.
  stubAnswer({ status: '1' })
  expect(await suggestPlaces('澄湾', near)).toEqual([])
})
