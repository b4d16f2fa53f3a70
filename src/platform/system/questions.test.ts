/*
 * Imitates an Android web view that remembers only its newest permission question, and checks that
 * `inTurn` queues three simultaneous requests so that each gets its answer.
 */
import { expect, test, vi } from 'vitest'
import { capture } from '../calls/capture'
import { locate } from '../places/position'
import { configure, type PhoneSettings } from '../settings'

// `inTurn` queues calls only if `shell` is 'android'; otherwise it starts them at once.
vi.mock('./shell', () => ({ shell: 'android', plugins: async () => ({ grantOf: async () => 'unasked' }) }))
configure({} as PhoneSettings)

test('camera, microphone and position can be requested at the same time, though Android answers only its latest question', async () => {
  vi.useFakeTimers()
  let answer: () => void
  // A new question replaces the callback of an unanswered one, whose request would then stay
  // pending forever.
  const askUser = (yes: () => void) => void (answer = yes)
  let isAllowed = false
  const getCurrentPosition = (found: (fix: object) => void) => {
    const report = () => found({ coords: { latitude: 31, longitude: 120 } })
    if (isAllowed) return report()
    askUser(() => {
      isAllowed = true
      report()
    })
  }
  const getUserMedia = (wish: object) =>
    new Promise(resolve => askUser(() => resolve({ getTracks: () => [Object.keys(wish)[0]] })))
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition }, mediaDevices: { getUserMedia } })

  const results = Promise.all([capture('video', {}), locate(), capture('audio', {})])
  for (let question = 0; question < 3; question++) {
    // Gives the queue time to ask its next question; otherwise `answer` would still be the
    // previous callback, or unset in the first round.
    await vi.advanceTimersByTimeAsync(1000)
    answer!()
  }
  await vi.advanceTimersByTimeAsync(1000)
  expect(await results).toEqual(['video', expect.objectContaining({ lng: expect.any(Number) }), 'audio'])
})
