import type { Point } from '@/platform/position'
import { distance, gcj_encrypt } from '@/shared/coordinates'
import type { Area } from '../city/areas'
import { placeIn, places } from '../places'
import { escaped, page } from './page'

/** The map vendor's web service. */
export const mapService: Area['outside'] = {
  'map/v3/geocode/geo': ({ fields: { address = '', key } }) => {
    if (!key) return { status: '0', info: 'INVALID_USER_KEY', geocodes: [] }
    const found = placeIn(address)
    return { status: '1', geocodes: found ? [{ formatted_address: address, location: `${found.lng},${found.lat}` }] : [] }
  },
}

const [WEST, NORTH, WIDTH] = [119.94, 31.025, 0.08]

/** On a drawing 320 wide. */
const onPaper = ({ lng, lat }: Point) => [((lng - WEST) / WIDTH) * 320, ((NORTH - lat) / WIDTH) * 380].map(Math.round)

/** What phones hand over is placed by satellite. */
function pointOf(text: string): Point {
  const { lat, lon } = gcj_encrypt(...(text.split(',').map(Number) as [number, number]))
  return { lng: lon, lat }
}

const metres = (a: Point, b: Point) => distance(a.lat, a.lng, b.lat, b.lng)

/** The phone's map app shows the way that an address of its own schemes asks for. */
export function drawWay(address: string) {
  const fields = new URL(address.replace(/^geo:[^?]*/, 'maps://')).searchParams
  const [, place, label] = fields.get('q')!.match(/^([\d.,-]+)\((.*)\)$/) ?? [, fields.get('daddr')!, fields.get('q')!]
  const start = fields.get('saddr')
  const [from, to] = [start ? pointOf(start) : places.市民广场, pointOf(place)]
  const [[x, y], [toX, toY]] = [onPaper(from), onPaper(to)]
  const [known] = Object.entries(places).find(([, point]) => metres(point, to) < 50) ?? ['没有地址的地方']
  return page(
    '地图',
    `<svg viewBox="0 0 320 240" role="img" aria-label="路线">
  <path fill="#eef3e6" d="M0 0h320v240H0z"/>
  <path fill="#bfe0ee" d="M0 120c50-10 80 20 90 60s-10 50 0 60H0z"/>
  <path fill="#cfe6c4" d="M240 0h80v90c-30 10-70-20-80-90z"/>
  <path stroke="#fff" stroke-width="7" fill="none" d="M0 72h320M172 0v240M0 200 320 118M258 0v240"/>
  <path stroke="#2367bb" stroke-width="5" stroke-linejoin="round" fill="none" d="M${x} ${y}V${toY}H${toX}"/>
  <circle cx="${x}" cy="${y}" r="7" fill="#1b7a48" stroke="#fff" stroke-width="3"/>
  <circle cx="${toX}" cy="${toY}" r="7" fill="#c9392c" stroke="#fff" stroke-width="3"/>
</svg>
<h2>${escaped(label)}</h2>
<p>从您的位置出发，约${(metres(from, to) / 1000).toFixed(1)}公里。终点在${known}。</p>`,
  )
}
