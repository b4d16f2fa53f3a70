import type { WebSocket } from 'ws'

/** Close codes after which a client doesn't reconnect. */
const REPLACED = 4001
const BANNED = 4003

export const say = (line: WebSocket | undefined, message: object) => line?.send(JSON.stringify(message))

/** Connected users by name. A second connection of the same user replaces the first. Without the app's ID nobody gets in. */
export class Connections extends Map<string, WebSocket> {
  enter(name: string, line: WebSocket, app: string) {
    if (!/^[\da-f]{32}$/.test(app)) return line.close(BANNED)
    this.get(name)?.close(REPLACED)
    this.set(name, line)
    line.on('close', () => this.get(name) === line && this.delete(name))
  }
}
