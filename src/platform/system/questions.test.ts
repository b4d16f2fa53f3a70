import { expect, test, vi } from 'vitest'
import { capture } from '../calls/capture'
import { locate } from '../places/position'
import { configure, type PhoneSettings } from '../settings'

vi.mock('./shell', () => ({ shell: 'android', plugins: async () => ({ grantOf: async () => 'unasked' }) }))
configure({} as PhoneSettings)

test('camera, microphone and position that are wanted at once are all had, though Android answers its latest question alone', async () => {
  vi.useFakeTimers()
  let answer: () => void
  const ask = (yes: () => void) => void (answer = yes)
  let isAllowed = false
  const getCurrentPosition = (found: (fix: object) => void) => {
    const tell = () => found({ coords: { latitude: 31, longitude: 120 } })
    if (isAllowed) return tell()
    ask(() => {
      isAllowed = true
      tell()
    })
  }
  const getUserMedia = (wish: object) => new Promise(resolve => ask(() => resolve({ getTracks: () => [Object.keys(wish)[0]] })))
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition }, mediaDevices: { getUserMedia } })

  const had = Promise.all([capture('video', {}), locate(), capture('audio', {})])
  for (let question = 0; question < 3; question++) {
    await vi.advanceTimersByTimeAsync(1000)
    answer!()
  }
  await vi.advanceTimersByTimeAsync(1000)
  expect(await had).toEqual(['video', expect.objectContaining({ lng: expect.any(Number) }), 'audio'])
})
