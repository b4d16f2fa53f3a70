/*
 * Checks the label of an ended session for each form of its pay flag, and the text for a session's
 * length.
 */
import { expect, test, vi } from 'vitest'
import { standingOf, timeDifference } from './sessions'

vi.mock('@/api/opening/openers')

test.each([
  [0, '待付款'],
  ['0', '待付款'],
  ['1', '已完成'],
  ['', undefined],
  [undefined, undefined],
])('an ended session with the pay flag %j shows as %s', (pay_flag, text) => {
  expect(standingOf({ record_id: 1, charging_status: 4, pay_flag })?.text).toBe(text)
})

// Units that are zero are dropped, but seconds stay: exactly two hours give '2小时0秒'.
test.each([
  ['2026-03-05 09:30:00', '2026-03-06 09:35:03', '1天5分3秒'],
  ['2026-03-05 23:00:00', '2026-03-06 01:00:00', '2小时0秒'],
  ['2026-03-05 09:30:00', '2026-03-05 09:30:45', '45秒'],
  ['2026-03-05 09:30:00', '', undefined],
])('a session from %s to %s lasts %s', (start, end, text) => {
  expect(timeDifference(start, end)).toBe(text)
})
