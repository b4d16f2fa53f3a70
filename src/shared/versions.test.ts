import { expect, test } from 'vitest'
import { compareVersion } from './versions'

test.each([
  ['1.2.9', '1.2.10', true],
  ['1.2.10', '1.2.9', false],
  ['2.0', '1.9.9', false],
  ['1.2', '1.2.0', true],
  ['1.2.0', '1.2', false],
  ['1.2.0', '1.2.0', false],
  ['1.2.3.4', '1.2.3.4.5', false],
  // A part with more digits than the installed one counts as newer, whatever its value.
  ['1.6', '1.05', true],
  // "02" and "2" are equal, but a longer version is newer only if it begins with the installed one as written.
  ['1.02', '1.2.5', false],
  ['1.x', '1.5', false],
  ['', '1.0', false],
  ['1.0', undefined, false],
])('installed %s, server %s: newer is %s', (installed, server, newer) => {
  expect(compareVersion(installed, server)).toBe(newer)
})
