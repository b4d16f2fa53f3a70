import type { Server } from 'node:http'
import { WebSocketServer } from 'ws'
import { mergeRecords, type FoundArea } from '../city/areas'

/**
 * Serves the WebSockets of the outside companies; those at other hosts belong to Vite's hot reload. Returns a function that
 * closes all connections.
 */
export function serveWebSockets(server: Server, areas: FoundArea[]) {
  const handlers = mergeRecords(areas.map(area => area.lines))
  const webSockets = new WebSocketServer({ noServer: true })

  server.on('upgrade', (request, socket, head) => {
    if (!request.headers.host?.startsWith('outside.')) return
    const { pathname, searchParams } = new URL(request.url!, 'http://outside.localhost')
    const handler = handlers.get(pathname.slice(1))
    if (!handler) return void socket.destroy()
    webSockets.handleUpgrade(request, socket, head, connection => handler(connection, Object.fromEntries(searchParams)))
  })
  return () => webSockets.clients.forEach(connection => connection.terminate())
}
