/*
 * Answers the map vendor's requests from the invented city's places and draws its tiles and
 * routes. Searches go through placesFor, and points are named by a known place nearby or else by
 * addressAt. Tiles and routes both work out a MapPart, in px at zoom 16 from the city's centre,
 * and have drawCity fill it. Locations in the web service are written as longitude, then latitude.
 */
import type { Point } from '@/platform/places/position'
import { distance, gcj_encrypt } from '@/shared/coordinates'
import type { Area } from '../city/areas'
import type { Sent } from '../city/frame'
import { addressAt, cityCentre, onMap, places, placesFor } from '../places'
import { drawGround, drawTraffic, svg, type MapPart } from './drawCity'
import { escaped, page } from './page'

const locationOf = ({ lng, lat }: Point) => `${lng},${lat}`
const metres = (a: Point, b: Point) => distance(a.lat, a.lng, b.lat, b.lng)
/**
 * A point less than 50 metres from a known place takes its name; otherwise this is undefined and
 * callers fall back to addressAt.
 */
const nameOf = (point: Point) => Object.entries(places).find(([, place]) => metres(place, point) < 50)?.[0]

/** An endpoint that refuses requests without a key. */
const withKey =
  (answer: (fields: Sent['fields']) => object) =>
  ({ fields }: Sent) =>
    fields.key ? { status: '1', ...answer(fields) } : { status: '0', info: 'INVALID_USER_KEY' }

/** The map vendor's web service and its map tiles. */
export const mapService: Area['outside'] = {
  'map/v3/geocode/geo': withKey(({ address = '' }) => {
    // Just the first match counts. An empty address finds nothing and gives an empty list.
    const [found] = placesFor(address)
    return { geocodes: found ? [{ formatted_address: address, location: locationOf(found) }] : [] }
  }),
  'map/v3/geocode/regeo': withKey(({ location = '' }) => {
    const [lng, lat] = location.split(',').map(Number)
    const address = nameOf({ lng, lat }) ?? addressAt({ lng, lat })
    return { regeocode: { formatted_address: address ? `Caddera省Quistel市${address}` : [] } }
  }),
  'map/v3/place/text': withKey(({ keywords = '', offset = '20' }) => ({
    pois: placesFor(keywords)
      .slice(0, Number(offset))
      .map(({ name, address, ...point }) => ({ name, address, location: locationOf(point) })),
  })),
  'map/v3/assistant/inputtips': withKey(({ keywords = '', location = '' }) => ({
    tips: location
      ? placesFor(keywords).map(({ name, address, ...point }) => ({ name, address, location: locationOf(point) }))
      : [],
  })),
  'map/tile': ({ fields }) => drawTile(fields, drawGround),
  'map/traffic': ({ fields }) => drawTile(fields, drawTraffic),
}

function drawTile({ x, y, z }: Sent['fields'], draw: (part: MapPart) => string) {
  // Zoom 16 has scale 1 and each step outwards doubles it: at zoom 14 it is 4, so a tile of 256 px
  // covers 1024 px of the map.
  const scale = 2 ** (16 - Number(z))
  const size = 256 * scale
  // Tiles are counted from the north-west corner of the world's map, where cityCentre is measured
  // from too. Subtracting it moves the origin to the city's centre, as the drawing functions
  // expect.
  const part = { x: Number(x) * size - cityCentre[0], y: Number(y) * size - cityCentre[1], width: size, height: size, scale }
  return svg(part, draw(part))
}

/** Converts GPS coordinates to those of the map. */
function pointOf(text: string): Point {
  const { lat, lon } = gcj_encrypt(...(text.split(',').map(Number) as [number, number]))
  return { lng: lon, lat }
}

/** Stands in for the phone's map apps. Draws the route that the link to such an app names. */
export function drawRoute(address: string) {
  const fields = new URL(address.replace(/^geo:[^?]*/, 'maps://')).searchParams
  // `31,120(Home)` holds both place and label. If `q` has no such form, it is the label alone, and
  // `daddr` must give the place.
  const [, place, label] = fields.get('q')!.match(/^([\d.,-]+)\((.*)\)$/) ?? [, fields.get('daddr')!, fields.get('q')!]
  const start = fields.get('saddr')
  // The default start is already in the map's coordinates, so just those from the link are
  // converted.
  const [from, to] = [start ? pointOf(start) : places.市民广场, pointOf(place)]
  const [[x, y], [toX, toY]] = [onMap(from), onMap(to)]
  // Keeps the ends within 240 by 160 of the picture's 320 by 240 px, which leaves a margin of at
  // least 40 on each side. Ends 960 px apart across and 160 down give scale 4; close ends stay at
  // 1.
  const scale = Math.max(1, Math.abs(x - toX) / 240, Math.abs(y - toY) / 160)
  const [width, height] = [320 * scale, 240 * scale]
  // Puts the midpoint between both ends in the middle of the picture.
  const part = { x: (x + toX - width) / 2, y: (y + toY - height) / 2, width, height, scale }
  const drawEnd = (left: number, top: number, colour: string) =>
    `<circle cx="${left}" cy="${top}" r="${7 * scale}" fill="${colour}" stroke="#fff" stroke-width="${3 * scale}"/>`
  // Goes straight up or down first, then across, without regard to streets. The distance in the
  // text is calculated from the two points, not from this line.
  const route = `<path stroke="#2367bb" stroke-width="${5 * scale}" stroke-linejoin="round" fill="none" d="M${x} ${y}V${toY}H${toX}"/>`
  return page(
    '地图',
    `${svg(part, drawGround(part) + route + drawEnd(x, y, '#1b7a48') + drawEnd(toX, toY, '#c9392c'), 'role="img" aria-label="路线" style="width:100%;height:auto"')}
<h2>${escaped(label)}</h2>
<p>从您的位置出发，约${(metres(from, to) / 1000).toFixed(1)}公里。终点在${nameOf(to) ?? addressAt(to) ?? '没有地址的地方'}。</p>`,
  )
}
