/*
 * Finds files in a list of folders and sends them over HTTP with caching, compression and ranges.
 * A caller looks a path up with fileAt and hands the result to sendFile, which first compares
 * ETags, then either compresses the file or passes its bytes to sendBytes. Range requests are
 * answered just on the uncompressed way. Compressed results are kept in a map that all requests
 * share.
 */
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
  '.mp4': 'video/mp4',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.wav': 'audio/wav',
  '.wasm': 'application/wasm',
  '.webm': 'video/webm',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

const compressors = {
  // Quality 9 is much faster than Brotli's default of 11 and costs little in size.
  br: (text: Buffer) => promisify(brotliCompress)(text, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (text: Buffer) => promisify(gzip)(text),
}
const compressed = new Map<string, Promise<Buffer>>()

export const typeOf = (path: string) => types[extname(path)] ?? 'application/octet-stream'

/** Finds a file by its path in the first folder that has it. */
export async function fileAt(folders: string[], path: string) {
  // Normalizing an absolute path drops leading `..` steps, so `../../a` becomes `/a` and the join
  // below stays inside the folder. A malformed percent escape throws here and rejects the call.
  const name = normalize(sep + decodeURIComponent(path))
  for (const file of folders.map(folder => join(folder, name))) {
    // A failed stat counts as not found, so the search goes on with the next folder.
    const found = await stat(file).catch(() => undefined)
    if (found?.isFile()) return file
  }
}

/** Supports range requests, which players need for seeking. */
export function sendBytes(request: IncomingMessage, response: ServerResponse, bytes: Buffer) {
  response.setHeader('Accept-Ranges', 'bytes')
  // One range with a start matches. Others, such as `bytes=-500` or a list, leave `first`
  // undefined and get everything with status 200.
  const [, first, last] = request.headers.range?.match(/^bytes=(\d+)-(\d*)$/) ?? []
  if (!first) return void response.end(bytes)
  // The header's end is inclusive and that of subarray isn't, hence the 1: `bytes=0-99` gives 100
  // bytes.
  const part = bytes.subarray(Number(first), last ? Number(last) + 1 : undefined)
  // Counts from the real length of the part, as subarray stops at the end: of 1000 bytes,
  // `bytes=900-2000` gives `bytes 900-999/1000`.
  const range = `bytes ${first}-${Number(first) + part.length - 1}/${bytes.length}`
  response.writeHead(206, { 'Content-Range': range, 'Content-Length': part.length }).end(part)
}

/** Sends a file, text compressed. `immutable`: the file never changes, so browsers cache it for ever. */
export async function sendFile(request: IncomingMessage, response: ServerResponse, file: string, immutable = false) {
  const { mtimeMs, size } = await stat(file)
  const type = typeOf(file)
  // Weak, because the plain and the compressed forms of a file share this tag though their bytes
  // differ.
  const etag = `W/"${size}-${Math.floor(mtimeMs)}"`
  response.setHeader('Content-Type', type)
  response.setHeader('Cache-Control', immutable ? 'public, max-age=31536000, immutable' : 'no-cache')
  response.setHeader('ETag', etag)
  response.setHeader('Vary', 'Accept-Encoding')
  if (request.headers['if-none-match'] === etag) return void response.writeHead(304).end()

  const accepted = String(request.headers['accept-encoding'])
  // Text types are recognized by their charset. Brotli is tried first, and a missing header
  // becomes the text 'undefined', which names neither method.
  const compression = /charset|wasm/.test(type) && (['br', 'gzip'] as const).find(name => accepted.includes(name))
  if (!compression) return sendBytes(request, response, await readFile(file))
  const key = compression + etag + file
  // The promise is stored before it settles, so requests that arrive meanwhile share one
  // compression. With the ETag in its key, a changed file is compressed anew.
  if (!compressed.has(key)) compressed.set(key, readFile(file).then(compressors[compression]))
  response.setHeader('Content-Encoding', compression).end(await compressed.get(key))
}

/**
 * Breaks the connection in the middle of the answer. Before its first byte, browsers would send the request again by themselves.
 */
export const breakOff = (response: ServerResponse) =>
  void response.writeHead(200, { 'Content-Length': 2 }).write(' ', () => response.destroy())
