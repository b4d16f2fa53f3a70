import { Refusal } from '@/api/answers'
import { signInOpened } from '@/api/opening/signIn'
import type { ApiResponse } from '@/api/records'
import { RequestFailure } from '@/api/server'
import { useHeldTask, useServer, useWaitForFront } from '@/composables/requests'
import { ask, withIndicator, showAlert } from '@/platform/dialogs'
import { unsettledIds } from '@/api/residents'
import { isNumber, textOf } from '@/shared/texts'
import { canCancel, isBooked, renewBookings } from './bookings'
import type { HospitalAppointment } from './records'

/** Ids of bookings that the resident has begun to cancel, until their refund is confirmed. */
const unrefundedIds = unsettledIds('jk_hospital_refunds')

/** Label of a booking's button: cancel it, or request its refund. `undefined` if neither is possible. */
export function cancelLabel(booking: HospitalAppointment) {
  if (canCancel(booking)) return '取消预约'
  return !isBooked(booking) && unrefundedIds.has(booking.id) ? '申请退款' : undefined
}

/** The server sends `code`, `success` or both. */
const isRefunded = ({ code, success = isNumber(code) }: ApiResponse) => String(success) === 'true' && Number(code ?? 1) === 1

/** Cancels a booking and requests the refund of its fee. `onDone` runs after the user has closed the message of success. */
export function useCancelling(onDone = () => {}) {
  const { get, post } = useServer()
  const waitForFront = useWaitForFront()

  const loadBooking = (id: HospitalAppointment['id']) =>
    get<HospitalAppointment>('home/Hospital_service/orderDetail', { id }, { by: { code: 1 }, needs: 'id' })

  async function cancel(booking: HospitalAppointment) {
    const { id, cyyh, cjylsh, cddh, mje } = booking
    const instead = ({ msg }: ApiResponse) => `${textOf(msg) || '取消失败'},请重试！`
    try {
      await post('home/Hospital_service/cancel', { id, cyyh, cjylsh, cddh, mje }, { by: { code: 1 }, instead })
    } catch (fault) {
      // Another phone, or an earlier try whose answer got lost, may have cancelled the booking. Its refund may still be missing.
      if (!isBooked(await loadBooking(id))) return
      if (fault instanceof Refusal && isNumber(fault.answer?.code)) unrefundedIds.end(booking.id)
      throw fault
    }
  }

  /** Requests the refund. Returns the error message if that fails. */
  async function refund(booking: HospitalAppointment) {
    const { cjylsh, mje, cddh } = booking
    try {
      await post('/home/hospitalService/refund', { cjylsh, mje, cddh }, { by: isRefunded })
      unrefundedIds.end(booking.id)
    } catch (fault) {
      if (fault instanceof Refusal || fault instanceof RequestFailure) return fault.message
      throw fault
    } finally {
      renewBookings()
      // If the session has expired, the failure is told after sign-in.
      await signInOpened()
    }
  }

  async function tellRefund(booking: HospitalAppointment, fault?: string) {
    while (fault !== undefined) {
      const question = `${fault}\n预约已取消，但退款还没有申请成功。`.trim()
      if (!(await ask(question, { title: '提示', yes: '重新申请', no: '稍后' }))) return
      fault = await withIndicator(refund(booking)).finally(waitForFront)
    }
    await showAlert('取消成功，预约费用将原路退回至您的付款账户', { title: '提示' })
    onDone()
  }

  const { run } = useHeldTask(async (id: HospitalAppointment['id']) => {
    const booking = await loadBooking(id)
    // Stored before the requests, whose answers may get lost. A booking that another phone has cancelled may lack its refund.
    await unrefundedIds.add(booking.id)
    if (isBooked(booking)) await cancel(booking).finally(renewBookings)
    const fault = await refund(booking)
    return () => tellRefund(booking, fault)
  })

  return async (booking: HospitalAppointment) => {
    const isSure = !isBooked(booking) || (await ask('是否确定取消预约？'))
    if (isSure) run(booking.id)
  }
}
