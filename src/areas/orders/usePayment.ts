import { doubtOf, Refusal } from '@/api/answers'
import { openWindow } from '@/api/opening'
import { storeOwn } from '@/areas/account/profile'
import { getWalletInfo } from '@/areas/wallet/wallet'
import { useServer } from '@/composables/requests'
import { tell, toast } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { announce } from '@/platform/events'
import { pay } from '@/platform/companies/payment'
import { read } from '@/platform/storage'
import { useView } from '@/platform/views'
import { cents, yuan } from '@/shared/texts'
import { handOver, takeBack } from './leftAtWechat'
import { payEndpoint, paymentOf, WALLET, WECHAT, type PayWay } from './payWays'
import type { PayDeskOrder, PayResult, Receipt } from './records'
import { renewOrders } from './renewOrders'
import { services } from './services'

/**
 * Sends a payment, and returns what `useTask` runs at the end: it shows the result. `unsure` is called when nobody knows whether
 * the payment has arrived.
 */
export function usePayment(order: () => PayDeskOrder, unsure: (reason: string) => unknown) {
  const { post } = useServer()
  const view = useView()

  const inDoubt = (reason: string) => async () => {
    await unsure(reason)
    renewOrders()
  }

  function arrived({ type }: PayWay, result: PayResult) {
    renewOrders()
    const left = cents(read('jk_wallet_balance')) - cents(result.pay_money)
    if (type === WALLET && left >= 0) {
      storeOwn({ jk_wallet_balance: yuan(left / 100) })
      announce('updateBalance')
    }
    // The real balance: another phone may have paid the order before, in another way.
    if (type === WALLET) getWalletInfo({ quiet: true }).catch(() => {})
    const extras: Receipt = { ...order(), ...result, type }
    return async () => {
      const address = view.address.replace(/[^/]*$/, 'pay_success')
      const name = services[order().serviceId]?.receipt
      if (!(await openWindow(address, { name, extras, fresh: true }))) toast('支付成功')
      view.close()
    }
  }

  async function payByWeChat(way: PayWay, { auth_code, ...result }: PayResult) {
    handOver(order())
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
    toast('支付成功')
    await arrived(way, result)()
  }

  return async (way: PayWay, password?: string) => {
    const fields = paymentOf(order(), way, password)
    let result: PayResult | undefined
    try {
      result = await post<PayResult>(payEndpoint(order()), fields, { say: tell })
    } catch (fault) {
      const doubt = doubtOf(fault)
      if (doubt) return inDoubt(doubt)
      // The order may have been closed meanwhile.
      if (fault instanceof Refusal) renewOrders()
      throw fault
    }
    if (result?.status == 1) return arrived(way, result)
    if (result?.status == 3 && result.auth_code && way.type === WECHAT) return () => payByWeChat(way, result)
    return inDoubt('付款正在处理。')
  }
}
