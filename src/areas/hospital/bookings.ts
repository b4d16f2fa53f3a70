import { fire } from '@/platform/events'
import { textOf } from '@/shared/texts'
import type { HospitalAppointment } from './records'

export const isBooked = ({ status }: Pick<HospitalAppointment, 'status'>) => status == 2

export const stateOf = (appointment: HospitalAppointment) => (isBooked(appointment) ? '预约成功' : '预约取消')

/** Whether the day has yet to begin. Read by its numbers, since browsers take "2026-05-01" for a time in London. */
export function isShow(date: string, now = new Date()) {
  const [year, month, day] = (textOf(date).match(/\d+/g) ?? []).map(Number)
  return now <= new Date(year, month - 1, day)
}

export const canCancel = (appointment: HospitalAppointment) => isBooked(appointment) && isShow(appointment.date)

/** Loads everything anew that shows bookings. */
export function renewBookings() {
  for (const page of ['my/appointment_list', 'chineseHospital/appointment', 'chineseHospital/appointment_detail'])
    fire(page, 'refresh')
}
