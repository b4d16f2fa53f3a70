import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useFaceMatch } from './faces'

const asked = vi.hoisted(() => ({ bodies: [] as string[], answers: [] as unknown[] }))
vi.mock('@/api/http', () => ({ $api: {} }))
vi.mock('@/api/server', () => ({
  async askServer(_: string, { body }: { body: string }) {
    asked.bodies.push(body)
    const answer = asked.answers.shift()
    return answer ? { status: 200, body: answer } : { status: 0, body: {} }
  },
}))
vi.mock('@/settings', () => ({ baseUrl: 'https://city.test/platform/', faceMatch: 'https://faces.test/match' }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

async function match(reference: string, ...answers: unknown[]) {
  Object.assign(asked, { bodies: [], answers })
  const found = useFaceMatch()('access', '/9j/photo', reference)
  await vi.runAllTimersAsync()
  return found
}

const alike = (score: unknown) => ({ error_code: 0, result: { score } })
const fault = (error_code: unknown) => ({ error_code })
const busy = fault(18)

test.each([
  ['enough', [alike(70)], 'alike'],
  ['too little', [alike('69.9')], 'unlike'],
  ['a first fault', [fault('223114')], { fault: '人脸模糊，拍摄时请不要晃动手机' }],
  ['an unknown fault', [fault(6)], { fault: '人脸认证失败,请重试' }],
  ['an answer without a score', [alike(undefined)], { fault: '人脸认证失败,请重试' }],
  ['a fault after too many requests', [busy, fault(222202)], 'unmatched'],
  ['too many requests for a while', [busy, busy, alike(88)], 'alike'],
  ['too many requests for good', [busy, busy, busy, busy, alike(88)], 'unmatched'],
  ['no answer', [], undefined],
])('%s', async (_, answers, found) => expect(await match('/9j/known', ...answers)).toEqual(found))

test.each([
  ['upload/elders/3.png', 'https://city.test/platform/upload/elders/3.png', 'URL'],
  ['https://pictures.test/3', 'https://pictures.test/3', 'URL'],
  ['/9j/4AAQ', '/9j/4AAQ', 'BASE64'],
])('the face that is known as %s', async (known, image, image_type) => {
  await match(known, alike(90))
  expect(JSON.parse(asked.bodies[0])).toEqual([
    { image: '/9j/photo', image_type: 'BASE64', face_type: 'LIVE', liveness_control: 'LOW' },
    { image, image_type, face_type: 'LIVE', liveness_control: 'LOW' },
  ])
})
