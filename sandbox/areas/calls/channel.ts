import type { WebSocket } from 'ws'
import { Connections, say } from './talk'

const channels = new Map<string, Connections>()

/** A media channel of the call service. It relays messages between its users, and tells them who joins and leaves. */
export function channel(socket: WebSocket, { app: appId, channel: name, user }: Record<string, string>) {
  const connections = channels.get(name) ?? new Connections()
  channels.set(name, connections)
  const others = () => [...connections].filter(([other]) => other !== user)
  const tell = (message: object) => others().forEach(([, line]) => say(line, message))

  connections.enter(user, socket, appId)
  say(socket, { peers: others().map(([other]) => other) })
  tell({ joined: user })
  socket.on('message', data => tell(JSON.parse(String(data))))
  // `left` is 0 after a hang-up, which closes the socket with 1000, and 1 after a lost network.
  // A user who is still connected has only replaced the connection.
  socket.on('close', code => connections.has(user) || tell({ left: code === 1000 ? 0 : 1 }))
}
