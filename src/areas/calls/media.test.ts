import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { Change } from '@/platform/calls/channel'
import { useMedia } from './media'

const told: string[] = []
let happens: (change: Change) => void
vi.mock('./hints', () => ({ tellHint: (text: string | string[]) => told.push([text].flat().join()) }))
vi.mock('@/platform/storage', () => ({ read: () => '13800000003' }))
vi.mock('@/platform/calls/channel', () => ({ join: (_: object, tell: typeof happens) => (happens = tell) }))

const broken = vi.fn()
let page = effectScope()

beforeEach(() => {
  vi.useFakeTimers()
  told.length = 0
  broken.mockClear()
  page = effectScope()
  page.run(() => useMedia({ channel: '1', voice: false }, broken))
})
afterEach(() => vi.useRealTimers())

type Step = Change | Change['what'] | number

/** Numbers let so many seconds pass. */
function go(steps: Step[]) {
  for (const step of steps)
    if (typeof step === 'number') vi.advanceTimersByTime(step * 1000)
    else happens(typeof step === 'string' ? ({ what: step } as Change) : step)
}

const lost: Change = { what: 'left', reason: 1 }
const hungUp: Change = { what: 'left', reason: 0 }
const away: Change = { what: 'connection', state: 4, reason: 2 }
const back: Change = { what: 'connection', state: 3, reason: 1 }
const cutOff = expect.stringContaining('重新建立网络连接中')
const noMicrophone: Change = { what: 'error', code: 9 }
const noCamera: Change = { what: 'error', code: 1501 }

test.each<[what: string, steps: Step[], told: string[], broken: boolean]>([
  ['the channel can’t be entered', [10], [], true],
  ['the office joins after 9 s', ['entered', 9, 'joined', 60], ['连接成功'], false],
  ['the office joins after 11 s', ['entered', 11, 'joined', 60], ['对方网络异常', '连接成功'], false],
  ['the office never joins', ['entered', 12], ['对方网络异常'], true],
  ['the office is gone for 9 s', ['entered', 'joined', lost, 9, 'joined', 60], ['连接成功', '对方网络异常', '连接成功'], false],
  ['the office is gone for good', ['entered', 'joined', lost, 10], ['连接成功', '对方网络异常'], true],
  [
    'the worker is offline for 29 s',
    ['entered', 'joined', away, 29, back, 'entered', 'joined', 60],
    ['连接成功', cutOff, '连接成功'],
    false,
  ],
  ['the worker is offline for good', ['entered', 'joined', away, 30], ['连接成功', cutOff], true],
  ['the office has hung up, and its message got lost', ['entered', 'joined', hungUp, 10], ['连接成功'], true],
  ['the office has hung up, and its message may still come', ['entered', 'joined', hungUp, 9], ['连接成功'], false],
  [
    'microphone and camera are missing',
    [noMicrophone, noCamera, 'entered', 'joined', 60],
    [
      expect.stringContaining('音视频'),
      expect.stringMatching(/音视频.*,.*摄像头/),
      expect.stringMatching(/连接成功,.*音视频.*,.*摄像头/),
    ],
    false,
  ],
])('during a call %s', (_, steps, hints, over) => {
  go(steps)
  expect(told).toEqual(hints)
  expect(broken).toHaveBeenCalledTimes(Number(over))
})

test('closing the page clears the timeout', () => {
  go(['entered', 5])
  page.stop()
  go([60])
  expect(broken).not.toHaveBeenCalled()
})
