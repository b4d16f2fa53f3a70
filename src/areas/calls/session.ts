import { shallowReactive } from 'vue'
import { textOf } from '@/shared/texts'
import { tellHint } from './hints'

/**
 * `answering`: the worker has accepted the call, but the call service hasn't confirmed that yet. `declined`: the worker has refused
 * it, and that isn't confirmed yet.
 */
export type CallState = 'ringing' | 'answering' | 'talking' | 'declined' | 'over'

export type CallEvent =
  /** From the worker. Closing the call's page counts as `hangUp`. */
  | 'answer'
  | 'hangUp'
  /** The call's page couldn't open. */
  | 'unshown'
  /** The office has called again. */
  | 'replaced'
  /** From the call service, about the invitation. */
  | 'accepted'
  | 'refused'
  | 'withdrawn'
  | 'failed'
  /** The office has hung up, knows of no call, is still ringing, or is in the call. */
  | 'officeEnded'
  | 'officeIdle'
  | 'officeRings'
  | 'officeTalks'
  /** Before the call is connected: the network was gone for too long. */
  | 'lost'
  /** Before the call is connected: the network is back, but the office doesn't answer. */
  | 'silent'
  /** The media connection has failed for good. */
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

/** The state machine of a call. Events that a state doesn't list are ignored. */
const steps: Record<CallState, Partial<Record<CallEvent, Step>>> = {
  ringing: { ...beforeTalking, answer: { to: 'answering', tells: ['accept'] } },
  answering: {
    ...beforeTalking,
    accepted: { to: 'talking' },
    officeTalks: { to: 'talking' },
    // The office hasn't received the acceptance, so it is sent again.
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

/** By the `state` of a `CallStateResult`. */
const officeStates: Record<string, CallEvent | undefined> = { 0: 'officeIdle', 1: 'officeRings', 2: 'officeTalks' }

/** Whether the call rings or is connected. */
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
    happensIn(30_000, 'lost')
  }

  /** The office may have ended the call meanwhile, so it is asked. */
  function lineBack() {
    if (!away) return
    away = false
    happensIn(10_000, 'silent')
    orders.askState()
  }

  function happensIn(time: number, event: CallEvent) {
    clearTimeout(waiting)
    waiting = setTimeout(() => happens(event), time)
  }

  /** Handles a message from the caller. */
  function hear({ Cmd, state, Mode }: PeerMessage) {
    if (!away) clearTimeout(waiting)
    // The office can turn the video off, but never on.
    if (Cmd === 'SwitchAudio' || (Cmd === 'CallStateResult' && Number(Mode))) call.voice = true
    if (Cmd === 'EndCall') happens('officeEnded')
    if (Cmd === 'CallStateResult') happens(officeStates[textOf(state)])
  }

  return call
}

/** A message between the office and the app. */
export interface PeerMessage {
  Cmd?: unknown
  /** Of a `CallStateResult`: 0 idle, 1 ringing, 2 in the call. */
  state?: unknown
  /** 0: video, 1: audio only. */
  Mode?: unknown
}
