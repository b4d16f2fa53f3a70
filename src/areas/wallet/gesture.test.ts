/*
 * Replays pointer positions through `pointAt` and `formatPass` and compares the digits. Pixels of
 * the 330 px pad are scaled to `WIDTH`, so one unit is 30 px and point 1 lies at 60, 60.
 */
import { expect, test } from 'vitest'
import { formatPass, pointAt, WIDTH } from './gesture'

/** The pattern after pointer events at these positions, on a pad 330 px wide. */
function patternOf(...positions: [x: number, y: number][]) {
  const chain: number[] = []
  // The chain grows inside the loop, so each lookup skips points already hit; a miss gives
  // undefined, which `?? []` and `flat` turn into no push.
  for (const [x, y] of positions) chain.push(...[pointAt((x * WIDTH) / 330, (y * WIDTH) / 330, chain) ?? []].flat())
  return formatPass(chain)
}

test.each<[string, [number, number][], string]>([
  [
    'the points are numbered in rows from the top left',
    [
      [60, 60],
      [165, 60],
      [270, 60],
      [270, 165],
      [165, 270],
    ],
    '12368',
  ],
  [
    'a point is hit inside the square around it, but not on the border of the square',
    [
      [31, 89],
      [165, 30],
      [270, 90],
    ],
    '1',
  ],
  [
    'no point is in a pattern twice',
    [
      [60, 60],
      [165, 165],
      [60, 60],
      [270, 270],
    ],
    '159',
  ],
  [
    'a point is skipped if the finger crosses it between two events',
    [
      [60, 60],
      [270, 60],
    ],
    '13',
  ],
])('%s', (_, positions, pattern) => {
  expect(patternOf(...positions)).toBe(pattern)
})
