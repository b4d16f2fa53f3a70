import { Refusal } from '@/api/answers'
import type { ApiResponse } from '@/api/records'
import { RequestFailure } from '@/api/server'
import { useServer, useHeldTask } from '@/composables/requests'
import { ask, during, showAlert } from '@/platform/dialogs'
import { unsettledIds } from '@/api/residents'
import { isNumber, textOf } from '@/shared/texts'
import { canCancel, isBooked, renewBookings } from './bookings'
import type { HospitalAppointment } from './records'

/** Cancelled bookings whose refund isn't confirmed yet. It can be requested again. */
const owed = unsettledIds('jk_hospital_refunds')

/** Label of a booking's button: cancel it, or request its refund. `undefined` if neither is possible. */
export function wayBack(appointment: HospitalAppointment) {
  if (canCancel(appointment)) return '取消预约'
  return !isBooked(appointment) && owed.has(appointment.id) ? '申请退款' : undefined
}

/** The server sends `code`, `success` or both. */
const isRefunded = ({ code, success = isNumber(code) }: ApiResponse) => String(success) === 'true' && Number(code ?? 1) === 1

/** Cancels a booking and has its fee paid back. `done` runs once the user has read that both have worked. */
export function useCancelling(done = () => {}) {
  const { get, post } = useServer()

  const look = (id: HospitalAppointment['id']) =>
    get<HospitalAppointment>('home/Hospital_service/orderDetail', { id }, { by: { code: 1 }, needs: 'id' })

  async function cancel(appointment: HospitalAppointment) {
    const { id, cyyh, cjylsh, cddh, mje } = appointment
    const instead = ({ msg }: ApiResponse) => `${textOf(msg) || '取消失败'},请重试！`
    try {
      await post('home/Hospital_service/cancel', { id, cyyh, cjylsh, cddh, mje }, { by: { code: 1 }, instead })
    } catch (fault) {
      // It may have been cancelled already: the answer was lost, or another phone was quicker. The refund may still be missing.
      if (!isBooked(await look(id))) return
      if (fault instanceof Refusal && isNumber(fault.answer?.code)) owed.end(appointment.id)
      throw fault
    }
  }

  /** Returns the error message if it fails. */
  async function refund(appointment: HospitalAppointment) {
    const { cjylsh, mje, cddh } = appointment
    try {
      await post('/home/hospitalService/refund', { cjylsh, mje, cddh }, { by: isRefunded })
      owed.end(appointment.id)
    } catch (fault) {
      if (fault instanceof Refusal || fault instanceof RequestFailure) return fault.message
      throw fault
    } finally {
      renewBookings()
    }
  }

  async function tellRefund(appointment: HospitalAppointment, fault?: string) {
    while (fault !== undefined) {
      const question = `${fault}\n预约已取消，但退款还没有申请成功。`
      // An empty message: sign-in has opened instead.
      if (!fault || !(await ask(question, { title: '提示', yes: '重新申请', no: '稍后' }))) return
      fault = await during(refund(appointment))
    }
    await showAlert('取消成功，预约费用将原路退回至您的付款账户', { title: '提示' })
    done()
  }

  const { run } = useHeldTask(async (id: HospitalAppointment['id']) => {
    const appointment = await look(id)
    // Stored before the request, whose answer may get lost. Also if another phone has cancelled the booking.
    await owed.add(appointment.id)
    if (isBooked(appointment)) await cancel(appointment)
    const fault = await refund(appointment)
    return () => tellRefund(appointment, fault)
  })

  return async (appointment: HospitalAppointment) => {
    const isSure = !isBooked(appointment) || (await ask('是否确定取消预约？'))
    if (isSure) run(appointment.id)
  }
}
