/** The city's clocks show UTC+8, wherever the sandbox runs. */
process.env.TZ = 'Asia/Shanghai'

const two = (number: number) => String(number).padStart(2, '0')

/** The format of the city's servers, in their time zone, "2024-03-07 08:00:00". */
export function timeText(moment: Date) {
  const day = [moment.getFullYear(), two(moment.getMonth() + 1), two(moment.getDate())].join('-')
  return `${day} ${[moment.getHours(), moment.getMinutes(), moment.getSeconds()].map(two).join(':')}`
}

/** A time some days ago, but never in the future. */
export function daysAgo(days: number, clock = '10:00') {
  const [hours, minutes] = clock.split(':').map(Number)
  const moment = new Date()
  moment.setDate(moment.getDate() - days)
  moment.setHours(hours, minutes, 0)
  return timeText(new Date(Math.min(moment.getTime(), Date.now())))
}

/** The date in some days: "2024-03-07". */
export function daysAhead(days: number) {
  const moment = new Date()
  moment.setDate(moment.getDate() + days)
  return timeText(moment).slice(0, 10)
}

/** The date in some days, with a time. */
export const inDays = (days: number, clock: string) => `${daysAhead(days)} ${clock}`
