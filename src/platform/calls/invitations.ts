import { getCurrentScope, onScopeDispose } from 'vue'
import { settings } from '../settings'
import { openLine, type LineState } from './line'

export interface Invitation {
  id: number
  /** Who calls. */
  peer: string
  stage: 'received' | 'accepted' | 'refused' | 'withdrawn' | 'failed'
  /** The text that the caller has sent with the invitation. */
  content: string
  /** The text that was sent back with the answer. */
  response: string
}

/** What the app and the call company send each other. */
export interface LineMessage {
  invitation?: Invitation
  message?: { peer: string; text: string }
}

function listeners<Arguments extends unknown[]>() {
  const handlers = new Set<(...args: Arguments) => void>()
  return {
    report: (...args: Arguments) => handlers.forEach(handler => handler(...args)),
    on(handler: (...args: Arguments) => void) {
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
 * Called when the user's connection to the call company changes. `state`: 2 signing in, 3 signed in, 4 interrupted and
 * reconnecting, 5 ended. `reason`: 1 signing in, 2 signed in, 3 no user was given, 5 interrupted, 6 signed out, 7 the company
 * refuses the app, 8 the same user has signed in on another device.
 */
export const onConnection = connection.on
export const onMessage = messages.on
/** Called when an invitation arrives, and each time its stage changes. */
export const onInvitation = invitations.on

/** The numbers that `onConnection` explains. */
const connectionCodes: Record<LineState | 'noUser' | 'signedOut', [state: number, reason: number]> = {
  connecting: [2, 1],
  connected: [3, 2],
  lost: [4, 5],
  banned: [5, 7],
  replaced: [5, 8],
  noUser: [5, 3],
  signedOut: [5, 6],
}

let line: ReturnType<typeof openLine> | undefined
/** Messages to send once there is a connection, and when they expire. */
let unsent: { message: LineMessage; until: number }[] = []

/** Only in the sandbox: the call company's SDK is missing. */
export const canBeCalled = () => !!settings.sandbox

/** From now on the user can be called, whenever there is a network, until `onConnection` reports state 5. */
export function signInForCalls(user: string) {
  signOutOfCalls()
  if (!user) return connection.report(...connectionCodes.noUser)
  line = openLine<LineMessage>(
    'calls',
    { user },
    ({ invitation, message }) => {
      if (invitation) invitations.report(invitation)
      if (message) messages.report(message.peer, message.text)
    },
    state => {
      if (state === 'connected') for (const { message, until } of unsent.splice(0)) if (until > Date.now()) line!.send(message)
      connection.report(...connectionCodes[state])
    },
  )
}

export function signOutOfCalls() {
  unsent = []
  if (!line) return
  line.end()
  line = undefined
  connection.report(...connectionCodes.signedOut)
}

/** Sends a message to a peer who is online. Without a connection, the message waits for one, for up to `patience` ms. */
export function sendToPeer(peer: string, text: string, patience = 0) {
  const message = { message: { peer, text } }
  if (!line?.send(message)) unsent.push({ message, until: Date.now() + patience })
}

function answer(invitation: Invitation) {
  if (line?.send({ invitation })) return
  unsent = unsent.filter(({ message }) => message.invitation?.id !== invitation.id)
  unsent.push({ message: { invitation }, until: Infinity })
}

/**
 * Answers an invitation. Without a connection, the latest answer is sent as soon as there is one. The outcome is the invitation's
 * next stage, which `onInvitation` reports.
 */
export const acceptCall = (invitation: Invitation, response = '') => answer({ ...invitation, stage: 'accepted', response })
export const refuseCall = (invitation: Invitation, response = '') => answer({ ...invitation, stage: 'refused', response })
