import { openWindow } from '@/api/opening/openers'
import { tellUnsure } from '@/components/tellUnsure'
import { withIndicator, showAlert, toast } from '@/platform/dialogs'
import type { PhoneError } from '@/platform/errors'
import { send } from '@/platform/network'
import { frontSignal } from '@/platform/pages'
import * as payment from '@/platform/companies/payment'
import type { HospitalOrder } from './records'

/**
 * Starts the payment of an order. With `isWeb`, `url` is the payment company's web page, which opens in a view of its own.
 * Otherwise the phone's first payment app pays by the order text at `url`, and `onPaid` runs once that has succeeded.
 */
export async function payOutside(url: string, order: HospitalOrder, onPaid: (order: HospitalOrder) => void, isWeb?: unknown) {
  const extras = { link: url, data: order }
  if (isWeb) return openWindow('chineseHospital/alipay_detail', { name: 'alipay_detail.html', extras })
  const [channel] = await payment.channels()
  if (!channel) return showAlert('获取支付通道失败：手机上没有支付应用')
  await pay(url, order, channel, onPaid)
}

async function pay(url: string, order: HospitalOrder, channel: payment.Channel, onPaid: (order: HospitalOrder) => void) {
  const { status, text, aborted } = await withIndicator(send(url, { signal: frontSignal() }))
  if (aborted) return
  if (status !== 200) return showAlert('获取订单信息失败，请稍后再试！')
  try {
    const isPaid = await payment.pay(channel, text)
    if (isPaid === undefined) return tellUnsure('没有返回付款结果。')
    if (!isPaid) return toast('支付失败：已取消')
  } catch (fault) {
    return toast(`支付失败：${(fault as PhoneError).code}`)
  }
  await showAlert('支付成功！')
  onPaid(order)
}
