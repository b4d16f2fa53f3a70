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

/** What the app and the call company send each other. */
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
/** Called when an invitation arrives, and each time that its stage changes. */
export const onInvitation = invitations.on

const meanings: Record<LineState, [state: number, reason: number]> = {
  connecting: [2, 1],
  connected: [3, 2],
  lost: [4, 5],
  banned: [5, 7],
  replaced: [5, 8],
}

let line: ReturnType<typeof openLine> | undefined
/** What to send once there is a connection, and when it expires. */
let waiting: { news: LineNews; until: number }[] = []

/** Only in the sandbox: the call company's SDK is missing. */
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

/** Sends a message to a peer who is online. Without a connection it waits for one, for up to `patience` ms. */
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
 * Answers an invitation. Without a connection, the latest answer is sent once there is one. `onInvitation` hears the outcome, as
 * the invitation's next stage.
 */
export const acceptCall = (invitation: Invitation, response = '') => answer({ ...invitation, stage: 'accepted', response })
export const refuseCall = (invitation: Invitation, response = '') => answer({ ...invitation, stage: 'refused', response })
