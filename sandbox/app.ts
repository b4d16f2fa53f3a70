import type { Server } from 'node:http'
import { extname, join } from 'node:path'
import { createServer } from 'vite'
import { fileAt, sendFile, type Handler } from './files'

/** Serves the app from a build. Addresses without a file extension get `index.html`. */
export const builtApp =
  (folder: string): Handler =>
  async (request, response) => {
    const { pathname } = new URL(request.url!, 'http://localhost')
    const file = (await fileAt([folder], pathname)) ?? (extname(pathname) ? undefined : await fileAt([folder], 'index.html'))
    if (file) {
      // The names of these files contain a hash of their content.
      const immutable = file.startsWith(join(folder, 'assets'))
      return sendFile(request, response, file, immutable)
    }
    response.writeHead(404, { 'Content-Type': 'text/plain' }).end('There is no such file in the built app.')
  }

/** Serves the app from its sources, with hot reload. */
export async function devApp(server: Server): Promise<Handler> {
  const vite = await createServer({ mode: 'sandbox', logLevel: 'warn', server: { middlewareMode: true, hmr: { server } } })
  server.on('close', () => vite.close())
  return (request, response) => vite.middlewares(request, response)
}
