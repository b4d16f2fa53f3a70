import { beforeEach, expect, test, vi } from 'vitest'
import { hint } from './hints'
import { openSession, type CallEvent, type CallState } from './session'

const told: string[] = []
const orders = {
  accept: () => told.push('accept'),
  refuse: () => told.push('refuse'),
  endCall: () => told.push('endCall'),
  askState: () => told.push('askState'),
}
const ring = (voice = false) => openSession({ id: 1, peer: 'office', channel: '7', voice }, orders)

vi.useFakeTimers()
beforeEach(() => {
  vi.advanceTimersByTime(5000)
  told.length = 0
})

const cases: [events: CallEvent[], ends: CallState, tells: string, says?: string][] = [
  [['answer', 'accepted'], 'talking', 'accept'],
  [['answer', 'accepted', 'hangUp'], 'over', 'accept endCall', '通话已结束'],
  [['answer', 'accepted', 'officeEnded', 'hangUp'], 'over', 'accept', '通话已结束'],
  [['answer', 'accepted', 'officeIdle'], 'over', 'accept', '通话异常'],
  [['answer', 'accepted', 'broken'], 'over', 'accept', '通话异常'],
  [['answer', 'accepted', 'officeTalks', 'failed', 'withdrawn', 'silent'], 'talking', 'accept'],
  [['answer', 'answer', 'officeTalks'], 'talking', 'accept'],
  [['answer', 'officeRings', 'accepted'], 'talking', 'accept accept'],
  [['answer', 'hangUp', 'accepted'], 'declined', 'accept refuse endCall'],
  [['hangUp', 'hangUp', 'refused'], 'over', 'refuse endCall', '拒绝呼叫邀请成功'],
  [['accepted', 'officeTalks', 'officeRings', 'broken'], 'ringing', ''],
  [['officeEnded', 'withdrawn', 'refused'], 'over', 'refuse', '对方已取消呼叫'],
  [['withdrawn', 'officeEnded', 'answer'], 'over', '', '主叫已取消呼叫邀请'],
  [['failed'], 'over', '', '主叫的呼叫邀请进程失败'],
  [['silent'], 'over', 'refuse', '通话异常'],
  [['replaced', 'hangUp'], 'over', ''],
]

test.each(cases)('%s ends as %s', (events, ends, tells, says) => {
  const call = ring()
  events.forEach(event => call.happens(event))
  expect([call.state, told.join(' '), hint.value?.lines[0]]).toEqual([ends, tells, says])
})

test('a call outlives a short loss of its line, and then asks whether the office is still there', () => {
  const call = ring()
  call.lineLost()
  vi.advanceTimersByTime(20_000)
  call.lineLost()
  vi.advanceTimersByTime(9_000)
  call.lineBack()
  vi.advanceTimersByTime(9_000)
  call.hear({ Cmd: 'CallStateResult', state: 1, Mode: 0 })
  vi.advanceTimersByTime(60_000)
  expect([call.state, told]).toEqual(['ringing', ['askState']])

  call.lineLost()
  call.lineBack()
  vi.advanceTimersByTime(10_000)
  expect([call.state, told.at(-1)]).toEqual(['over', 'refuse'])
})

test('a line that stays away for 30 seconds ends a call that rings, and none that runs', () => {
  const [rings, runs] = [ring(), ring()]
  runs.happens('answer')
  runs.happens('accepted')
  for (const call of [rings, runs]) call.lineLost()
  vi.advanceTimersByTime(30_000)
  expect([rings.state, runs.state, hint.value?.lines]).toEqual(['over', 'talking', ['通话异常']])
})

test('an answer that makes no sense ends no call', () => {
  const call = ring()
  for (const state of [null, undefined, '', [], {}, 7]) call.hear({ Cmd: 'CallStateResult', state, Mode: null })
  expect([call.state, call.voice, told]).toEqual(['ringing', false, []])
})

test('the office can turn the camera off, and never on', () => {
  const [seen, heard] = [ring(), ring(true)]
  seen.hear({ Cmd: 'CallStateResult', state: 1, Mode: 0 })
  heard.hear({ Cmd: 'CallStateResult', state: 1, Mode: 0 })
  expect([seen.voice, heard.voice]).toEqual([false, true])
  seen.hear({ Cmd: 'SwitchAudio' })
  expect(seen.voice).toBe(true)
})
