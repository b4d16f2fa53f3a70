/**
 * Converts positions between coordinate systems: satellites use WGS-84, most Chinese maps GCJ-02, the maps of one vendor BD-09.
 * Positions are in degrees, the latitude first, except in rectangles.
 */

interface Degrees {
  lat: number
  lon: number
}

interface Rectangle {
  west: number
  north: number
  east: number
  south: number
}

// The Krasovsky 1940 ellipsoid.
const AXIS = 6378245
const SQUARED_ECCENTRICITY = 0.00669342162296594323
/** The earth's mean radius in metres. */
const EARTH = 6371000

const { PI, abs, acos, atan2, cos, max, min, sin, sqrt } = Math
const radians = (degrees: number) => (degrees / 180) * PI

/** The rectangle between any two opposite corners. */
export const rectangle = (lonA: number, latA: number, lonB: number, latB: number): Rectangle => ({
  west: min(lonA, lonB),
  north: max(latA, latB),
  east: max(lonA, lonB),
  south: min(latA, latB),
})

export const isInRect = ({ west, north, east, south }: Rectangle, lon: number, lat: number) =>
  west <= lon && lon <= east && south <= lat && lat <= north

const region = [
  rectangle(79.4462, 49.2204, 96.33, 42.8899),
  rectangle(109.6872, 54.1415, 135.0002, 39.3742),
  rectangle(73.1246, 42.8899, 124.143255, 29.5297),
  rectangle(82.9684, 29.5297, 97.0352, 26.7186),
  rectangle(97.0253, 29.5297, 124.367395, 20.414096),
  rectangle(107.975793, 20.414096, 111.744104, 17.871542),
]
const excluded = [
  rectangle(119.921265, 25.398623, 122.497559, 21.785006),
  rectangle(101.8652, 22.284, 106.665, 20.0988),
  rectangle(106.4525, 21.5422, 108.051, 20.4878),
  rectangle(109.0323, 55.8175, 119.127, 50.3257),
  rectangle(127.4568, 55.8175, 137.0227, 49.5574),
  rectangle(131.2662, 44.8922, 137.0227, 42.5692),
]

/** Whether a point is in the area where Chinese maps show it with an offset. */
export function isInChina(lat: number, lon: number) {
  const holds = (part: Rectangle) => isInRect(part, lon, lat)
  return region.some(holds) && !excluded.some(holds)
}

/** Whether a point is outside a coarse box around China. */
export const outOfChina = (lat: number, lon: number) => lon < 72.004 || lon > 137.8347 || lat < 0.8293 || lat > 55.8271

const wave = (x: number) => ((20 * sin(6 * PI * x) + 20 * sin(2 * PI * x)) * 2) / 3

export const transformLat = (x: number, y: number) =>
  -100 +
  2 * x +
  3 * y +
  0.2 * y * y +
  0.1 * x * y +
  0.2 * sqrt(abs(x)) +
  wave(x) +
  ((20 * sin(y * PI) + 40 * sin((y / 3) * PI)) * 2) / 3 +
  ((160 * sin((y / 12) * PI) + 320 * sin((y / 30) * PI)) * 2) / 3

export const transformLon = (x: number, y: number) =>
  300 +
  x +
  2 * y +
  0.1 * x * x +
  0.1 * x * y +
  0.1 * sqrt(abs(x)) +
  wave(x) +
  ((20 * sin(x * PI) + 40 * sin((x / 3) * PI)) * 2) / 3 +
  ((150 * sin((x / 12) * PI) + 300 * sin((x / 30) * PI)) * 2) / 3

/** The offset of a point on Chinese maps. */
export function delta(lat: number, lon: number): Degrees {
  const [x, y] = [lon - 105, lat - 35]
  const curvature = 1 - SQUARED_ECCENTRICITY * sin(radians(lat)) ** 2
  const metresNorth = (AXIS * (1 - SQUARED_ECCENTRICITY)) / (curvature * sqrt(curvature))
  const metresEast = (AXIS / sqrt(curvature)) * cos(radians(lat))
  return {
    lat: (transformLat(x, y) * 180) / (metresNorth * PI),
    lon: (transformLon(x, y) * 180) / (metresEast * PI),
  }
}

/** From WGS-84 to GCJ-02. Also takes texts. A point without an offset is returned unchanged. */
export function gcj_encrypt<T extends number | string>(lat: T, lon: T): { lat: T | number; lon: T | number } {
  const [north, east] = [Number(lat), Number(lon)]
  if (!isInChina(north, east)) return { lat, lon }
  const moved = delta(north, east)
  return { lat: north + moved.lat, lon: east + moved.lon }
}

/** From BD-09 to GCJ-02. */
export function bd_decrypt(lat: number, lon: number): Degrees {
  const turn = (PI * 3000) / 180
  const [x, y] = [lon - 0.0065, lat - 0.006]
  const length = sqrt(x * x + y * y) - 0.00002 * sin(y * turn)
  const angle = atan2(y, x) - 0.000003 * cos(x * turn)
  return { lat: length * sin(angle), lon: length * cos(angle) }
}

/** From GCJ-02 to WGS-84, by a binary search. Too slow for long lists of points. */
export function gcj_decrypt_exact(lat: number, lon: number): Degrees {
  const low = { lat: lat - 0.01, lon: lon - 0.01 }
  const high = { lat: lat + 0.01, lon: lon + 0.01 }
  for (let step = 0; ; step++) {
    const guess = { lat: (low.lat + high.lat) / 2, lon: (low.lon + high.lon) / 2 }
    const mapped = gcj_encrypt(guess.lat, guess.lon)
    const off = { lat: mapped.lat - lat, lon: mapped.lon - lon }
    if ((abs(off.lat) < 1e-9 && abs(off.lon) < 1e-9) || step === 10000) return guess
    for (const axis of ['lat', 'lon'] as const) (off[axis] > 0 ? high : low)[axis] = guess[axis]
  }
}

/** Distance between two points, in the unit of `radius`: by default in metres. */
export function distance(latA: number, lonA: number, latB: number, lonB: number, radius = EARTH) {
  const [a, b] = [radians(latA), radians(latB)]
  const angle = cos(a) * cos(b) * cos(radians(lonA - lonB)) + sin(a) * sin(b)
  return acos(max(-1, min(1, angle))) * radius
}
