/*
 * Pins how `dateOf` tells bare months from full dates by text length.
 */
import { expect, test } from 'vitest'
import { dateOf } from './gas'

test.each([
  ['202605', '2026年05月'],
  [202605, '2026年05月'],
  ['2026-05-08 10:24:08', '2026年05月08日'],
  [null, ''],
])('the date %s shows as "%s"', (date, text) => expect(dateOf(date)).toBe(text))
