/*
 * Checks that a key press extends an entry only up to its length, and that erasing removes the
 * last character, if there is one.
 */
import { expect, test } from 'vitest'
import { entryAfter } from './keypad'

test.each([
  ['', '7', '7'],
  ['13579', '0', '135790'],
  ['135790', '4', '135790'],
  ['135790', '×', '13579'],
  ['', '×', ''],
])('in "%s" the key %s gives "%s"', (entry, key, next) => {
  expect(entryAfter(entry, key, 6)).toBe(next)
})

test('X is entered like a digit, because identity numbers may end in it', () => {
  expect([...'002X5'].reduce((entry, key) => entryAfter(entry, key, 4), '')).toBe('002X')
})
