import { fire } from '@/platform/events'
import { textOf } from '@/shared/texts'
import type { HospitalAppointment } from './records'

export const isBooked = ({ status }: Pick<HospitalAppointment, 'status'>) => status == 2

export const stateOf = (booking: HospitalAppointment) => (isBooked(booking) ? '预约成功' : '预约取消')

/**
 * Whether the date still lets a booking be cancelled: its day hasn't begun. Parses the date by hand, since `new Date("2026-05-01")`
 * is midnight in UTC.
 */
export function isShow(date: string, now = new Date()) {
  const [year, month, day] = (textOf(date).match(/\d+/g) ?? []).map(Number)
  return now <= new Date(year, month - 1, day)
}

export const canCancel = (booking: HospitalAppointment) => isBooked(booking) && isShow(booking.date)

/** Reloads all pages that show bookings. */
export function renewBookings() {
  for (const page of ['my/appointment_list', 'chineseHospital/appointment', 'chineseHospital/appointment_detail'])
    fire(page, 'refresh')
}
