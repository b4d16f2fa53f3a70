import { createReadStream } from 'node:fs'
import { readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join, normalize, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

export type Handler = (request: IncomingMessage, response: ServerResponse) => void | Promise<void>

const types: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.mp3': 'audio/mpeg',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

const packers = {
  br: (text: Buffer) => promisify(brotliCompress)(text, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (text: Buffer) => promisify(gzip)(text),
}
const packed = new Map<string, Promise<Buffer>>()

/** The file that an address names within a folder, if there is one. */
export async function fileAt(folder: string, path: string) {
  const file = join(folder, normalize(sep + decodeURIComponent(path)))
  const found = await stat(file).catch(() => undefined)
  return found?.isFile() ? file : undefined
}

/** Text goes out packed; `lasting` files never change under their name. */
export async function sendFile(request: IncomingMessage, response: ServerResponse, file: string, lasting = false) {
  const { mtimeMs, size } = await stat(file)
  const type = types[extname(file)] ?? 'application/octet-stream'
  const state = `W/"${size}-${Math.floor(mtimeMs)}"`
  response.setHeader('Content-Type', type)
  response.setHeader('Cache-Control', lasting ? 'public, max-age=31536000, immutable' : 'no-cache')
  response.setHeader('ETag', state)
  response.setHeader('Vary', 'Accept-Encoding')
  if (request.headers['if-none-match'] === state) return void response.writeHead(304).end()

  const accepted = String(request.headers['accept-encoding'])
  const packing = /charset|wasm/.test(type) && (['br', 'gzip'] as const).find(name => accepted.includes(name))
  if (!packing) return void createReadStream(file).pipe(response.setHeader('Content-Length', size))
  const key = packing + state + file
  if (!packed.has(key)) packed.set(key, readFile(file).then(packers[packing]))
  response.setHeader('Content-Encoding', packing).end(await packed.get(key))
}
