/*
 * Checks the conversions between map systems against fixed points, the edges of the areas that
 * decide whether a point gets an offset, and the distance formula. Latitudes come before
 * longitudes in the rows, as in the functions' parameters.
 */
import { expect, test } from 'vitest'
import * as GPS from './coordinates'

test.each([
  ['a satellite to the map', GPS.gcj_encrypt, [31, 120], [30.997835, 120.004745]],
  ['a satellite to the map', GPS.gcj_encrypt, [39.915, 116.404], [39.916404, 116.410244]],
  ["the other vendor's map to the map", GPS.bd_decrypt, [39.915, 116.404], [39.908657, 116.397627]],
  ['the map back to a satellite', GPS.gcj_decrypt_exact, [30.997835, 120.004745], [31, 120]],
] as const)('from %s', (_, convert, [lat, lon], [north, east]) => {
  const point = convert(lat, lon)
  expect(point.lat).toBeCloseTo(north, 5)
  expect(point.lon).toBeCloseTo(east, 5)
})

test('a position on the map is converted back exactly', () => {
  for (const [lat, lon] of [
    [30.997835, 120.004745],
    [22.5, 113.9],
    [45.75, 126.65],
  ]) {
    const found = GPS.gcj_decrypt_exact(lat, lon)
    const again = GPS.gcj_encrypt(found.lat, found.lon)
    // The search stops early only when its guess maps to within 1e-9 degrees on both axes, so a
    // guess returned because the steps ran out fails here.
    expect(Math.abs(again.lat - lat)).toBeLessThan(1e-9)
    expect(Math.abs(again.lon - lon)).toBeLessThan(1e-9)
  }
})

test('numbers may be texts, and points without an offset stay unchanged', () => {
  expect(GPS.gcj_encrypt('31', '120').lat).toBeCloseTo(30.997835, 5)
  expect(GPS.gcj_encrypt('48.85', '2.35')).toEqual({ lat: '48.85', lon: '2.35' })
  // This point lies in one of the region's rectangles but also in an excluded one, which takes
  // precedence.
  expect(GPS.gcj_encrypt(23.5, 121)).toEqual({ lat: 23.5, lon: 121 })
})

// Edges count for excluded rectangles too: 25.398623 is the northern edge of one, so that point is
// out.
test.each([
  [49.2204, 79.4462, true],
  [49.2205, 79.4462, false],
  [25.398623, 121, false],
  [25.398624, 121, true],
])('the edge of an area belongs to the area: %f, %f is in China: %s', (lat, lon, inside) =>
  expect(GPS.isInChina(lat, lon)).toBe(inside),
)

test.each([
  [0.8293, 72.004, false],
  [55.8271, 137.8347, false],
  [0.8292, 100, true],
  [55.8272, 100, true],
  [30, 72.0039, true],
  [30, 137.8348, true],
])('the edges of the box around China belong to it: %f, %f is outside: %s', (lat, lon, outside) =>
  expect(GPS.outOfChina(lat, lon)).toBe(outside),
)

test('the distance of two points is in metres, or in the unit of the radius', () => {
  expect(GPS.distance(31, 120, 31, 120)).toBe(0)
  // One degree along a meridian is π / 180 × 6371000, about 111195 metres.
  expect(GPS.distance(31, 120, 32, 120)).toBeCloseTo(111195, 0)
  expect(GPS.distance(31, 120, 32, 120, 6378.137)).toBeCloseTo(111.319, 3)
  expect(GPS.distance(31, 120, 30.997835, 120.004745)).toBeCloseTo(512, -1)
})
