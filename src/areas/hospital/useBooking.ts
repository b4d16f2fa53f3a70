import { ref } from 'vue'
import { Refusal, unansweredText } from '@/api/answers'
import { askUnsure } from '@/components/tellUnsure'
import { usePolling, useHeldTask, useServer } from '@/composables/requests'
import { countUse } from '@/platform/companies/statistics'
import { showAlert, toast } from '@/platform/dialogs'
import { onEvent } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { find } from '@/platform/views'
import { isWeb } from '@/shared/addresses'
import { textOf } from '@/shared/texts'
import { pause } from '@/shared/times'
import { renewBookings } from './bookings'
import { payOutside } from './channels'
import { forgetOrder, isPaid, keepOrder, paidOrder, waitingOrder, type Visit } from './placedOrders'
import type { HospitalOrder } from './records'

const instead = '预约失败'
const noteResult = (result: '成功' | '失败') => countUse('hospitalOrder', { name: '中医院', result })

/** Orders a slot and opens the payment company's page. `bookedOrder` is set once the order is paid. */
export function useBooking(slot: string, fields: () => Fields & Visit) {
  const { post } = useServer()
  const bookedOrder = ref<HospitalOrder>()

  function finish(order: HospitalOrder) {
    if (bookedOrder.value) return
    noteResult('成功')
    forgetOrder(order)
    renewBookings()
    bookedOrder.value = order
    // A second attempt may have opened the payment page before the first payment arrived.
    find('chineseHospital/alipay_detail')?.close()
  }

  let unpaidOrder: HospitalOrder
  const pollPayment = usePolling(
    async () => {
      if (await isPaid(unpaidOrder).catch(() => false)) finish(unpaidOrder)
    },
    () => !!bookedOrder.value,
  )

  const askLink = (order: HospitalOrder) =>
    post<string>(
      '/home/hospitalService/alipay',
      { ...order },
      { by: ({ success, data }) => success === true && isWeb(textOf(data)), needs: true, instead, tokenRequest: false },
    )

  /** Gets the payment page of an earlier order of the slot, if one is still unpaid: a single order can't be paid twice. */
  async function reuseOrder() {
    const order = waitingOrder(slot)
    if (!order) return
    try {
      return { order, link: await askLink(order) }
    } catch (fault) {
      if (!(fault instanceof Refusal)) throw fault
    }
  }

  /** An order got no answer. */
  let isUnanswered = false

  async function placeOrder() {
    const order = await post<HospitalOrder>('home/Hospital_service/order', fields(), {
      by: { code: 1 },
      needs: 'cyyh',
      instead,
    }).catch(fault => {
      isUnanswered ||= !!unansweredText(fault)
      throw fault
    })
    isUnanswered = false
    await keepOrder(slot, order)
    return { order, link: await askLink(order) }
  }

  /** `isSure`: the order is placed, whatever has become of an unanswered one. */
  const { run: confirm } = useHeldTask(async (isSure: boolean = false) => {
    const paid = isSure ? undefined : await paidOrder(slot, fields(), isUnanswered)
    if (paid === null) return () => void offerSecondTry()
    if (paid) return () => finish(paid)
    // An earlier payment may have arrived during the request.
    if (bookedOrder.value) return
    try {
      const { order, link } = (await reuseOrder()) ?? (await placeOrder())
      // `true`: the link is a web page, so no payment app is needed.
      return () => bookedOrder.value || payOutside(link, order, finish, true)
    } catch (fault) {
      if (fault instanceof Refusal) noteResult('失败')
      throw fault
    }
  }, '提交中...')

  async function offerSecondTry() {
    if (await askUnsure('预约')) confirm(true)
  }

  const { run: checkPayment } = useHeldTask(async (order: HospitalOrder) => {
    // The hospital learns of a payment with a short delay.
    await pause(2000)
    const paid = await isPaid(order).catch(() => undefined)
    if (paid) return () => finish(order)
    if (bookedOrder.value) return
    unpaidOrder = order
    pollPayment()
    if (paid === false) noteResult('失败')
    return () => {
      // The payment may have arrived while another page was in front.
      if (bookedOrder.value) return
      if (paid === false) return toast('支付失败，请重试')
      return showAlert('暂时查不到付款结果。如果您已经付款，请稍后再点“确认预约”，系统会先核对，不会重复收费。')
    }
  })
  // The payment company's page has closed.
  onEvent('isPay', checkPayment)

  return { bookedOrder, confirm }
}
