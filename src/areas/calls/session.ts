import { shallowReactive } from 'vue'
import { textOf } from '@/shared/texts'
import { tellHint } from './hints'

/**
 * `answering`: the worker has taken the call, and the service hasn't said yet that the office knows. `declined`: the same for
 * one that the worker has refused.
 */
export type CallState = 'ringing' | 'answering' | 'talking' | 'declined' | 'over'

export type CallEvent =
  /** The worker, or whatever closes the call's page. */
  | 'answer'
  | 'hangUp'
  /** The call's page couldn't open; the office has called again. */
  | 'unshown'
  | 'replaced'
  /** The call service, about the invitation. */
  | 'accepted'
  | 'refused'
  | 'withdrawn'
  | 'failed'
  /** The office, which has hung up, knows of no call, still waits for an answer, or is in the call. */
  | 'officeEnded'
  | 'officeIdle'
  | 'officeRings'
  | 'officeTalks'
  /** Before the call runs: the line is gone for too long, or the office says nothing after it has come back. */
  | 'lost'
  | 'silent'
  /** Picture or sound can't be had any more. */
  | 'broken'

type Order = 'accept' | 'refuse' | 'endCall'
type Hint = Parameters<typeof tellHint>

interface Step {
  to: CallState
  tells?: Order[]
  says?: Hint
}

const ended: Hint = ['通话已结束', 'success']
const broken: Hint = ['通话异常', 'warn']
const over = (says?: Hint, ...tells: Order[]): Step => ({ to: 'over', says, tells })

const beforeTalking: Partial<Record<CallEvent, Step>> = {
  hangUp: { to: 'declined', tells: ['refuse', 'endCall'] },
  unshown: over(broken, 'refuse'),
  replaced: over(),
  withdrawn: over(['主叫已取消呼叫邀请', 'warn']),
  failed: over(['主叫的呼叫邀请进程失败', 'error']),
  officeEnded: over(['对方已取消呼叫', 'success'], 'refuse'),
  officeIdle: over(['对方已取消呼叫', 'success'], 'refuse'),
  lost: over(broken, 'refuse'),
  silent: over(broken, 'refuse'),
}

/** All that can happen to a call. What a state doesn't name changes nothing. */
const steps: Record<CallState, Partial<Record<CallEvent, Step>>> = {
  ringing: { ...beforeTalking, answer: { to: 'answering', tells: ['accept'] } },
  answering: {
    ...beforeTalking,
    accepted: { to: 'talking' },
    officeTalks: { to: 'talking' },
    // The answer got lost.
    officeRings: { to: 'answering', tells: ['accept'] },
  },
  talking: {
    hangUp: over(ended, 'endCall'),
    replaced: over(),
    officeEnded: over(ended),
    officeIdle: over(broken),
    broken: over(broken),
  },
  declined: { refused: over(['拒绝呼叫邀请成功', 'success']) },
  over: {},
}

/** As a `CallStateResult` gives them. */
const officeStates: Record<string, CallEvent | undefined> = { 0: 'officeIdle', 1: 'officeRings', 2: 'officeTalks' }

/** It rings or runs: the worker is busy, and the call has its page. */
export const isOn = (call?: CallSession): call is CallSession => !!call && !['declined', 'over'].includes(call.state)

export type CallSession = ReturnType<typeof openSession>

/** One call, from its first ring to its end. */
export function openSession(
  invitation: { id: number; peer: string; channel: string; voice: boolean },
  orders: Record<Order | 'askState', () => void>,
) {
  const call = shallowReactive({ ...invitation, state: 'ringing' as CallState, happens, lineLost, lineBack, hear })
  let waiting: ReturnType<typeof setTimeout> | undefined
  let away = false

  function happens(event?: CallEvent) {
    const step = event && steps[call.state][event]
    if (!step) return
    call.state = step.to
    if (!isOn(call)) clearTimeout(waiting)
    step.tells?.forEach(order => orders[order]())
    if (step.says) tellHint(...step.says)
  }

  function lineLost() {
    if (away) return
    away = true
    expect('lost', 30_000)
  }

  /** The office may have ended the call meanwhile, so it is asked. */
  function lineBack() {
    if (!away) return
    away = false
    expect('silent', 10_000)
    orders.askState()
  }

  function expect(event: CallEvent, time: number) {
    clearTimeout(waiting)
    waiting = setTimeout(() => happens(event), time)
  }

  /** A message of the office that calls. */
  function hear({ Cmd, state, Mode }: PeerMessage) {
    if (!away) clearTimeout(waiting)
    // Nobody but the worker turns the camera on.
    if (Cmd === 'SwitchAudio' || (Cmd === 'CallStateResult' && Number(Mode))) call.voice = true
    if (Cmd === 'EndCall') happens('officeEnded')
    if (Cmd === 'CallStateResult') happens(officeStates[textOf(state)])
  }

  return call
}

/** What the office's side and the worker's tell each other. */
export interface PeerMessage {
  Cmd?: unknown
  /** Of a `CallStateResult`: 0 idle, 1 ringing, 2 in the call. */
  state?: unknown
  /** 0: with picture. */
  Mode?: unknown
}
