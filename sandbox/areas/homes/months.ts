/** "202605" */
export function monthAgo(ago: number) {
  const day = new Date()
  day.setMonth(day.getMonth() - ago, 1)
  return `${day.getFullYear()}${String(day.getMonth() + 1).padStart(2, '0')}`
}
