/*
 * Routes HTTP requests by the first segment of their path and tries the sources in a fixed order:
 * endpoints, the main server's drawn pages, generated files, uploads, files in folders, and
 * finally a 404 answer. The tables of endpoints, pages and generated files are merged once and
 * shared by all requests, while sessions and uploads are looked up in the city at the time of the
 * request.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { pipeline, Readable } from 'node:stream'
import { fileURLToPath } from 'node:url'
import { chargeToken, mainToken } from '@/shared/signature'
import { withPort } from '../addresses'
import { breakOff, fileAt, sendBytes, sendFile, typeOf } from '../files'
import { readSent } from '../forms'
import { mergeRecords } from './areas'
import type { City } from './city'
import { answerTo, mainCaller, chargingCaller, LOST, refused, type Server } from './frame'
import { drawPage } from './pages'

const commonFiles = fileURLToPath(new URL('files', import.meta.url))
/** Endpoints whose JSON is sent as `text/html`. */
const sentAsHtml = ['home/Version/index', 'home/snapshot/setPic', 'personal/user_union_certification/nameAuth']

/** Serves the main server, the charging server and the picture server, each below a path of its own. */
export function cityServers(city: City, signatureText: string) {
  const { areas } = city
  const servers: Record<string, Server> = {
    platform: {
      endpoints: mergeRecords(areas.map(({ main }) => main)),
      sign: (path, now) => mainToken(path, signatureText, now),
      caller: mainCaller,
    },
    charging: {
      endpoints: mergeRecords(areas.map(({ charging }) => charging)),
      sign: (path, now) => chargeToken(path, signatureText, now),
      caller: chargingCaller,
    },
  }
  // Merging throws if two areas claim one name, so a clash stops `cityServers` before it returns a
  // handler.
  const pages = mergeRecords(areas.map(area => area.pages))
  const generated = mergeRecords(areas.map(area => area.generatedFiles))
  const folders = [commonFiles, ...areas.map(({ folder }) => `${folder}/city`)]

  return async (request: IncomingMessage, response: ServerResponse) => {
    // The base only lets a bare path parse. `/platform/my/order/orderList` then splits into
    // `platform` and `my/order/orderList`.
    const url = new URL(request.url!, 'http://city.localhost')
    const [, name, path] = url.pathname.match(/^\/(\w+)\/(.*)$/) ?? []
    const app = `http://localhost:${city.port}`
    if (request.headers.origin === app) response.setHeader('Access-Control-Allow-Origin', app)
    if (request.method === 'OPTIONS') return void response.writeHead(204, { 'Access-Control-Allow-Headers': '*' }).end()

    // Refuses plain passwords in URLs, because logs would contain them.
    if (/^(?!([\dA-F]{32})+$)./.test(url.searchParams.get('password') ?? ''))
      return sendAnswer(response, refused('请求方式错误', 10003), path)
    // Without a matching endpoint this is `undefined`, and the request goes on to pages and files.
    // Its body has been read by then.
    const answer = servers[name] && (await answerTo(servers[name], path, await readSent(request, url), city))
    // `LOST` is recognised by identity, which survives `formatted` because an object without
    // `success` is returned as it is. Being truthy, it has to be tested before the next line.
    if (answer === LOST) return breakOff(response)
    if (answer) return sendAnswer(response, answer, path)

    const page = name === 'platform' && pages.get(path)
    if (page) return void response.setHeader('Content-Type', 'text/html; charset=utf-8').end(withPort(drawPage(page), city.port))
    // The picture server also serves uploads.
    const filePath = path?.startsWith('upload/') ? `platform/${path}` : `${name}/${path}`
    // Generated files are keyed with the server's name, uploads without it: `upload/a/b.jpg` is
    // tried as `platform/upload/a/b.jpg` first, then under its own path.
    const content = generated.get(filePath)?.() ?? city.uploads.get(path)
    if (content) response.setHeader('Content-Type', typeOf(path))
    // An endless stream fails when the client disconnects.
    if (content instanceof Readable) return void pipeline(content, response, () => {})
    if (content) return sendBytes(request, response, Buffer.from(content))
    // Pictures with a `.jpg` address are SVG files.
    const file = await fileAt(folders, filePath.replace(/\.jpg$/, '.svg'))
    if (file) return sendFile(request, response, file)
    response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('找不到您要的内容')
  }

  function sendAnswer(response: ServerResponse, answer: object, path: string) {
    const type = sentAsHtml.includes(path) ? 'text/html' : 'application/json'
    response.setHeader('Content-Type', `${type}; charset=utf-8`).end(withPort(JSON.stringify(answer), city.port))
  }
}
