import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import { chargeToken, mainToken } from '@/shared/signature'
import { fileAt, sendFile } from '../files'
import type { City } from './city'
import { favourites } from './favourites'
import { answerTo, refused, type Server } from './frame'
import { home } from './home'
import { login } from './login'
import { messages } from './messages'
import { orders } from './orders'
import { pageAt } from './pages'
import { partnerApps } from './partners'
import { profile } from './profile'
import { wallet } from './wallet'

const files = fileURLToPath(new URL('files', import.meta.url))

/** The main server, the charging server and the picture server, each below its name. */
export function cityServers(city: City, signatureText: string) {
  const servers: Record<string, Server> = {
    platform: {
      endpoints: { ...login, ...home, ...profile, ...messages, ...wallet, ...orders, ...favourites, ...partnerApps },
      sign: (path, now) => mainToken(path, signatureText, now),
    },
    charging: { endpoints: {}, sign: (path, now) => chargeToken(path, signatureText, now) },
  }

  return async (request: IncomingMessage, response: ServerResponse) => {
    const url = new URL(request.url!, 'http://city.localhost')
    const [, name, path] = url.pathname.match(/^\/(\w+)\/(.*)$/) ?? []
    const app = `http://localhost:${city.port}`
    if (request.headers.origin === app) response.setHeader('Access-Control-Allow-Origin', app)
    if (request.method === 'OPTIONS') return void response.writeHead(204, { 'Access-Control-Allow-Headers': '*' }).end()

    const server = servers[name]
    const sent = await fieldsOf(request, url)
    // A password in an address stays in every log on its way.
    const answer = url.searchParams.get('password')
      ? refused('请求方式错误', 10003)
      : server && answerTo(server, path, sent, city)
    if (answer) return sendAnswer(response, answer, path)

    const page = name === 'platform' && pageAt(path)
    if (page) return void response.setHeader('Content-Type', 'text/html; charset=utf-8').end(page)
    const upload = city.uploads.get(path)
    if (upload) return void response.setHeader('Content-Type', 'image/jpeg').end(upload)
    const file = await fileAt(files, `${name}/${path.replace(/^\/+/, '')}`)
    if (file) return sendFile(request, response, file)
    response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('找不到您要的内容')
  }
}

async function fieldsOf(request: IncomingMessage, url: URL): Promise<Record<string, string>> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part)
  const type = request.headers['content-type']
  const form =
    type && parts.length ? await new Response(Buffer.concat(parts), { headers: { 'Content-Type': type } }).formData() : []
  return Object.fromEntries(
    [...url.searchParams, ...form].filter((field): field is [string, string] => typeof field[1] === 'string'),
  )
}

/** The version answer calls itself text, as it always has. */
function sendAnswer(response: ServerResponse, answer: object, path: string) {
  const type = path === 'home/Version/index' ? 'text/html' : 'application/json'
  response.setHeader('Content-Type', `${type}; charset=utf-8`).end(JSON.stringify(answer))
}
