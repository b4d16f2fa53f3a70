/*
 * Drives `useMedia` through whole calls without a real channel: the mocked `join` keeps its
 * `onChange` in `report`, and each case feeds that with channel changes and fake seconds. The
 * hints are then compared in order, along with how often `onBroken` ran. `useMedia` runs in a new
 * effect scope for each test, which stands in for the component that unmounts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { Change } from '@/platform/calls/channel'
import { useMedia } from './media'

const hints: string[] = []
let report: (change: Change) => void
// Joins the lines at once, because `useMedia` passes its own `earlyProblems` array and adds to it
// later, which would change a hint kept by reference.
vi.mock('./hints', () => ({ tellHint: (text: string | string[]) => hints.push([text].flat().join()) }))
vi.mock('@/platform/storage', () => ({ read: () => '13800000003' }))
vi.mock('@/platform/calls/channel', () => ({ join: (_: object, onChange: typeof report) => (report = onChange) }))

const onBroken = vi.fn()
let page = effectScope()

beforeEach(() => {
  // Must come before `useMedia`, which starts a 10-second timeout as soon as it runs.
  vi.useFakeTimers()
  hints.length = 0
  onBroken.mockClear()
  page = effectScope()
  page.run(() => useMedia({ channel: '1', voice: false }, onBroken))
})
afterEach(() => vi.useRealTimers())

type Step = Change | Change['what'] | number

/** A number is a time in seconds, which passes. */
function go(steps: Step[]) {
  for (const step of steps)
    if (typeof step === 'number') vi.advanceTimersByTime(step * 1000)
    else report(typeof step === 'string' ? ({ what: step } as Change) : step)
}

const officeLost: Change = { what: 'left', reason: 1 }
const officeHungUp: Change = { what: 'left', reason: 0 }
const workerOffline: Change = { what: 'connection', state: 4, reason: 2 }
const workerBack: Change = { what: 'connection', state: 3, reason: 1 }
const reconnecting = expect.stringContaining('重新建立网络连接中')
const noMicrophone: Change = { what: 'error', code: 9 }
const noCamera: Change = { what: 'error', code: 1501 }

/**
 * The seconds lie close to the limits in `useMedia`. After `entered`, 10 s bring the hint and 2 s
 * more the end, so an office that joins after 11 s still saves the call, while 12 s end it.
 */
const cases: [what: string, steps: Step[], shown: string[], ends: boolean][] = [
  ['the channel can’t be entered', [10], [], true],
  ['the office joins after 9 s', ['entered', 9, 'joined', 60], ['连接成功'], false],
  ['the office joins after 11 s', ['entered', 11, 'joined', 60], ['对方网络异常', '连接成功'], false],
  ['the office never joins', ['entered', 12], ['对方网络异常'], true],
  [
    'the office is gone for 9 s',
    ['entered', 'joined', officeLost, 9, 'joined', 60],
    ['连接成功', '对方网络异常', '连接成功'],
    false,
  ],
  ['the office is gone for good', ['entered', 'joined', officeLost, 10], ['连接成功', '对方网络异常'], true],
  [
    'the worker is offline for 29 s',
    ['entered', 'joined', workerOffline, 29, workerBack, 'entered', 'joined', 60],
    ['连接成功', reconnecting, '连接成功'],
    false,
  ],
  ['the worker is offline for good', ['entered', 'joined', workerOffline, 30], ['连接成功', reconnecting], true],
  ['the office has hung up, and its message got lost', ['entered', 'joined', officeHungUp, 10], ['连接成功'], true],
  ['the office has hung up, and its message may still come', ['entered', 'joined', officeHungUp, 9], ['连接成功'], false],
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
]
for (const [what, steps, shown, ends] of cases)
  test(`a call ${ends ? 'ends' : 'goes on'} when ${what}`, () => {
    go(steps)
    expect(hints).toEqual(shown)
    // `Number(true)` is 1, so ending a call twice fails too.
    expect(onBroken).toHaveBeenCalledTimes(Number(ends))
  })

// The timeout from `entered` has 5 s left here and would fire within the next 60 s.
test('closing the page clears the timeout', () => {
  go(['entered', 5])
  page.stop()
  go([60])
  expect(onBroken).not.toHaveBeenCalled()
})
