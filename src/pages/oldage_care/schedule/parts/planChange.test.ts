/*
 * Tests both functions with one fixed day, so the results don't depend on today's date.
 */
import { expect, test } from 'vitest'
import { daysLeft, isMovable } from './planChange'

/**
 * A leap year, so day 0 of March gives 29 February. The time is local, just after midnight.
 */
const days = daysLeft(new Date('2024-02-09T00:30:00'))

test('a visit can be moved to any day that is left of the month', () =>
  expect(days).toEqual({ startDate: '2024-02-09', endDate: '2024-02-29' }))

test.each([
  ['2024-02-09', 0, true],
  ['2024-02-29', '0', true],
  ['2024-02-08', 0, false],
  ['2024-03-01', 0, false],
  ['2024-02-20', 1, false],
  ['2024-02-20', null, false],
  [undefined, 0, false],
])('whether a plan for %s with the flag %s can be moved: %s', (service_date, do_flag, movable) =>
  expect(isMovable({ service_date, do_flag }, days)).toBe(movable),
)
