/*
 * Checks that `isShow` compares local times, whatever separators the date has.
 */
import { expect, test } from 'vitest'
import { isShow } from './bookings'

// An empty date has no digits, so it becomes an invalid `Date`, and comparing with that gives
// false.
test.each([
  ['2026-05-01', '2026-04-30T23:59:59', true],
  ['2026-05-01', '2026-05-01T00:00:01', false],
  ['2026-05-01 00:00:00', '2026-05-01T07:00:00', false],
  ['2026年5月1日', '2026-04-30T08:00:00', true],
  ['', '2026-04-30T08:00:00', false],
])('a booking for %s can be cancelled at %s: %s', (date, now, can) => expect(isShow(date, new Date(now))).toBe(can))
