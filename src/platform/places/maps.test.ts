import { afterEach, expect, test, vi } from 'vitest'
import { pointOf } from './maps'
import { configure, type PhoneSettings } from '../settings'

configure({ map: { service: 'https://map.test/', key: 'k' } } as PhoneSettings)
afterEach(() => vi.unstubAllGlobals())

const answer = (geocodes: unknown) => vi.stubGlobal('fetch', async () => new Response(JSON.stringify({ geocodes })))

test('an address has a point only where the map gives one', async () => {
  answer([{ location: '120.004745,30.997835' }])
  expect(await pointOf('云杉路18号')).toEqual({ lng: 120.004745, lat: 30.997835 })
  for (const odd of [null, [], [{ location: [] }], [{ location: '120.1' }], [{ location: 'x,y' }]]) {
    answer(odd)
    await expect(pointOf('云杉路18号')).rejects.toMatchObject({ code: 'missing' })
  }
})
