/*
 * Checks how server times are shown in lists and above notices, how durations are written, and how
 * deadlines are read.
 */
import { expect, test } from 'vitest'
import { cityTime, formatClock, formatTime, messageTime, noticeTime } from './times'

/**
 * Without a zone the text is read as local time, as in `serverTime`, so the expected texts don't
 * depend on the zone of the machine.
 */
const noon = (day: string) => new Date(`${day}T12:00:00`)

// The hour alone decides the period, and its limits are inclusive: 12:01 is still 上午 and 18:59
// still 下午. "0000-00-00" has the right form but is no valid date, so it shows as ''.
test.each([
  ['2024-03-07 14:05:59', '2024-03-07', '14:05', ' 下午14:05'],
  ['2024-03-06 09:30:00', '2024-03-07', '昨天', '昨天 上午09:30'],
  ['2024-02-29 00:00:00', '2024-03-01', '昨天', '昨天 凌晨00:00'],
  ['2024-03-05 06:59:00', '2024-03-07', '2024/03/05', '3月5日 凌晨06:59'],
  ['2023-12-25 19:00:00', '2024-03-07', '2023/12/25', '2023年12月25日 晚上19:00'],
  ['2023-12-31 18:59:00', '2024-01-01', '昨天', '2023年昨天 下午18:59'],
  ['2023-03-07 12:01:00', '2024-03-07', '2023/03/07', '2023年3月7日 上午12:01'],
  ['0000-00-00 00:00:00', '2024-03-07', '', ''],
  [null, '2024-03-07', '', ''],
  [5, '2024-03-07', '', ''],
])('"%s" on %s shows as "%s" in a list, and as "%s" above a notice', (time, today, inList, aboveNotice) => {
  expect(messageTime(time, noon(today))).toBe(inList)
  expect(noticeTime(time, noon(today))).toBe(aboveNotice)
})

test.each([
  [75.6, '01:15'],
  [5, '00:05'],
  [3599, '59:59'],
  [3725, '01:02:05'],
])('%f seconds of a recording show as %s', (seconds, shown) => expect(formatTime(seconds)).toBe(shown))

test.each([
  [59 * 60 + 59, '00:59:59'],
  [3600, '01:00:00'],
  [360_000, '100:00:00'],
])('%i seconds of a visit show as %s', (seconds, shown) => expect(formatClock(seconds)).toBe(shown))

// Eight o'clock in UTC+8 is midnight in UTC.
test('deadlines are in the city’s time zone', () => {
  expect(cityTime('2024-03-07 08:00:00')).toBe(Date.UTC(2024, 2, 7))
  expect(cityTime('')).toBeNaN()
})
