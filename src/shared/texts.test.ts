/*
 * Checks the text helpers for padding, emoji, amounts and file sizes by pairs of input and
 * expected output.
 */
import { expect, test } from 'vitest'
import { checkDate, twoDigits, restoreEmoji, formatSize, onlyNumber, utf16toEntities, yuan } from './texts'

test('single digits get a "0"', () => {
  expect([7, 12, 0].map(twoDigits)).toEqual(['07', '12', '00'])
  expect(['7', '12', ''].map(checkDate)).toEqual(['07', '12', ''])
})

// A hexadecimal entity and a lone surrogate match neither pattern, so they stay the same both
// ways.
test.each([
  ['好😀', '好&#128512;'],
  ['&#60;b> & &#x41;', '&#60;b> & &#x41;'],
  ['\ud83d', '\ud83d'],
])('a post with "%s" is sent as "%s", and decoded again', (typed, sent) => {
  expect(utf16toEntities(typed)).toBe(sent)
  expect(restoreEmoji(sent)).toBe(typed)
})

test('a number beyond all characters stays as it is', () => {
  // `String.fromCodePoint` throws above 0x10ffff, so the range has to be checked before decoding.
  expect(restoreEmoji('&#99999999;')).toBe('&#99999999;')
})

// A comma before exactly three digits groups thousands and is dropped; in "12,50" it becomes the
// point. One leading point is removed, so "..5" keeps the other.
test.each([
  ['12.3.4abc', '12.34'],
  ['.5', '5'],
  ['..5', '.5'],
  ['1..2', '1.2'],
  ['12.', '12.'],
  ['12.345', '12.34'],
  ['¥-3', '3'],
  ['300。5', '300.5'],
  ['12,50', '12.50'],
  ['1,250.00', '1250.00'],
])('an amount field turns "%s" into "%s"', (typed, kept) => {
  expect(onlyNumber(typed)).toBe(kept)
})

test.each([
  [0, '0B'],
  [1023.9, '1023B'],
  [1024, '1.00KB'],
  [1536, '1.50KB'],
  [1048576, '1.00MB'],
  [1073741824, '1.00GB'],
  [1099511627776, '1024.00GB'],
])('%d bytes are %s', (bytes, text) => {
  expect(formatSize(bytes)).toBe(text)
})

test('amounts have two decimals', () => {
  // -0.001 rounds to -0 cents, which `toFixed` writes without a sign.
  expect([0.1 + 0.2, '12', '3.456', -0.001].map(yuan)).toEqual(['0.30', '12.00', '3.46', '0.00'])
})
