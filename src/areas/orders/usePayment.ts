import { unansweredText, Refusal } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import { getWalletInfo, storeWallet } from '@/areas/wallet/wallet'
import { useServer, useWaitForFront } from '@/composables/requests'
import { withIndicator, showAlert, toast } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { pay } from '@/platform/companies/payment'
import { useInFront } from '@/platform/pages'
import { read } from '@/platform/storage'
import { useView } from '@/platform/views'
import { cents, yuan } from '@/shared/texts'
import { askUnpaidOrder } from './centre/requests'
import { notePending, forgetPending } from './leftAtWechat'
import { payEndpoint, paymentOf, surplusOf, WALLET, WECHAT, type PayWay } from './payWays'
import type { PayDeskOrder, PayResult, Receipt } from './records'
import { renewOrders } from './renewOrders'
import { services } from './services'

/**
 * The returned function sends a payment, and returns another one that shows the result, for `useHeldTask`. `onUnsure` runs if it
 * is unknown whether the payment has arrived.
 */
export function usePayment(order: () => PayDeskOrder, onUnsure: (reason: string) => unknown) {
  const { post } = useServer()
  const view = useView()
  const isInFront = useInFront()
  const waitForFront = useWaitForFront()

  const reportUnsure = (reason: string) => async () => {
    await onUnsure(reason)
    renewOrders()
  }

  /** Updates the wallet's balance, and returns a function that opens the receipt. */
  function finish({ type }: PayWay, result: PayResult, surplus = '') {
    // This page reloads too. Its error message would cover the receipt, so the reload waits until the page has closed.
    if (isInFront() && !view.signal.aborted) view.signal.addEventListener('abort', renewOrders)
    else renewOrders()
    const balance = cents(read('jk_wallet_balance')) - cents(result.pay_money)
    if (type === WALLET && balance >= 0) storeWallet({ jk_wallet_balance: yuan(balance / 100) })
    // Loads the real balance: if another phone had paid the order first, the wallet was not charged.
    if (type === WALLET) getWalletInfo().catch(() => {})
    const extras: Receipt = { ...order(), ...result, type, surplus }
    return async () => {
      const address = view.address.replace(/[^/]*$/, 'pay_success')
      const viewName = services[order().serviceId]?.receipt
      if (!(await openWindow(address, { name: viewName, extras, evenIfOpen: true }))) toast('支付成功')
      view.close()
    }
  }

  async function payByWeChat(way: PayWay, { auth_code, ...result }: PayResult) {
    // Stored before WeChat opens, because from then on the phone may end this app at any moment.
    await notePending(order())
    try {
      // In WeChat the user may have tapped a message of this app, whose page is in front now.
      const isPaid = await pay('weixin', auth_code!).finally(waitForFront)
      if (isPaid === undefined) return reportUnsure('微信没有返回付款结果。')()
      forgetPending(order())
      if (!isPaid) return void toast('取消支付')
    } catch (fault) {
      forgetPending(order())
      const isMissing = fault instanceof PhoneError && fault.code === 'unavailable'
      return void toast(isMissing ? '未安装微信，请选择其他付款方式' : '支付失败')
    }
    const { orderId, serviceId } = order()
    const surplus = await withIndicator(askUnpaidOrder(orderId, serviceId)).then(surplusOf, () => '')
    const showReceipt = finish(way, result, surplus)
    // A needless payment is explained at once, even over another page: the order's page may have no pay desk any more on the way back.
    if (!surplus) {
      await waitForFront()
      toast('支付成功')
    }
    await showReceipt()
  }

  return async (way: PayWay, password?: string) => {
    const fields = paymentOf(order(), way, password)
    let result: PayResult | undefined
    try {
      result = await post<PayResult>(payEndpoint(order()), fields, { say: showAlert })
    } catch (fault) {
      const reason = unansweredText(fault)
      if (reason) return reportUnsure(reason)
      if (fault instanceof Refusal) {
        // The order may have been closed, and the wallet's balance have changed.
        renewOrders()
        getWalletInfo().catch(() => {})
      }
      throw fault
    }
    const status = Number(result?.status)
    if (result && status === 1) return finish(way, result)
    if (result?.auth_code && status === 3 && way.type === WECHAT) return () => payByWeChat(way, result)
    return reportUnsure('付款正在处理。')
  }
}
