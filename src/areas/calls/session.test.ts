/*
 * Runs call sessions through events, network losses and office messages, with `send` replaced by
 * functions that note each action in `sent`. A test then compares the state reached, the actions
 * in their order and sometimes the hint. The hints module is the real one, so its current hint is
 * shared by all tests here, and time is faked for the whole file.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { hint } from './hints'
import { openCallSession, type CallEvent, type CallState } from './session'

const sent: string[] = []
const send = {
  accept: () => sent.push('accept'),
  refuse: () => sent.push('refuse'),
  endCall: () => sent.push('endCall'),
  askState: () => sent.push('askState'),
}
const ring = (voice = false) => openCallSession({ id: 1, peer: 'office', channel: '7', voice }, send)
/** The office answers that it is still ringing, with video. */
const stillRinging = { Cmd: 'CallStateResult', state: 1, Mode: 0 }

vi.useFakeTimers()
beforeEach(() => {
  // A hint goes after 3 s by default, so 5 s remove the one from the previous test. `sent` is
  // emptied afterwards, which also drops what a leftover timer may have sent.
  vi.advanceTimersByTime(5000)
  sent.length = 0
})

/**
 * Events that the current state doesn't list must change nothing. In `answer`, `hangUp`,
 * `accepted`, the late `accepted` meets `declined`, which lists `refused` alone, so the call stays
 * declined. Without a fourth entry, no hint may show.
 */
const cases: [events: CallEvent[], state: CallState, actions: string, hint?: string][] = [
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

test.each(cases)('after %s a call is %s', (events, state, actions, text) => {
  const call = ring()
  events.forEach(event => call.dispatch(event))
  expect([call.state, sent.join(' '), hint.value?.lines[0]]).toEqual([state, actions, text])
})

test('a call survives a short loss of the network, and then asks whether the office is still there', () => {
  const call = ring()
  call.lineLost()
  vi.advanceTimersByTime(20_000)
  // Ignored, as the session already counts as offline. The 30 s still run from the first loss, and
  // the line is back at 29 s.
  call.lineLost()
  vi.advanceTimersByTime(9_000)
  call.lineBack()
  vi.advanceTimersByTime(9_000)
  // Stops the 10 s wait that `lineBack` started. The event itself, `officeRings`, has no step in
  // `ringing`.
  call.hear(stillRinging)
  vi.advanceTimersByTime(60_000)
  expect([call.state, sent]).toEqual(['ringing', ['askState']])

  // This time no answer comes, so `silent` ends the call after 10 s and refuses the invitation.
  call.lineLost()
  call.lineBack()
  vi.advanceTimersByTime(10_000)
  expect([call.state, sent.at(-1)]).toEqual(['over', 'refuse'])
})

// Both sessions dispatch `lost`, but `talking` has no step for it.
test('30 seconds without a network end a call that rings, but none that is connected', () => {
  const [ringing, talking] = [ring(), ring()]
  talking.dispatch('answer')
  talking.dispatch('accepted')
  for (const call of [ringing, talking]) call.lineLost()
  vi.advanceTimersByTime(30_000)
  expect([ringing.state, talking.state, hint.value?.lines]).toEqual(['over', 'talking', ['通话异常']])
})

test('a malformed answer from the office doesn’t end the call', () => {
  const call = ring()
  // None of these states leads to an event, so `dispatch` gets `undefined` and returns.
  // `Number(null)` is 0, which leaves the video on.
  for (const state of [null, undefined, '', [], {}, 7]) call.hear({ Cmd: 'CallStateResult', state, Mode: null })
  expect([call.state, call.voice, sent]).toEqual(['ringing', false, []])
})

test('the office can turn the camera off, and never on', () => {
  const [videoCall, voiceCall] = [ring(), ring(true)]
  videoCall.hear(stillRinging)
  voiceCall.hear(stillRinging)
  expect([videoCall.voice, voiceCall.voice]).toEqual([false, true])
  videoCall.hear({ Cmd: 'SwitchAudio' })
  expect(videoCall.voice).toBe(true)
})
