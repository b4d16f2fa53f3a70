import { expect, test } from 'vitest'
import { daysLeft, isMovable } from './planChange'

const left = daysLeft(new Date('2024-02-09T00:30:00'))

test('a visit can be moved within what is left of its month', () =>
  expect(left).toEqual({ startDate: '2024-02-09', endDate: '2024-02-29' }))

test.each([
  ['2024-02-09', 0, true],
  ['2024-02-29', '0', true],
  ['2024-02-08', 0, false],
  ['2024-03-01', 0, false],
  ['2024-02-20', 1, false],
  ['2024-02-20', null, false],
  [undefined, 0, false],
])('%s with the flag %s', (service_date, do_flag, movable) => expect(isMovable({ service_date, do_flag }, left)).toBe(movable))
