import { shallowRef } from 'vue'
import { acceptCall, refuseCall, sendToPeer, type Invitation } from '@/platform/calls/invitations'
import { open, stack } from '@/platform/pages'
import { notify } from '@/platform/system/push'
import { textOf } from '@/shared/texts'
import { tellHint } from './hints'
import { isOn, openCallSession, type CallSession, type PeerMessage } from './session'

const CALL_PAGE = '/pages/oldage_care/service/rtmPage'
const NOTICE = '收到后台管理员发起的视频通话'

/** The latest call from the office. */
export const call = shallowRef<CallSession>()

/** Mode of the latest invitation: 0 for video, 1 for audio only, `false` before the first one. */
let mode: 0 | 1 | false = false

/** Id of the latest invitation to a group call. The app refuses these. */
let groupCall: number | undefined

const sendMessage = (peer: string, message: PeerMessage, timeout?: number) => sendToPeer(peer, JSON.stringify(message), timeout)

/** In ms. How long the office waits for a worker who has lost the network. A hang-up needn't arrive later. */
const OFFICE_TIMEOUT = 30_000

export function hearInvitation(invitation: Invitation) {
  const { id, stage } = invitation
  if (stage === 'received') receive(invitation)
  else if (id === call.value?.id) call.value.dispatch(stage)
  else if (id === groupCall && stage === 'refused') tellHint('当前不支持多人呼叫，已拒绝', 'success')
}

/** Rings, unless the worker is busy with another caller or the invitation can't be used. */
function receive(invitation: Invitation) {
  const { id, peer } = invitation
  if (isOn(call.value) && call.value.peer !== peer)
    return refuseCall(invitation, JSON.stringify({ refuseId: peer, Reason: 'calling', Cmd: 'Calling' }))
  const { Mode, Conference, ChanId } = parsed<InvitationContent>(invitation.content)
  const channel = textOf(ChanId)
  if (!channel) return refuseCall(invitation)
  mode = textOf(Mode) === '0' ? 0 : 1
  if (Conference === true) return refuseGroup(invitation)
  call.value?.dispatch('replaced')
  const session = openCallSession(
    { id, peer, channel, voice: mode === 1 },
    {
      accept: () => {
        const response = { Mode: session.voice ? 1 : 0, Conference: false, UserData: '', SipData: '' }
        acceptCall(invitation, JSON.stringify(response))
      },
      refuse: () => refuseCall(invitation),
      endCall: () => sendMessage(peer, { Cmd: 'EndCall' }, OFFICE_TIMEOUT),
      askState: () => sendMessage(peer, { Cmd: 'CallState' }),
    },
  )
  call.value = session
  announceCall()
  if (!stack.value.includes(CALL_PAGE)) open(CALL_PAGE).catch(() => session.dispatch('unshown'))
}

function refuseGroup(invitation: Invitation) {
  groupCall = invitation.id
  setTimeout(() => refuseCall(invitation, JSON.stringify({ refuseId: invitation.peer })), 1500)
}

/** Shows a system notification, for when the app is in the background. With `type` 1 and no address, a tap just opens the app. */
const announceCall = () =>
  notify({ title: 'Morvane', text: NOTICE, payload: { title: 'Morvane', type: 1, message: NOTICE, source: 'LocalMSG' } })

/** Only messages from the caller change the call. */
export function hearMessage(peer: string, text: string) {
  const message = parsed<PeerMessage>(text)
  const session = isOn(call.value) && call.value.peer === peer ? call.value : undefined
  if (message.Cmd !== 'CallState') return session?.hear(message)
  const state = !session ? 0 : session.state === 'talking' ? 2 : 1
  sendMessage(peer, { Cmd: 'CallStateResult', state, Mode: mode })
}

interface InvitationContent {
  Mode: unknown
  /** Whether it is a group call. */
  Conference: unknown
  /** Name of the media channel. */
  ChanId: unknown
}

/** Gives an empty object if the text is no JSON. */
function parsed<T extends object>(text: string): Partial<T> {
  try {
    return Object(JSON.parse(text))
  } catch {
    return {}
  }
}
