/** A time as servers write it, "2024-03-05 09:30:00", on the phone's clock. */
export const serverTime = (time: string) => new Date(time.replace(' ', 'T'))

/** The time of a message centre's row: "14:05", "昨天" or "2024/03/05". */
export function newestTime(time: string, now = new Date()): string {
  const date = serverTime(time)
  if (isSameDay(date, now)) return clock(time)
  return isSameDay(date, dayBefore(now)) ? '昨天' : time.slice(0, 10).replaceAll('-', '/')
}

/** The time above a notice: "昨天 上午09:30", "3月5日 凌晨06:59". That of today begins with the blank. */
export function noticeTime(time: string, now = new Date()): string {
  const date = serverTime(time)
  if (isNaN(date.getTime())) return ''
  const year = date.getFullYear() === now.getFullYear() ? '' : `${date.getFullYear()}年`
  return `${year}${day(date, now)} ${period(date.getHours())}${clock(time)}`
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

const clock = (time: string) => time.slice(11, 16)
const isSameDay = (one: Date, other: Date) => one.toDateString() === other.toDateString()
const dayBefore = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate() - 1)
