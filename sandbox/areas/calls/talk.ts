import type { WebSocket } from 'ws'

/** Both are final for whoever hears them. */
const REPLACED = 4001
const BANNED = 4003

export const say = (line: WebSocket | undefined, message: object) => line?.send(JSON.stringify(message))

/** By name. Who comes twice is there once, and nobody comes without the app's ID. */
export class Guests extends Map<string, WebSocket> {
  enter(name: string, line: WebSocket, app: string) {
    if (!/^[\da-f]{32}$/.test(app)) return line.close(BANNED)
    this.get(name)?.close(REPLACED)
    this.set(name, line)
    line.on('close', () => this.get(name) === line && this.delete(name))
  }
}
