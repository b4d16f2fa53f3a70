import { towns as offices } from '@/areas/services/towns'
import { guideEntries } from '@/areas/services/travel'
import type { Place } from '@/platform/places/maps'
import type { Point } from '@/platform/places/position'

/** Coordinates of places in the invented city. */
export const places: Record<string, Point> = {
  市民广场: { lng: 119.98312, lat: 31.00974 },
  云杉路18号: { lng: 120.004745, lat: 30.997835 },
  澄湾码头: { lng: 119.95846, lat: 30.98921 },
  南大街66号: { lng: 119.9871, lat: 31.00015 },
}

/** A position in px at zoom 16, from the centre of the city. */
export type Spot = [x: number, y: number]

const WORLD = 256 * 2 ** 16
const { PI, atan, exp, log, round, tan } = Math
/** Projects a point as web maps do (Mercator). */
const project = ({ lng, lat }: Point): Spot => [
  ((lng + 180) / 360) * WORLD,
  (0.5 - log(tan(PI / 4 + (lat * PI) / 360)) / (2 * PI)) * WORLD,
]
/** In px from the north-west corner of the world's map. */
export const cityCentre = project(places.市民广场)

export function onMap(point: Point): Spot {
  const [x, y] = project(point)
  return [x - cityCentre[0], y - cityCentre[1]]
}

export function fromMap([x, y]: Spot): Point {
  const lat = (atan(exp((0.5 - (y + cityCentre[1]) / WORLD) * 2 * PI)) * 360) / PI - 90
  return { lng: Number((((x + cityCentre[0]) / WORLD) * 360 - 180).toFixed(6)), lat: Number(lat.toFixed(6)) }
}

/** The towns around the old city. */
export const towns: Record<string, Spot> = {
  石桥镇: [4300, 900],
  北岭镇: [-700, -5200],
  青湖镇: [-6400, 1500],
  禾溪镇: [3000, 4300],
  云杉镇: [3300, -3300],
  东篱镇: [7600, -600],
  柳汀镇: [-900, 5600],
  茶坞镇: [-4300, -3400],
  雁沙镇: [6900, 4700],
  松岚镇: [6300, -5600],
  澄湾街道: [-700, 700],
}
/** Streets that run from north to south, each with its x. */
export const southwardStreets: Record<string, number> = { 望潮路: -440, 钟楼街: -150, 南大街: 185, 柳堤路: 560, 云杉路: 1008 }
/** Streets that run from west to east, each with its y. */
export const eastwardStreets: Record<string, number> = { 北郊路: -740, 书院路: -330, 市民大道: 60, 桂雨路: 400, 滨河路: 760 }

/** In px: where the house numbers of each street begin, and the width of a house. */
const FIRST_HOUSE = -1000
const HOUSE_WIDTH = 23

/** The position of an address. A street that isn't on the map gets a made-up position in its town. */
function spotOf(address: string): Spot | undefined {
  const [, street, number] = /([^省市县区镇道]{1,4}(?:路|街|巷|大道))(\d+)号/.exec(address) ?? []
  if (!street) return
  const position = FIRST_HOUSE + Number(number) * HOUSE_WIDTH
  const findStreet = (streets: Record<string, number>) => Object.keys(streets).find(name => street.endsWith(name))
  const [southwardStreet, eastwardStreet] = [findStreet(southwardStreets), findStreet(eastwardStreets)]
  if (southwardStreet && position < 1000) return [southwardStreets[southwardStreet], position]
  if (eastwardStreet && position < 1200) return [position, eastwardStreets[eastwardStreet]]
  const seed = [...street].reduce((sum, character) => sum * 31 + character.charCodeAt(0), 7)
  const [x, y] = Object.entries(towns).find(([town]) => address.includes(town))?.[1] ?? [0, 0]
  return [x + (seed % 601) - 300, y + ((seed >> 4) % 601) - 300 + (Number(number) % 20) * 6]
}

/** Makes up an address for a point without a name. */
export function addressAt(point: Point) {
  const [x, y] = onMap(point)
  const distanceTo = ([left, top]: Spot) => Math.hypot(left - x, top - y)
  if (distanceTo([0, 0]) > 1700) {
    const [town, spot] = Object.entries(towns).sort(([, a], [, b]) => distanceTo(a) - distanceTo(b))[0]
    return distanceTo(spot) < 4000 ? town : undefined
  }
  const nearest = (streets: Record<string, number>, from: number) =>
    Object.entries(streets)
      .map(([name, coordinate]) => ({ name, distance: Math.abs(coordinate - from) }))
      .sort((a, b) => a.distance - b.distance)[0]
  const [southwardStreet, eastwardStreet] = [nearest(southwardStreets, x), nearest(eastwardStreets, y)]
  const houseNumber = (position: number) => Math.max(1, round((position - FIRST_HOUSE) / HOUSE_WIDTH))
  return southwardStreet.distance < eastwardStreet.distance
    ? `${southwardStreet.name}${houseNumber(y)}号`
    : `${eastwardStreet.name}${houseNumber(x)}号`
}

const landmarkAt = (name: string, address: string): Place => ({ name, address, ...fromMap(spotOf(address)!) })
const landmarks: Place[] = [
  ...Object.entries(places).map(([name, point]) => ({ name, address: name.endsWith('号') ? name : addressAt(point)!, ...point })),
  ...offices.map(({ name, address }) => landmarkAt(`${name}便民服务中心`, address)),
  ...[...guideEntries.fun, ...guideEntries.live].map(({ title, addr }) => landmarkAt(title, addr!)),
]

/** Search results: known places that match the words, or else the house with that address. */
export function placesFor(words: string): Place[] {
  if (!words) return []
  const found = landmarks.filter(({ name, address }) => name.includes(words) || words.includes(name) || words === address)
  const spot = found.length ? undefined : spotOf(words)
  return spot ? [{ name: words, address: words, ...fromMap(spot) }] : found
}
