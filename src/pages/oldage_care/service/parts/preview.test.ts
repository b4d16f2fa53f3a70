/*
 * On a screen of 390 by 844, x stays between 193 - 390 = -197 and 0, y between 0 and 844 - 244 =
 * 600.
 */
import { expect, test } from 'vitest'
import { keepOnScreen } from './preview'

test.each([
  [-100, 50, -100, 50],
  [-900, -50, -197, 0],
  [80, 900, 0, 600],
])('dragged by %s and %s, the small picture rests at %s and %s', (x, y, restsX, restsY) => {
  expect(keepOnScreen({ x, y }, { width: 390, height: 844 })).toEqual({ x: restsX, y: restsY })
})
