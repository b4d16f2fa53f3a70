import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useFaceMatch } from './faces'

/** The requests that the face service gets, and the answers that it is to give. */
const service = vi.hoisted(() => ({ bodies: [] as string[], answers: [] as unknown[] }))
vi.mock('@/api/http', () => ({ $api: {} }))
vi.mock('@/api/server', () => ({
  async askServer(_: string, { body }: { body: string }) {
    service.bodies.push(body)
    const answer = service.answers.shift()
    return answer ? { status: 200, body: answer } : { status: 0, body: {} }
  },
}))
vi.mock('@/settings', () => ({ baseUrl: 'https://city.test/platform/', faceMatch: 'https://faces.test/match' }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

/** Compares a photo with the portrait. JPEGs in Base64 begin with "/9j/". */
async function match(portrait: string, ...answers: unknown[]) {
  Object.assign(service, { bodies: [], answers })
  const found = useFaceMatch()('access', '/9j/photo', portrait)
  await vi.runAllTimersAsync()
  return found
}

const scored = (score: unknown) => ({ error_code: 0, result: { score } })
const fault = (error_code: unknown) => ({ error_code })
const overloaded = fault(18)

test.each([
  ['a score of 70', [scored(70)], 'alike'],
  ['a score below 70', [scored('69.9')], 'unlike'],
  ['a known fault', [fault('223114')], { fault: '人脸模糊，拍摄时请不要晃动手机' }],
  ['an unknown fault', [fault(6)], { fault: '人脸认证失败,请重试' }],
  ['an answer without a score', [scored(undefined)], { fault: '人脸认证失败,请重试' }],
  ['a fault after an overload', [overloaded, fault(222202)], 'uncompared'],
  ['a score after two overloads', [overloaded, overloaded, scored(88)], 'alike'],
  ['only overloads', [overloaded, overloaded, overloaded, overloaded, scored(88)], 'uncompared'],
  ['no answer', [], undefined],
])('a comparison that gets %s', async (_, answers, found) => expect(await match('/9j/known', ...answers)).toEqual(found))

test.each([
  ['upload/elders/3.png', 'https://city.test/platform/upload/elders/3.png', 'URL'],
  ['https://pictures.test/3', 'https://pictures.test/3', 'URL'],
  ['/9j/4AAQ', '/9j/4AAQ', 'BASE64'],
])('the portrait %s is sent as %s, of the type %s', async (portrait, image, image_type) => {
  await match(portrait, scored(90))
  expect(JSON.parse(service.bodies[0])).toEqual([
    { image: '/9j/photo', image_type: 'BASE64', face_type: 'LIVE', liveness_control: 'LOW' },
    { image, image_type, face_type: 'LIVE', liveness_control: 'LOW' },
  ])
})
