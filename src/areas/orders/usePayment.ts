import { unansweredText, Refusal } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import { getWalletInfo, storeWallet } from '@/areas/wallet/wallet'
import { useServer } from '@/composables/requests'
import { during, showAlert, toast } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { pay } from '@/platform/companies/payment'
import { useInFront } from '@/platform/pages'
import { read } from '@/platform/storage'
import { useView } from '@/platform/views'
import { cents, yuan } from '@/shared/texts'
import { askOrder } from './centre/requests'
import { OrderStatus } from './centre/standing'
import { handOver, takeBack } from './leftAtWechat'
import { payEndpoint, paymentOf, WALLET, WECHAT, type PayWay } from './payWays'
import type { PayDeskOrder, PayResult, Receipt } from './records'
import { renewOrders } from './renewOrders'
import { services } from './services'

/**
 * Why a payment by WeChat wasn't needed; '' if it was. WeChat also collects for an order that was closed meanwhile, or that
 * another phone has paid in another way.
 */
async function surplusOf({ orderId, serviceId }: PayDeskOrder) {
  const { order_status, pay_channel } = await askOrder(
    { order_id: orderId, order_status: OrderStatus.unpaid, service_type: serviceId },
    {},
  )
  if (order_status === OrderStatus.closed) return '订单已关闭'
  return pay_channel && pay_channel !== WECHAT ? '订单此前已支付' : ''
}

/**
 * Sends a payment, and returns a function that shows the result, which `useHeldTask` runs at the end. `unsure` is called if it is
 * unknown whether the payment has arrived.
 */
export function usePayment(order: () => PayDeskOrder, unsure: (reason: string) => unknown) {
  const { post } = useServer()
  const view = useView()
  const isInFront = useInFront()

  const inDoubt = (reason: string) => async () => {
    await unsure(reason)
    renewOrders()
  }

  function arrived({ type }: PayWay, result: PayResult, surplus = '') {
    // Not before the receipt covers this page, which also reloads: a failure would be told over it.
    if (isInFront() && !view.signal.aborted) view.signal.addEventListener('abort', renewOrders)
    else renewOrders()
    const left = cents(read('jk_wallet_balance')) - cents(result.pay_money)
    if (type === WALLET && left >= 0) storeWallet({ jk_wallet_balance: yuan(left / 100) })
    // The real balance: another phone may have paid the order before, in another way.
    if (type === WALLET) getWalletInfo().catch(() => {})
    const extras: Receipt = { ...order(), ...result, type, surplus }
    return async () => {
      const address = view.address.replace(/[^/]*$/, 'pay_success')
      const name = services[order().serviceId]?.receipt
      if (!(await openWindow(address, { name, extras, fresh: true }))) toast('支付成功')
      view.close()
    }
  }

  async function payByWeChat(way: PayWay, { auth_code, ...result }: PayResult) {
    // Before WeChat can collect anything: the phone may end this app at any moment from then on.
    await handOver(order())
    try {
      const isPaid = await pay('weixin', auth_code!)
      if (isPaid === undefined) return inDoubt('微信没有返回付款结果。')()
      takeBack(order())
      if (!isPaid) return void toast('取消支付')
    } catch (fault) {
      takeBack(order())
      const isMissing = fault instanceof PhoneError && fault.code === 'unavailable'
      return void toast(isMissing ? '未安装微信，请选择其他付款方式' : '支付失败')
    }
    const surplus = await during(surplusOf(order())).catch(() => '')
    if (!surplus) toast('支付成功')
    await arrived(way, result, surplus)()
  }

  return async (way: PayWay, password?: string) => {
    const fields = paymentOf(order(), way, password)
    let result: PayResult | undefined
    try {
      result = await post<PayResult>(payEndpoint(order()), fields, { say: showAlert })
    } catch (fault) {
      const doubt = unansweredText(fault)
      if (doubt) return inDoubt(doubt)
      if (fault instanceof Refusal) {
        // The order may have been closed, and the wallet's balance have changed.
        renewOrders()
        getWalletInfo().catch(() => {})
      }
      throw fault
    }
    const status = Number(result?.status)
    if (result && status === 1) return arrived(way, result)
    if (result?.auth_code && status === 3 && way.type === WECHAT) return () => payByWeChat(way, result)
    return inDoubt('付款正在处理。')
  }
}
