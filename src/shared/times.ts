import { textOf, twoDigits } from './texts'

/** Waits for a time in ms. */
export const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/**
 * Reads a server's time, "2024-03-05 09:30:00", as the phone's local time, so that it is shown as written. An invalid date for
 * anything else.
 */
export const serverTime = (time: unknown) =>
  new Date(typeof time === 'string' && /^\d{4}-/.test(time) ? time.replace(' ', 'T') : NaN)

/** The timestamp in ms of a server's time, for deadlines. The city is in UTC+8, wherever the phone is. */
export const cityTime = (time: unknown) => Number(new Date(typeof time === 'string' ? `${time.replace(' ', 'T')}+08:00` : NaN))

/** The timestamp at which a day ends in the city. A time after the date is ignored. */
export const endOfDay = (day: unknown) => cityTime(`${textOf(day).slice(0, 10)} 00:00:00`) + 86_400_000

/** The time of a message centre's row: "14:05", "昨天" or "2024/03/05". */
export function messageTime(time: unknown, now = new Date()): string {
  const date = serverTime(time)
  if (isNaN(date.getTime())) return ''
  if (isSameDay(date, now)) return hourAndMinute(date)
  if (isSameDay(date, dayBefore(now))) return '昨天'
  return [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('/')
}

/** The time above a notice: "昨天 上午09:30", "3月5日 凌晨06:59". Today's times have no day: " 下午14:05". */
export function noticeTime(time: unknown, now = new Date()): string {
  const date = serverTime(time)
  if (isNaN(date.getTime())) return ''
  const year = date.getFullYear() === now.getFullYear() ? '' : `${date.getFullYear()}年`
  return `${year}${day(date, now)} ${period(date.getHours())}${hourAndMinute(date)}`
}

function day(date: Date, now: Date): string {
  if (isSameDay(date, now)) return ''
  return isSameDay(date, dayBefore(now)) ? '昨天' : `${date.getMonth() + 1}月${date.getDate()}日`
}

function period(hour: number): string {
  if (hour <= 6) return '凌晨'
  if (hour <= 12) return '上午'
  return hour <= 18 ? '下午' : '晚上'
}

const hourAndMinute = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`
const isSameDay = (one: Date, other: Date) => one.toDateString() === other.toDateString()
const dayBefore = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate() - 1)

/** The local time of Unix seconds, written as servers write one; '' for none. */
export function timeOf(seconds?: number | string | null): string {
  const date = new Date(Number(seconds) * 1000)
  if (!seconds || isNaN(date.getTime())) return ''
  return new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ')
}

/** A date as servers write it, "2024-03-05", which is also the Swedish format. */
export const dayText = (date = new Date()) => date.toLocaleDateString('sv')

/** A length of time on a clock: "00:07:30". */
export const formatClock = (seconds: number) =>
  [seconds / 3600, (seconds % 3600) / 60, seconds % 60].map(part => twoDigits(Math.floor(part))).join(':')

/** The position of a player: "07:30", or "01:02:05" from an hour on. */
export const formatTime = (seconds: number) => formatClock(seconds).slice(seconds < 3600 ? 3 : 0)
