/*
 * Runs one local HTTP server that plays three hosts, told apart by the Host header of each
 * request. It listens before the city exists, because the city needs the port that was actually
 * assigned. Handlers join the shared `hosts` table one by one, and a host answers 503 until its
 * handler is there.
 */
import { readFileSync } from 'node:fs'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import { loadEnv } from 'vite'
import { devApp, builtApp } from './app'
import { findAreas } from './city/areas'
import { City } from './city/city'
import { cityServers } from './city/server'
import type { Handler } from './files'
import { serveWebSockets } from './outside/lines'
import { outsideCompanies } from './outside/server'

const project = fileURLToPath(new URL('..', import.meta.url))

export interface Sandbox {
  address: string
  city: City
  stop(): Promise<void>
}

/** Serves the app, the city's servers and the outside companies, each at its own host. Port 0: any free one. */
export async function startSandbox({ port = 0, dev = false, folder = `${project}/dist` } = {}): Promise<Sandbox> {
  const hosts: Record<string, Handler | undefined> = {}
  const server = createServer(async (request, response) => {
    const handler = hosts[hostOf(request.headers.host)]
    if (!handler) return void response.writeHead(503, 'Still starting').end()
    // With this request the app checks whether a web page's server responds.
    if (request.method === 'HEAD' && request.url === '/') return void response.writeHead(204).end()
    try {
      await handler(request, response)
    } catch (error) {
      // Malformed percent escapes, such as `%zz` passed to `decodeURIComponent`, throw this error,
      // so the request is at fault and not the sandbox.
      if (error instanceof URIError) return void response.writeHead(400).end()
      console.error(request.method, request.url?.split('?')[0], error)
      response.writeHead(500).end()
    }
  })
  await listen(server, port)

  const settings = loadEnv('sandbox', project)
  const { version } = JSON.parse(readFileSync(`${project}/package.json`, 'utf8'))
  // With port 0 the system picks the port, so it is known only after listening.
  const actualPort = (server.address() as AddressInfo).port
  const city = new City(await findAreas(), actualPort, settings.VITE_HOME_REGION, version)
  hosts.city = cityServers(city, settings.VITE_SIGNATURE_TEXT)
  hosts.outside = outsideCompanies(city, folder)
  const closeWebSockets = serveWebSockets(server, city.areas)
  hosts.app = dev ? await devApp(server) : builtApp(folder)
  return {
    address: `http://localhost:${actualPort}/`,
    city,
    stop() {
      // `closeAllConnections` leaves upgraded sockets open, and `close` calls back only once the
      // connections have ended, so the web sockets are closed separately.
      closeWebSockets()
      return new Promise(resolve => server.close(() => resolve()).closeAllConnections())
    },
  }
}

/**
 * `city.localhost:8080` gives `city`; `localhost:8080` or a missing header gives `app`.
 */
const hostOf = (header = '') => header.match(/\b(city|outside)\.localhost/)?.[1] ?? 'app'

const listen = (server: Server, port: number) =>
  new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, '127.0.0.1', resolve))
