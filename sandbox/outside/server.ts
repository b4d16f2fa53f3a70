/*
 * Returns one request handler for all outside sites, whichever subdomain they use. It tries the
 * update package first, then an endpoint or control with exactly this path, then a file, and ends
 * with a 404. Handlers receive the city together with the request's fields, and return an object
 * for JSON or a string for SVG or HTML.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import { withPort } from '../addresses'
import { mergeRecords } from '../city/areas'
import type { City } from '../city/city'
import { breakOff, fileAt, sendFile } from '../files'
import { readSent } from '../forms'
import { newerPackage } from '../packages'
import { clock } from './clock'
import { mapService } from './maps'
import { phone } from './phone'
import { playTrouble, troubleControl } from './troubles'

const commonFiles = fileURLToPath(new URL('files', import.meta.url))
/** A script that tells the app which links the user follows on a page, as a phone's web view would. */
const bridge = fileURLToPath(new URL('../city/files/platform/static/bridge.js', import.meta.url))

/** Serves the sites of outside companies and, below `phone/`, the phone's other apps, the update package and the controls. */
export function outsideCompanies(city: City, buildFolder: string) {
  const { areas } = city
  // The common folder comes first, so its files win over an area's files with the same path.
  const folders = [commonFiles, ...areas.map(({ folder }) => `${folder}/outside`)]
  const endpoints = mergeRecords([phone, mapService, clock, ...areas.map(area => area.outside)])
  const controls = mergeRecords([troubleControl, ...areas.map(area => area.controls)])

  return async (request: IncomingMessage, response: ServerResponse) => {
    const url = new URL(request.url!, 'http://outside.localhost')
    const path = url.pathname.slice(1)
    response.setHeader('Access-Control-Allow-Origin', '*')
    // Companies with their own subdomain forbid framing.
    if (!request.headers.host?.startsWith('outside.')) response.setHeader('X-Frame-Options', 'DENY')
    if (path === 'phone/package') return void response.end(newerPackage(buildFolder, city.appVersion))

    // Endpoints win over controls. `phone/control/company` looks up the control `company`; other
    // paths look up an empty name.
    const handler = endpoints.get(path) ?? controls.get(path.match(/^phone\/control\/(.*)$/)?.[1] ?? '')
    if (handler) {
      // Faults are played before the request is read and handled, so a lost answer also leaves the
      // city unchanged.
      if (!(await playTrouble(path))) return breakOff(response)
      // A handler that returns nothing answers `{}`, since undefined has no JSON text.
      const answer = (await handler({ city, ...(await readSent(request, url)) })) ?? {}
      const [type, text] =
        typeof answer !== 'string'
          ? ['application/json', JSON.stringify(answer)]
          : [answer.startsWith('<svg') ? 'image/svg+xml' : 'text/html', answer]
      return void response.setHeader('Content-Type', `${type}; charset=utf-8`).end(withPort(text, city.port))
    }
    // An empty path or one that ends in a slash gets the folder's index: `shop/` becomes
    // `shop/index.html`, while `site.css` stays as it is.
    const file = path === 'bridge.js' ? bridge : await fileAt(folders, path.replace(/(^|\/)$/, '$1index.html'))
    if (file) return sendFile(request, response, file)
    response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end('找不到您要的内容')
  }
}
