import type { PlanRecord } from '@/areas/care/records'
import { textOf } from '@/shared/texts'
import { dayText } from '@/shared/times'

/** The first and last day to which a visit can still be moved: today, and the end of this month. */
export const daysLeft = (now = new Date()) => ({
  startDate: dayText(now),
  endDate: dayText(new Date(now.getFullYear(), now.getMonth() + 1, 0)),
})

/** Whether the server lets the plan be moved (`do_flag` 0), and its day is one of those left. */
export function isMovable({ do_flag, service_date }: Partial<PlanRecord>, { startDate, endDate } = daysLeft()) {
  const day = textOf(service_date).slice(0, 10)
  return textOf(do_flag) === '0' && startDate <= day && day <= endDate
}
