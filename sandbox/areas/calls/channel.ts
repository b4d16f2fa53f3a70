import type { WebSocket } from 'ws'
import { Guests, say } from './talk'

const channels = new Map<string, Guests>()

/** The company's channels: who is in one hears what the others there say, and who comes and goes. */
export function channel(socket: WebSocket, { app, channel: name, user }: Record<string, string>) {
  const guests = channels.get(name) ?? new Guests()
  channels.set(name, guests)
  const others = () => [...guests].filter(([guest]) => guest !== user)
  const tell = (news: object) => others().forEach(([, line]) => say(line, news))

  guests.enter(user, socket, app)
  say(socket, { peers: others().map(([guest]) => guest) })
  tell({ came: user })
  socket.on('message', data => tell(JSON.parse(String(data))))
  // Only who hangs up closes the line properly.
  socket.on('close', code => guests.has(user) || tell({ left: code === 1000 ? 0 : 1 }))
}
