import type { Server } from 'node:http'
import { WebSocketServer } from 'ws'
import { joined, type FoundArea } from '../city/areas'

/** WebSockets of companies. Those at other hosts belong to Vite's hot reload. */
export function keepLines(server: Server, areas: FoundArea[]) {
  const lines = joined(areas.map(area => area.lines))
  const company = new WebSocketServer({ noServer: true })

  server.on('upgrade', (request, socket, head) => {
    if (!request.headers.host?.startsWith('outside.')) return
    const { pathname, searchParams } = new URL(request.url!, 'http://outside.localhost')
    const answer = lines.get(pathname.slice(1))
    if (!answer) return void socket.destroy()
    company.handleUpgrade(request, socket, head, line => answer(line, Object.fromEntries(searchParams)))
  })
  return () => company.clients.forEach(line => line.terminate())
}
