import { getCurrentScope, onScopeDispose } from 'vue'
import { settings } from '../settings'
import { openLine, type LineState } from './line'

export interface Invitation {
  id: number
  /** Who calls. */
  peer: string
  stage: 'received' | 'accepted' | 'refused' | 'withdrawn' | 'failed'
  /** What the caller has sent with it. */
  content: string
  /** What whoever answered has sent back. */
  response: string
}

/** What the company's line carries, both ways. */
export interface LineNews {
  invitation?: Invitation
  message?: { peer: string; text: string }
}

function listeners<Told extends unknown[]>() {
  const handlers = new Set<(...told: Told) => void>()
  return {
    pass: (...told: Told) => handlers.forEach(handler => handler(...told)),
    on(handler: (...told: Told) => void) {
      handlers.add(handler)
      const end = () => void handlers.delete(handler)
      if (getCurrentScope()) onScopeDispose(end)
      return end
    },
  }
}

const connection = listeners<[state: number, reason: number]>()
const messages = listeners<[peer: string, text: string]>()
const invitations = listeners<[invitation: Invitation]>()

/**
 * `state`: 2 signing in, 3 signed in, 4 interrupted and trying again, 5 over. `reason`: 1 signing in, 2 signed in, 3 there is
 * nobody to sign in, 5 interrupted, 6 signed out, 7 banned, 8 the same user came from elsewhere.
 */
export const onConnection = connection.on
export const onMessage = messages.on
/** Received, and each time it changes. */
export const onInvitation = invitations.on

const meanings: Record<LineState, [state: number, reason: number]> = {
  connecting: [2, 1],
  connected: [3, 2],
  lost: [4, 5],
  banned: [5, 7],
  replaced: [5, 8],
}

let line: ReturnType<typeof openLine> | undefined
/** What the line couldn't take yet, and until when it is worth telling. */
let waiting: { news: LineNews; until: number }[] = []

/** Builds without the company's kit can't be called. */
export const canBeCalled = () => !!settings.sandbox

/** From now on the user can be called, whenever there is a network, until `signOutOfCalls`. */
export function signInForCalls(user: string) {
  signOutOfCalls()
  if (!user) return connection.pass(5, 3)
  line = openLine<LineNews>(
    'calls',
    { user },
    ({ invitation, message }) => {
      if (invitation) invitations.pass(invitation)
      if (message) messages.pass(message.peer, message.text)
    },
    state => {
      if (state === 'connected') for (const { news, until } of waiting.splice(0)) if (until > Date.now()) line!.send(news)
      connection.pass(...meanings[state])
    },
  )
}

export function signOutOfCalls() {
  waiting = []
  if (!line) return
  line.end()
  line = undefined
  connection.pass(5, 6)
}

/** Reaches a peer who is online. Where this side has no connection, the message waits for one, at most for so many ms. */
export function sendToPeer(peer: string, text: string, patience = 0) {
  const news = { message: { peer, text } }
  if (!line?.send(news)) waiting.push({ news, until: Date.now() + patience })
}

function answer(invitation: Invitation) {
  if (line?.send({ invitation })) return
  waiting = waiting.filter(({ news }) => news.invitation?.id !== invitation.id)
  waiting.push({ news: { invitation }, until: Infinity })
}

/**
 * The latest answer waits for the network, and reaches no other invitation than its own. What came of it is told as its next
 * stage.
 */
export const acceptCall = (invitation: Invitation, response = '') => answer({ ...invitation, stage: 'accepted', response })
export const refuseCall = (invitation: Invitation, response = '') => answer({ ...invitation, stage: 'refused', response })
