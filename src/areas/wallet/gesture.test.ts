import { expect, test } from 'vitest'
import { formatPass, touched, WIDTH } from './gesture'

/** The chain of a finger that is noticed at these places, on a pad 330 wide. */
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
    'the corner of a square counts, its edge does not',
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
    'a point that was only crossed is left out',
    [
      [60, 60],
      [270, 60],
    ],
    '13',
  ],
])('%s', (_, places, pattern) => {
  expect(drawn(...places)).toBe(pattern)
})
