import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import { withPort } from '../addresses'
import { joined } from '../city/areas'
import type { City } from '../city/city'
import { breakOff, fileAt, sendFile } from '../files'
import { readSent } from '../forms'
import { newerPackage } from '../packages'
import { clock } from './clock'
import { mapService } from './maps'
import { phone } from './phone'
import { endure, troubleControl } from './troubles'

const common = fileURLToPath(new URL('files', import.meta.url))
/** Reports the links of a page to the app, as a phone's web view would. */
const bridge = fileURLToPath(new URL('../city/files/platform/static/bridge.js', import.meta.url))

/** Sites of companies, and below `phone/` what only a phone can do. */
export function outsideCompanies(city: City, built: string) {
  const { areas } = city
  const folders = [common, ...areas.map(({ folder }) => `${folder}/outside`)]
  const answers = joined([phone, mapService, clock, ...areas.map(area => area.outside)])
  const controls = joined([troubleControl, ...areas.map(area => area.controls)])

  return async (request: IncomingMessage, response: ServerResponse) => {
    const url = new URL(request.url!, 'http://outside.localhost')
    const path = url.pathname.slice(1)
    response.setHeader('Access-Control-Allow-Origin', '*')
    // Companies with their own subdomain forbid framing.
    if (!request.headers.host?.startsWith('outside.')) response.setHeader('X-Frame-Options', 'DENY')
    if (path === 'phone/package') return void response.end(newerPackage(built, city.appVersion))

    const work = answers.get(path) ?? controls.get(path.match(/^phone\/control\/(.*)$/)?.[1] ?? '')
    if (work) {
      if (!(await endure(path))) return breakOff(response)
      const answer = (await work({ city, ...(await readSent(request, url)) })) ?? {}
      const [type, text] =
        typeof answer !== 'string'
          ? ['application/json', JSON.stringify(answer)]
          : [answer.startsWith('<svg') ? 'image/svg+xml' : 'text/html', answer]
      return void response.setHeader('Content-Type', `${type}; charset=utf-8`).end(withPort(text, city.port))
    }
    const file = path === 'bridge.js' ? bridge : await fileAt(folders, path.replace(/(^|\/)$/, '$1index.html'))
    if (file) return sendFile(request, response, file)
    response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('找不到您要的内容')
  }
}
