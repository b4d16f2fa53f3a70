/*
 * Serves a resident's charging wallet and plays the payment companies' side of a top-up.
 * `order/recharge` registers a payment with the city, files it in `topUps` under the returned
 * trade number and answers with the address of a payment page. That page leads to `charging/pay`,
 * which completes the payment at the city, and the callback given at registration then credits the
 * general account and adds a bill. Meanwhile `wallet/getTradeInfo` tells the app whether the
 * callback has run. Withdrawals need no such detour: they change the balance and the bills within
 * the request.
 */
import type { ChargeWallet } from '@/areas/charging/money/records'
import { main, outside } from '../../addresses'
import type { Area } from '../../city/areas'
import { done, pageOf, refused, signedIn, type ChargingEndpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { page, payingPage } from '../../outside/page'
import { ALIPAY, billOf, byMonth, TOP_UP, WECHAT, WITHDRAWAL } from './bills'
import { isRunning, roundToCents, sessionsOf } from './sessions'

/** The charging accounts: top-ups by two payment companies, and withdrawals. The special account allows neither. */

const companies: Record<string, string | undefined> = { [WECHAT]: 'weixin', [ALIPAY]: 'alipay' }

/**
 * Shared by the endpoint, the payment callback and the cashier page. `paid` stays unset until the
 * callback runs.
 */
interface TopUp {
  resident: Resident
  amount: number
  returnUrl: string
  paid?: boolean
}
/**
 * By trade number. Entries stay after payment, so that the app can still ask for the result and
 * the cashier can tell a paid order from an open one.
 */
const topUps = new Map<string, TopUp>()

/** The amount that is reserved for a running charging session. */
const frozenOf = (resident: Resident) => (sessionsOf(resident).some(isRunning) ? Math.min(20, resident.chargeBook.general) : 0)

/**
 * The special account is left out only if it is undefined. With a balance of 0 it is still listed.
 */
function walletOf(resident: Resident): ChargeWallet {
  const { general, special } = resident.chargeBook
  const account = { balance: general, freeze_balance: frozenOf(resident), wallet_user: 1, wallet_type: 1 }
  if (special === undefined) return { general_account: account }
  return { general_account: account, special_account: { balance: special, freeze_balance: 0, wallet_user: 1, wallet_type: 2 } }
}

export const money: ChargingEndpoints = {
  'wallet/myAccount': signedIn([], ({ resident }) => done(walletOf(resident))),
  'wallet/refund': signedIn(['wallet_user', 'wallet_type'], ({ resident, fields }) => {
    const { chargeBook } = resident
    // Form fields arrive as text, hence the comparison with '1'. The pair 1 and 1 is what
    // `walletOf` reports for the general account.
    if (fields.wallet_user !== '1' || fields.wallet_type !== '1') return refused('该账户不支持提现')
    // Takes everything but the reserved part: of 126.4 yuan during a running session, 106.4 are
    // paid out and 20 stay. With 15 yuan all of it is reserved, so the amount is 0 and the request
    // is refused.
    const amount = roundToCents(chargeBook.general - frozenOf(resident))
    if (amount <= 0) return refused('暂无可提现余额')
    chargeBook.general = roundToCents(chargeBook.general - amount)
    chargeBook.bills.push(billOf(WITHDRAWAL, WECHAT, -amount, '余额提现'))
    return done()
  }),
  'wallet/bill': signedIn(['page', 'pageSize'], ({ resident, fields }) => {
    const { pay_channel: channel, trade_type: type } = fields
    // The filter yields a new array, so sorting it leaves the order of the book's own bills alone.
    // A filter field that is missing or empty lets every bill through.
    const bills = resident.chargeBook.bills
      .filter(bill => (!channel || bill.pay_channel === Number(channel)) && (!type || bill.trade_type === Number(type)))
      .sort((one, other) => other.create_time.localeCompare(one.create_time))
    // Pages are cut before grouping, so `pageSize` counts bills, and a month can continue on the
    // next page.
    return done({ list: byMonth(pageOf(bills, fields)) })
  }),

  'order/recharge': signedIn(['wallet_id', 'charge_amount', 'pay_type', 'return_url'], ({ city, resident, fields }) => {
    // Text that isn't a number becomes NaN. The check below is written as `!(amount > 0)` because
    // NaN fails every comparison, so `amount <= 0` would let it pass.
    const amount = Number(fields.charge_amount)
    const company = companies[fields.pay_type]
    // `wallet_id` 3: the charging wallet.
    if (fields.wallet_id !== '3' || !company || !(amount > 0)) return refused('充值信息有误')
    const topUp: TopUp = { resident, amount, returnUrl: fields.return_url }
    const out_trade_no = city.startPayment(() => {
      // Changes the balance as it is when the payment completes, so whatever was spent since the
      // order was placed stays deducted.
      const { chargeBook } = resident
      topUp.paid = true
      chargeBook.general = roundToCents(chargeBook.general + amount)
      chargeBook.bills.push(billOf(TOP_UP, Number(fields.pay_type), amount, '账户充值'))
    })
    topUps.set(out_trade_no, topUp)
    return done({ out_trade_no, url: outside(`charging/${company}?order=${out_trade_no}`) })
  }),
  'wallet/getTradeInfo': signedIn(['out_trade_no'], ({ resident, fields }) => {
    const topUp = topUps.get(fields.out_trade_no)
    // An unknown number gives undefined, which differs from the resident too, so it gets the same
    // answer as another resident's trade.
    if (topUp?.resident !== resident) return refused('没有这笔交易')
    return done(topUp.paid ? 'success' : 'wait')
  }),
}

const cashier = (company: string, order: string, links?: Record<string, string>) => {
  const topUp = topUps.get(order)
  // Undefined for an unknown order and false for a paid one, so the page gets a text only while
  // there is something to pay.
  const bill = topUp && !topUp.paid && `电动Quistel账户充值 ${topUp.amount} 元`
  return payingPage(company, bill, `/charging/pay?order=${order}`, links)
}

/** Script for payment pages that require the main server as referrer. The app tells them the referrer by the event `given`. */
const refererCheck = `<script>addEventListener('given', ({ detail }) => {
  if (detail.referer !== '${main('')}') document.body.textContent = '商家参数格式有误，请联系商家解决'
})</script>`

/** Link that opens the order in the payment company's app. */
const appLink = (scheme: string, order: string) => `${scheme}?url=${encodeURIComponent(outside(`charging/app?order=${order}`))}`

export const paymentCompanies: Area['outside'] = {
  /** Opens WeChat and shows nothing else. Requires as referrer the operator's page that leads back to the app. */
  'charging/weixin': ({ fields: { order = '' } }) =>
    page(
      '微信支付',
      `<a href="${appLink('weixin://wap/pay', order)}">打开微信</a><script src="/bridge.js"></script>
      <script>addEventListener('given', ({ detail }) => {
        if (detail.referer?.includes('/index/backToApp?return_url=')) document.querySelector('a').click()
        else document.body.textContent = '商家参数格式有误，请联系商家解决'
      })</script>`,
    ),
  'charging/alipay': ({ fields: { order = '' } }) =>
    cashier('支付宝', order, {
      打开支付宝: appLink('alipays://platformapi/startapp', order),
      返回商家: topUps.get(order)?.returnUrl ?? '',
    }) + refererCheck,
  'charging/app': ({ fields: { order = '' } }) => cashier('付款', order),
  'charging/pay'({ city, fields: { order = '', wait } }) {
    // The answer doesn't wait for the payment, so the app can still see 'wait' for that many
    // milliseconds. Without `wait` the delay is NaN, which the timer treats as the shortest one.
    setTimeout(() => city.completePayment(order), Number(wait))
    return {}
  },
}
