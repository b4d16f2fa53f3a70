/** The month so many months ago: "202605". */
export function monthAgo(months: number) {
  const day = new Date()
  day.setMonth(day.getMonth() - months, 1)
  return `${day.getFullYear()}${String(day.getMonth() + 1).padStart(2, '0')}`
}
