import type { WebSocket } from 'ws'
import type { Invitation, LineMessage } from '@/platform/calls/invitations'
import { Connections, say } from './talk'

/** What a user's phone or page sends. */
interface Sent extends LineMessage {
  invite?: { peer: string; content: string }
}

interface Ringing {
  id: number
  caller: string
  callee: string
  content: string
  timeout?: ReturnType<typeof setTimeout>
}

const online = new Connections()
const ringing = new Map<number, Ringing>()
let latestId = 0

/** Signalling of the call service: messages and invitations between users who are online. */
export function line(socket: WebSocket, { app: appId, user }: Record<string, string>) {
  online.enter(user, socket, appId)
  // Tells the user's phone or page that it is connected.
  say(socket, {})
  socket.on('message', data => {
    const { message, invite, invitation } = JSON.parse(String(data)) as Sent
    if (message) say(online.get(message.peer), { message: { ...message, peer: user } })
    if (invite) ring({ id: ++latestId, caller: user, callee: invite.peer, content: invite.content })
    if (invitation) settle(user, invitation)
  })
}

function ring(call: Ringing) {
  if (!online.has(call.callee)) return tell(call, 'failed')
  ringing.set(call.id, call)
  call.timeout = setTimeout(() => end(call, 'failed'), 60_000)
  tell(call, 'received')
}

/** The callee accepts or refuses, or the caller withdraws. An invitation that is over already counts as failed. */
function settle(user: string, { id, stage, response, ...rest }: Invitation) {
  const call = ringing.get(id)
  if (call && user === (stage === 'withdrawn' ? call.caller : call.callee)) end(call, stage, response)
  else say(online.get(user), { invitation: { ...rest, id, stage: 'failed', response: '' } })
}

function end(call: Ringing, stage: Invitation['stage'], response?: string) {
  clearTimeout(call.timeout)
  ringing.delete(call.id)
  tell(call, stage, response)
}

function tell({ id, caller, callee, content }: Ringing, stage: Invitation['stage'], response = '') {
  say(online.get(callee), { invitation: { id, peer: caller, stage, content, response } })
  say(online.get(caller), { invitation: { id, peer: callee, stage, content, response } })
}
