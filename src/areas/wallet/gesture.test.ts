import { expect, test } from 'vitest'
import { formatPass, touched, WIDTH } from './gesture'

/** The pattern after pointer events at these places, on a pad 330 px wide. */
function drawn(...places: [x: number, y: number][]) {
  const chain: number[] = []
  for (const [x, y] of places) chain.push(...[touched((x * WIDTH) / 330, (y * WIDTH) / 330, chain) ?? []].flat())
  return formatPass(chain)
}

test.each<[string, [number, number][], string]>([
  [
    'rows are numbered from the top left',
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
    'a point is touched within a square around it, whose border is outside',
    [
      [31, 89],
      [165, 30],
      [270, 90],
    ],
    '1',
  ],
  [
    'no point comes twice',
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
])('%s', (_, places, pattern) => {
  expect(drawn(...places)).toBe(pattern)
})
