import { towns as offices } from '@/areas/services/towns'
import { sights } from '@/areas/services/travel'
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
const flat = ({ lng, lat }: Point): Spot => [
  ((lng + 180) / 360) * WORLD,
  (0.5 - log(tan(PI / 4 + (lat * PI) / 360)) / (2 * PI)) * WORLD,
]
export const middle = flat(places.市民广场)

export function onMap(point: Point): Spot {
  const [x, y] = flat(point)
  return [x - middle[0], y - middle[1]]
}

export function fromMap([x, y]: Spot): Point {
  const lat = (atan(exp((0.5 - (y + middle[1]) / WORLD) * 2 * PI)) * 360) / PI - 90
  return { lng: Number((((x + middle[0]) / WORLD) * 360 - 180).toFixed(6)), lat: Number(lat.toFixed(6)) }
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
export const southward: Record<string, number> = { 望潮路: -440, 钟楼街: -150, 南大街: 185, 柳堤路: 560, 云杉路: 1008 }
export const eastward: Record<string, number> = { 北郊路: -740, 书院路: -330, 市民大道: 60, 桂雨路: 400, 滨河路: 760 }

/** Where the house numbers of a street begin, and the width of a house, in px. */
const START = -1000
const HOUSE = 23

/** Where an address is. Streets that no map shows lie somewhere in their town. */
function spotOf(address: string): Spot | undefined {
  const [, street, number] = /([^省市县区镇道]{1,4}(?:路|街|巷|大道))(\d+)号/.exec(address) ?? []
  if (!street) return
  const along = START + Number(number) * HOUSE
  const known = (streets: Record<string, number>) => Object.keys(streets).find(name => street.endsWith(name))
  const [south, east] = [known(southward), known(eastward)]
  if (south && along < 1000) return [southward[south], along]
  if (east && along < 1200) return [along, eastward[east]]
  const seed = [...street].reduce((sum, sign) => sum * 31 + sign.charCodeAt(0), 7)
  const [x, y] = Object.entries(towns).find(([town]) => address.includes(town))?.[1] ?? [0, 0]
  return [x + (seed % 601) - 300, y + ((seed >> 4) % 601) - 300 + (Number(number) % 20) * 6]
}

/** Makes up an address for a point without a name. */
export function addressAt(point: Point) {
  const [x, y] = onMap(point)
  const distant = ([left, top]: Spot) => Math.hypot(left - x, top - y)
  if (distant([0, 0]) > 1700) {
    const [town, spot] = Object.entries(towns).sort(([, a], [, b]) => distant(a) - distant(b))[0]
    return distant(spot) < 4000 ? town : undefined
  }
  const nearest = (streets: Record<string, number>, from: number) =>
    Object.entries(streets)
      .map(([name, place]) => ({ name, off: Math.abs(place - from) }))
      .sort((a, b) => a.off - b.off)[0]
  const [south, east] = [nearest(southward, x), nearest(eastward, y)]
  const number = (along: number) => Math.max(1, round((along - START) / HOUSE))
  return south.off < east.off ? `${south.name}${number(y)}号` : `${east.name}${number(x)}号`
}

const named = (name: string, address: string): Place => ({ name, address, ...fromMap(spotOf(address)!) })
const landmarks: Place[] = [
  ...Object.entries(places).map(([name, point]) => ({ name, address: name.endsWith('号') ? name : addressAt(point)!, ...point })),
  ...offices.map(({ name, address }) => named(`${name}便民服务中心`, address)),
  ...[...sights.fun, ...sights.live].map(({ title, addr }) => named(title, addr!)),
]

/** Search results: known places by name, or else the house of an address. */
export function placesFor(words: string): Place[] {
  if (!words) return []
  const found = landmarks.filter(({ name, address }) => name.includes(words) || words.includes(name) || words === address)
  const spot = found.length ? undefined : spotOf(words)
  return spot ? [{ name: words, address: words, ...fromMap(spot) }] : found
}
