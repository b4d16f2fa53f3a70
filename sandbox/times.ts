/** The sandbox uses the city's time zone (UTC+8), wherever it runs. */
process.env.TZ = 'Asia/Shanghai'

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** Formats a time as the city's servers do: "2024-03-07 08:00:00". */
export function timeText(moment: Date) {
  const day = [moment.getFullYear(), twoDigits(moment.getMonth() + 1), twoDigits(moment.getDate())].join('-')
  return `${day} ${[moment.getHours(), moment.getMinutes(), moment.getSeconds()].map(twoDigits).join(':')}`
}

/** The given time of the day, `days` days ago, but never in the future. */
export function daysAgo(days: number, clock = '10:00') {
  const [hours, minutes] = clock.split(':').map(Number)
  const moment = new Date()
  moment.setDate(moment.getDate() - days)
  moment.setHours(hours, minutes, 0)
  return timeText(new Date(Math.min(moment.getTime(), Date.now())))
}

/** The date in `days` days: "2024-03-07". */
export function daysAhead(days: number) {
  const moment = new Date()
  moment.setDate(moment.getDate() + days)
  return timeText(moment).slice(0, 10)
}

/** The date in `days` days, with a time: "2024-03-07 08:00". */
export const inDays = (days: number, clock: string) => `${daysAhead(days)} ${clock}`
