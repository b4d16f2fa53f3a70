import { ref } from 'vue'
import { isRefused } from '@/api/answers'
import { openRoute } from '@/api/opening/openers'
import { charging } from '@/api/requests'
import { unsettledIds } from '@/api/residents'
import type { Mark } from '@/components/ResultView.vue'
import { useHeldTask } from '@/composables/requests'
import { onResumed, receiveLink } from '@/platform/app'
import { showAlert } from '@/platform/dialogs'
import { onReturned, stack, useInFront, usePage } from '@/platform/pages'
import { chargeBaseUrl } from '@/settings'
import { pause } from '@/shared/times'

/** The `pay_type` of WeChat Pay. */
const WECHAT = 3
/** The page that shows Alipay's web page. */
const ALIPAY = '/pages/RechargeWebviewTemplate'
/** The link by which payment companies return to the app. */
const RETURN = 'morvane://pages/electric/e_my/reChange'
/** Ids of top-ups that are not confirmed as paid. Each may still be paid much later. */
const unpaidTrades = unsettledIds('out_trade_no')
/** How many times the result is requested, once a second: the operator learns of a payment with a delay. */
const TRIES = 7

/** Tops up the charging wallet. The payment companies report nothing to the app: the operator is asked for the result. */
export function useRecharge() {
  const { get, post } = charging
  const { signal } = usePage()
  const inFront = useInFront()

  /** URL of WeChat's page, whose only purpose is to open WeChat. */
  const payWebview = ref<string>()
  const rechangeResult = ref<{ mark: Mark; title: string; text?: string }>()
  /** Id of the top-up that the user is paying; '' for none. */
  let trade = ''

  const isPaid = async (out_trade_no: string) =>
    (await get<string>('wallet/getTradeInfo', { out_trade_no }, { signal })) === 'success'

  async function pay(path: string, fields: { pay_type: number; return_url: string; charge_amount: number; wallet_id: number }) {
    const say = (reason: string) => showAlert(reason, { title: '提示' })
    const { url, out_trade_no } = await post<Record<'url' | 'out_trade_no', string>>(path, fields, {
      needs: ['url', 'out_trade_no'],
      say,
    })
    await unpaidTrades.add(out_trade_no)
    return () => {
      trade = String(out_trade_no)
      if (fields.pay_type === WECHAT) payWebview.value = url
      else openRoute(ALIPAY, { param: { title: '支付宝支付', link: url, showClose: false } })
    }
  }

  /** Like `isPaid`, but false for top-ups that the operator no longer knows. */
  const hasArrived = (out_trade_no: string) =>
    isPaid(out_trade_no).catch(fault => {
      if (!isRefused(fault)) throw fault
      return false
    })

  /** Looks for a late payment of an earlier top-up. Returns a function that reports it. */
  async function findLatePayment() {
    const ids = unpaidTrades.ids()
    const arrived = await Promise.all(ids.map(hasArrived))
    if (!arrived.includes(true)) return
    trade = ''
    await unpaidTrades.end(...ids.filter((_, index) => arrived[index]))
    const text = '如需再充值一笔，请重新支付'
    return () => (rechangeResult.value = { mark: 'done', title: '上一笔充值已到账', text })
  }

  const { run: requestRechange } = useHeldTask(async (charge_amount: number, pay_type: number) => {
    payWebview.value = undefined
    // For top-ups of the charging wallet the operator expects `wallet_id` 3.
    return (await findLatePayment()) ?? pay('order/recharge', { wallet_id: 3, charge_amount, pay_type, return_url: RETURN })
  })

  const { run: getPayResult } = useHeldTask(async () => {
    try {
      for (let tries = 1; tries <= TRIES; tries++) {
        if (tries > 1) await pause(1000)
        if (!(await isPaid(trade))) continue
        await unpaidTrades.end(trade)
        trade = ''
        return () => (rechangeResult.value = { mark: 'done', title: '充值成功' })
      }
      const reportLate = await findLatePayment()
      if (reportLate) return reportLate
    } catch (fault) {
      // After a missing answer `trade` stays, so the next return to the page requests the result again.
      if (isRefused(fault)) trade = ''
      throw fault
    }
    trade = ''
    const text = '如已付款，金额可能稍后到账，请勿重复支付'
    return () => (rechangeResult.value = { mark: 'failed', title: '充值失败', text })
  }, '正在确认充值结果')

  async function payCallback() {
    payWebview.value = undefined
    if (!trade) return
    if (inFront()) return getPayResult()
    // After a payment in Alipay's app, its web page may still lie over this one. The return link closes it.
    if ((await isPaid(trade).catch(() => {})) && stack.value.at(-1) === ALIPAY) receiveLink(RETURN)
  }
  onResumed(payCallback)
  onReturned(payCallback)

  /** `Referer` header for WeChat's page, which finds the way back to the app in it. */
  const referer = `${chargeBaseUrl}index/backToApp?return_url=${encodeURIComponent(RETURN)}`
  return { payWebview, referer, rechangeResult, requestRechange }
}
