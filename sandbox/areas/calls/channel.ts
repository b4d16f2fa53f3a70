import type { WebSocket } from 'ws'
import { Guests, say } from './talk'

const channels = new Map<string, Guests>()

/** A media channel of the call service. It relays messages between its users, and tells them who joins and leaves. */
export function channel(socket: WebSocket, { app, channel: name, user }: Record<string, string>) {
  const guests = channels.get(name) ?? new Guests()
  channels.set(name, guests)
  const others = () => [...guests].filter(([guest]) => guest !== user)
  const tell = (message: object) => others().forEach(([, line]) => say(line, message))

  guests.enter(user, socket, app)
  say(socket, { peers: others().map(([guest]) => guest) })
  tell({ joined: user })
  socket.on('message', data => tell(JSON.parse(String(data))))
  // A hang-up closes the socket with 1000, a lost network with another code.
  socket.on('close', code => guests.has(user) || tell({ left: code === 1000 ? 0 : 1 }))
}
