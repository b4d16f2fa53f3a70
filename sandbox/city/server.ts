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
import { radio } from './radio'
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

    // A password in an address stays in every log on its way.
    if (url.searchParams.get('password')) return sendAnswer(response, refused('请求方式错误', 10003), path)
    const answer = servers[name] && answerTo(servers[name], path, await fieldsOf(request, url), city)
    if (answer) return sendAnswer(response, answer, path)

    const made = madeFile(city, `${name}/${path}`)
    if (made) return void response.setHeader('Content-Type', made[0]).end(made[1])
    // The city's pictures are drawings, whatever their address calls them.
    const file = await fileAt(files, url.pathname.replace(/\.jpg$/, '.svg'))
    if (file) return sendFile(request, response, file)
    response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('找不到您要的内容')
  }
}

/** Pages, portraits that residents sent, and the radio. */
function madeFile(city: City, path: string): [type: string, content: string | Buffer] | undefined {
  const page = pageAt(path)
  if (page) return ['text/html; charset=utf-8', page]
  const portrait = city.uploads.get(path)
  if (portrait) return ['image/jpeg', portrait]
  if (path === 'platform/static/radio.wav') return ['audio/wav', radio()]
}

async function fieldsOf(request: IncomingMessage, url: URL): Promise<Record<string, string>> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part)
  const type = request.headers['content-type'] ?? ''
  const form = type.includes('form')
    ? await new Response(Buffer.concat(parts), { headers: { 'Content-Type': type } }).formData()
    : []
  const texts = [...url.searchParams, ...form].filter((field): field is [string, string] => typeof field[1] === 'string')
  return Object.fromEntries(texts)
}

/** The version answer calls itself text, as it always has. */
function sendAnswer(response: ServerResponse, answer: object, path: string) {
  const type = path === 'home/Version/index' ? 'text/html' : 'application/json'
  response.setHeader('Content-Type', `${type}; charset=utf-8`).end(JSON.stringify(answer))
}
