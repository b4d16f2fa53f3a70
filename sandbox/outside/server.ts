import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import type { City } from '../city/city'
import { fileAt, sendFile } from '../files'
import { newerPackage } from '../packages'
import { controls } from './controls'
import { phonePages } from './phone'

const files = fileURLToPath(new URL('files', import.meta.url))
/** By it the app learns where a page's links lead, as a phone's web view tells it. */
const bridge = fileURLToPath(new URL('../city/files/platform/static/bridge.js', import.meta.url))

/** What isn't the city's: other companies' sites, and below `phone/` what only a phone or such a company has. */
export const outsideCompanies = (city: City, folder: string) => async (request: IncomingMessage, response: ServerResponse) => {
  const { pathname, searchParams } = new URL(request.url!, 'http://outside.localhost')
  response.setHeader('Access-Control-Allow-Origin', '*')

  const control = pathname.match(/^\/phone\/control\/(\w+)$/)?.[1]
  const work = control && controls[control]
  if (work) return void response.setHeader('Content-Type', 'application/json').end(JSON.stringify(work(city, searchParams)))

  const page = phonePages[pathname]
  if (page) return void response.setHeader('Content-Type', 'text/html; charset=utf-8').end(page(city, searchParams))

  if (pathname === '/phone/package') return void response.end(newerPackage(folder, city.appVersion))

  // Usage statistics and what is shared go nowhere.
  if (/^\/phone\/(statistics|share)$/.test(pathname)) return void response.end()

  const file = pathname === '/bridge.js' ? bridge : await fileAt(files, pathname)
  if (file) return sendFile(request, response, file)
  response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('找不到您要的内容')
}
