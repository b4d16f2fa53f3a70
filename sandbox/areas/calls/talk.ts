import type { WebSocket } from 'ws'

/** Close codes after which a client doesn't reconnect. */
const REPLACED = 4001
const BANNED = 4003

export const say = (socket: WebSocket | undefined, message: object) => socket?.send(JSON.stringify(message))

/**
 * Connected users by name. A second connection of the same user replaces the first. Without the app's ID at the call service
 * nobody gets in.
 */
export class Connections extends Map<string, WebSocket> {
  enter(name: string, socket: WebSocket, appId: string) {
    if (!/^[\da-f]{32}$/.test(appId)) return socket.close(BANNED)
    this.get(name)?.close(REPLACED)
    this.set(name, socket)
    socket.on('close', () => this.get(name) === socket && this.delete(name))
  }
}
