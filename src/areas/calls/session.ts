import { shallowReactive } from 'vue'
import { textOf } from '@/shared/texts'
import { tellHint } from './hints'

/**
 * `answering`: the worker has accepted the call, but the call service hasn't confirmed that yet. `declined`: the worker has
 * refused it, and that isn't confirmed yet.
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

/** What the app sends to the call service or the office. */
type Action = 'accept' | 'refuse' | 'endCall'
type Hint = Parameters<typeof tellHint>

interface Step {
  to: CallState
  actions?: Action[]
  hint?: Hint
}

const endedHint: Hint = ['通话已结束', 'success']
const brokenHint: Hint = ['通话异常', 'warn']
const end = (hint?: Hint, ...actions: Action[]): Step => ({ to: 'over', hint, actions })

const beforeTalking: Partial<Record<CallEvent, Step>> = {
  hangUp: { to: 'declined', actions: ['refuse', 'endCall'] },
  unshown: end(brokenHint, 'refuse'),
  replaced: end(),
  withdrawn: end(['主叫已取消呼叫邀请', 'warn']),
  failed: end(['主叫的呼叫邀请进程失败', 'error']),
  officeEnded: end(['对方已取消呼叫', 'success'], 'refuse'),
  officeIdle: end(['对方已取消呼叫', 'success'], 'refuse'),
  lost: end(brokenHint, 'refuse'),
  silent: end(brokenHint, 'refuse'),
}

/** The state machine of a call. Events that a state doesn't list are ignored. */
const steps: Record<CallState, Partial<Record<CallEvent, Step>>> = {
  ringing: { ...beforeTalking, answer: { to: 'answering', actions: ['accept'] } },
  answering: {
    ...beforeTalking,
    accepted: { to: 'talking' },
    officeTalks: { to: 'talking' },
    // The office hasn't received the acceptance, so the app sends that again.
    officeRings: { to: 'answering', actions: ['accept'] },
  },
  talking: {
    hangUp: end(endedHint, 'endCall'),
    replaced: end(),
    officeEnded: end(endedHint),
    officeIdle: end(brokenHint),
    broken: end(brokenHint),
  },
  declined: { refused: end(['拒绝呼叫邀请成功', 'success']) },
  over: {},
}

/** The events by the `state` of a `CallStateResult`. */
const officeStates: Record<string, CallEvent | undefined> = { 0: 'officeIdle', 1: 'officeRings', 2: 'officeTalks' }

/** Whether the call rings or is connected. */
export const isOn = (call?: CallSession): call is CallSession => !!call && !['declined', 'over'].includes(call.state)

export type CallSession = ReturnType<typeof openCallSession>

/** One call, from its first ring to its end. */
export function openCallSession(
  invitation: { id: number; peer: string; channel: string; voice: boolean },
  send: Record<Action | 'askState', () => void>,
) {
  const call = shallowReactive({ ...invitation, state: 'ringing' as CallState, dispatch, lineLost, lineBack, hear })
  let timer: ReturnType<typeof setTimeout> | undefined
  let isOffline = false

  function dispatch(event?: CallEvent) {
    const step = event && steps[call.state][event]
    if (!step) return
    call.state = step.to
    if (!isOn(call)) clearTimeout(timer)
    step.actions?.forEach(action => send[action]())
    if (step.hint) tellHint(...step.hint)
  }

  function lineLost() {
    if (isOffline) return
    isOffline = true
    dispatchLater(30_000, 'lost')
  }

  /** The office may have ended the call meanwhile, so the app asks for its state. */
  function lineBack() {
    if (!isOffline) return
    isOffline = false
    dispatchLater(10_000, 'silent')
    send.askState()
  }

  function dispatchLater(time: number, event: CallEvent) {
    clearTimeout(timer)
    timer = setTimeout(() => dispatch(event), time)
  }

  /** Handles a message from the caller. */
  function hear({ Cmd, state, Mode }: PeerMessage) {
    if (!isOffline) clearTimeout(timer)
    // The office can turn the video off, but never on.
    if (Cmd === 'SwitchAudio' || (Cmd === 'CallStateResult' && Number(Mode))) call.voice = true
    if (Cmd === 'EndCall') dispatch('officeEnded')
    if (Cmd === 'CallStateResult') dispatch(officeStates[textOf(state)])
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
