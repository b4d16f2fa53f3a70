/*
 * Takes unpaid bills and orders to the pay desk, disturbs the payment, and compares what the app
 * shows with the payments and orders that the server has recorded. The disturbances are refusals,
 * lost or late answers, links that open other pages, restarts, and another phone that pays first.
 * `control` reads or changes the server's state, so it has to run before the tap that depends on
 * the change. Waits for a request are set up before the tap that sends it. Amounts in the recorded
 * payments are in cents, while the screen shows yuan.
 */
import type { Page } from '@playwright/test'
import { OrderStatus } from '../../src/areas/orders/centre/standing'
import {
  answer,
  fillStore,
  back,
  button,
  closeAdvert,
  control,
  enter,
  expect,
  openLink,
  framed,
  front,
  holdRequests,
  loseAnswers,
  newcomer,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  tapTwice,
  tapFramed,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'
import {
  answerDialog,
  CARD,
  enterPassword,
  openBills,
  orderNewestBill,
  expectPaid,
  payAtWechat,
  payments,
  expectState,
  tick,
  unpaidDues,
  WECHAT,
  leaveAtWechat,
} from './steps'

// The bill of ¥30.01 costs ¥30.19 through WeChat, a fee of ¥0.18 or about 0.6%. The recorded
// amount is therefore 3019 cents.
test('WeChat Pay adds a fee, and collects nothing if it is cancelled', async ({ page }) => {
  const username = await orderNewestBill(page)
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '微信支付').click()
  await expect(front(page).getByText('¥30.19')).toBeVisible()
  // Both outcomes must leave the pay desk usable, since the next turn, and then the real payment,
  // tap the same button again.
  for (const [choice, text] of [
    ['取消', '取消支付'],
    ['余额不足', '支付失败'],
  ]) {
    await tap(page, '立即付款')
    await tapFramed(page, choice)
    await expectToast(page, text)
  }
  expect(await payments(page, username)).toEqual([])
  await tap(page, '立即付款')
  await tapFramed(page, '确认支付')
  await expectPaid(page)
  // `toMatchObject` also compares the length of an array, so this rules out a second payment as
  // well as a wrong amount.
  expect(await payments(page, username)).toMatchObject([{ amount: 3019, type: WECHAT }])
  await tap(page, '查看详情')
  await expect(front(page).getByText('30.19')).toBeVisible()
})

test('a refused payment shows the reason, and can be tried again', async ({ page }) => {
  const username = await orderNewestBill(page)
  await tap(page, '立即付款')
  await enterPassword(page, '111111')
  // One wrong password leaves four tries. Further down the count is set to 5, and even the right
  // password is refused as locked. The retry keeps the password entry open, so the next password
  // can follow directly.
  await answerDialog(page, '支付密码错误，您还可以输入4次', '重试')
  await control(page, 'wallet', { username, balance: '5' })
  await enterPassword(page)
  await answerDialog(page, '钱包余额不足')
  await control(page, 'wallet', { username, wrongPasswords: '5' })
  await back(page)
  // The wallet now holds ¥5.00, too little for ¥30.01, so on the way back the desk has moved on to
  // a bank card by itself.
  await expect(buttonWith(page, '付款方式')).toContainText('澄湾银行储蓄卡')
  await buttonWith(page, '付款方式').click()
  await expect(buttonWith(page, '我的钱包(剩余¥5.00)')).toBeDisabled()
  await buttonWith(page, '云杉银行信用卡').click()
  await tap(page, '立即付款')
  await enterPassword(page)
  await answerDialog(page, '已被锁定', '取消')
  // The dialog was cancelled, but the password entry is still open. Once the count is reset, the
  // same payment goes through without another tap on the pay button.
  await control(page, 'wallet', { username, wrongPasswords: '0' })
  await enterPassword(page)
  await expectPaid(page)
  expect(await payments(page, username)).toMatchObject([{ amount: 3001, type: CARD }])
})

test('after a payment without a result, the order is reloaded before it can be paid again', async ({ page }) => {
  const username = await openBills(page)
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  await tap(page, '付款')
  await expectTitle(page, '未完成订单')
  await tap(page, '付款')
  await leaveAtWechat(page)
  await expectTitle(page, '未完成订单')
  await tap(page, '付款')
  await tap(page, '立即付款')
  await answerDialog(page, '微信中可能还有一笔未完成的付款', '已取消，继续')
  // This answer replaces the server's own, so the app hears of a payment in progress while nothing
  // is collected. That is why the count of payments further down is 1 and not 2.
  await answer(page, 'my/PartyCost/payParty', { error_code: 0, data: { status: 2 } })
  await enterPassword(page)
  await answerDialog(page, '付款正在处理。 付款可能已经成功')
  await expectTitle(page, '未完成订单')
  // Takes away the made-up answer, so the next payment reaches the server. Then its answer gets
  // lost, and the app can learn of the success only by reloading the order, which now opens as
  // paid.
  await page.unrouteAll()
  await loseAnswers(page, 'my/PartyCost/payParty')
  await tap(page, '付款')
  await tap(page, '立即付款')
  await enterPassword(page)
  await answerDialog(page, '付款可能已经成功')
  await expectTitle(page, '缴纳详情')
  expect(await payments(page, username)).toHaveLength(1)

  await tap(page, '返回')
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  await front(page).getByRole('tab', { name: '待缴费' }).click()
  await tick(page, '全选')
  await tap(page, '结算')
  await tap(page, '提交订单')
  // The wallet started with ¥1286.50, so ¥1261.50 means that the order's ¥25.00 were taken once.
  // It also shows that the desk doesn't keep the balance from before the payment.
  await expect(buttonWith(page, '付款方式')).toContainText('我的钱包（剩余¥1261.50）')
})

test('a payment in WeChat during which a link opens a page shows its receipt on the way back', async ({ page }) => {
  await orderNewestBill(page)
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '微信支付').click()
  await tap(page, '立即付款')
  const confirm = framed(page).getByText('确认支付')
  await expect(confirm).toBeVisible()
  // The frame is kept in a variable because the link is about to cover it, and its button has to
  // be pressed afterwards.
  const wechat = page.frames().find(frame => frame.url().includes('pay/weixin'))!
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  // `dispatchEvent` sends the click without checking that the button can be seen or reached, which
  // a normal click would wait for in vain below the other page.
  await wechat.getByText('确认支付').dispatchEvent('click')
  await expect.poll(() => page.frames().includes(wechat)).toBe(false)
  // No event tells that a page did not open, so the test gives a late receipt one second to appear
  // before it looks again.
  await page.waitForTimeout(1000)
  await expectTitle(page, '我的收藏')
  await back(page)
  await expectPaid(page)
})

test('what the app checks after a payment in WeChat opens no receipt over a page that a link has opened', async ({ page }) => {
  await orderNewestBill(page)
  await openWechat(page)
  const release = await holdRequests(page, 'my/order/detail')
  // Both run together so that the wait exists before the tap. When they are done, WeChat has
  // finished and the app's check of the order is under way but held, which leaves time for the
  // link to open a page.
  await Promise.all([page.waitForRequest(/my\/order\/detail/), tapFramed(page, '确认支付')])
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  release()
  await page.waitForTimeout(1000)
  await expectTitle(page, '我的收藏')
  await back(page)
  await expectPaid(page)
})

test('a payment in WeChat for a closed order is explained even over a page that a link has opened', async ({ page }) => {
  const { username } = await enter(page)
  await openPayDesk(page)
  await openWechat(page)
  // The order runs out of time while WeChat is open, so the money arrives for an order that is
  // closed already.
  await control(page, 'orders', { username, order: '61020', secondsLeft: '0' })
  const release = await holdRequests(page, 'my/order/detail')
  await Promise.all([page.waitForRequest(/my\/order\/detail/), tapFramed(page, '确认支付')])
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  release()
  // Unlike a receipt, which waits below, this message must come to the front over the page from
  // the link, because the resident has paid for nothing.
  await expect(front(page).getByRole('heading', { name: '订单已关闭' })).toBeVisible()
})

test('while the app checks an order, its pay desk takes no taps, and asks nothing over a page that a link has opened', async ({
  page,
}) => {
  await orderNewestBill(page)
  await openWechat(page)
  await back(page)
  await answerDialog(page, '付款可能已经成功')
  await tap(page, '付款')
  await expect(buttonWith(page, '付款方式')).toContainText('我的钱包')
  const release = await holdRequests(page, 'my/order/detail')
  await tap(page, '立即付款')
  // A trial click makes all checks of a click but doesn't press. The button is covered while the
  // order is checked, so the trial gives up after a second, and its error names the element in the
  // way.
  await expect(button(page, '立即付款').click({ trial: true, timeout: 1000 })).rejects.toThrow('intercepts pointer events')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  release()
  await page.waitForTimeout(1000)
  await expectTitle(page, '我的收藏')
  await back(page)
  // The earlier tap came to nothing, as its question was due while another page was in front. A
  // new tap asks it.
  await tap(page, '立即付款')
  await answerDialog(page, '微信中可能还有一笔未完成的付款', '返回')
})

test('an order with an unfinished payment in WeChat is neither cancelled nor paid from the wallet', async ({ page }) => {
  const username = await openBills(page)
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  await tap(page, '付款')
  await expectTitle(page, '未完成订单')
  await tap(page, '付款')
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '微信支付').click()
  await tap(page, '立即付款')
  await expect(framed(page).getByText('确认支付')).toBeVisible()
  // The address is noted before WeChat is left, so the same payment can be completed later, as if
  // the resident had returned to WeChat.
  const wechat = page
    .frames()
    .find(frame => frame.url().includes('pay/weixin'))!
    .url()
  await back(page)
  await answerDialog(page, '付款可能已经成功')
  await tap(page, '返回')
  await tap(page, '取消')
  await answerDialog(page, '确定取消订单吗？')
  await answerDialog(page, '微信中可能还有一笔未完成的付款', '返回')

  await tap(page, '付款')
  await expectTitle(page, '未完成订单')
  await tap(page, '付款')
  // The payment succeeds while the pay desk is open and unaware of it. The next tap must find this
  // out and show the paid order instead of charging the wallet too.
  await payAtWechat(page, wechat)
  await tap(page, '立即付款')
  await answerDialog(page, '订单状态已更新')
  await expectTitle(page, '缴纳详情')
  expect(await payments(page, username)).toMatchObject([{ type: WECHAT }])
})

/** Opens an unpaid order by a link, and then its pay desk. */
async function openPayDesk(page: Page) {
  // Relies on order 61020 still being unpaid. The remaining balance in the label shows that the
  // payment methods have loaded, so callers can tap the pay button at once.
  await openLink(page, 'pages/mall/order_detail.html?orderId=61020&orderStatus=0&serviceType=7')
  await tap(page, '去支付')
  await expect(buttonWith(page, '付款方式')).toContainText('剩余')
}

/** Chooses WeChat Pay, and waits for WeChat to open. */
async function openWechat(page: Page) {
  // Needs the pay desk in front. It stops before the payment is confirmed, so callers can change
  // the order, hold a request or go back while WeChat is open.
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '微信支付').click()
  await tap(page, '立即付款')
  await expect(framed(page).getByText('确认支付')).toBeVisible()
}

test('if the page below the receipt fails to reload, no message covers the receipt', async ({ page }) => {
  await enter(page)
  await openPayDesk(page)
  // The failure starts after the pay desk has opened, so it hits the reload of the page below and
  // not the way to the payment.
  await failRequests(page, 'my/order/detail')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  await expect(page.getByText('网络超时，请检查网络！')).toHaveCount(0)
})

test('a list of orders that a link opens during a payment shows the order as paid, and the receipt waits below', async ({
  page,
}) => {
  const username = await orderNewestBill(page)
  await tap(page, '立即付款')
  // The payment is sent but gets no answer until the release. The list can thus be seen first with
  // the unpaid order, and then change by itself, without a reload.
  const release = await holdRequests(page, 'my/PartyCost/payParty')
  await enterPassword(page)
  await openLink(page, 'hybrid/html/pages/mall/order_list.html')
  const order = front(page).locator('.order-card', { hasText: '¥30.01' })
  await expect(order).toContainText('等待买家付款')
  release()
  await expect(order).toContainText('交易成功')
  await back(page)
  await expectPaid(page)
  expect(await payments(page, username)).toHaveLength(1)
})

test('an unfinished payment in WeChat is remembered after a kill and after a sign-out', async ({ page }) => {
  const { username, password } = await enter(page)
  await openPayDesk(page)
  await openWechat(page)
  // If the phone kills the app, the latest stored data may be lost.
  await page.evaluate(() =>
    Object.keys(localStorage)
      .filter(key => key.includes('jk_wechat_order'))
      .forEach(key => localStorage.removeItem(key)),
  )
  // The entries under that key are gone from `localStorage`, so after the restart the app must
  // know of the WeChat payment from somewhere else.
  await page.reload()
  await closeAdvert(page)
  await openPayDesk(page)
  await tap(page, '立即付款')
  await answerDialog(page, '微信中可能还有一笔未完成的付款', '返回')

  await openLink(page, 'pages/my/seting.html')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await signIn(page, username, password)
  await expect(tabBar(page)).toBeVisible()
  await openPayDesk(page)
  await tap(page, '立即付款')
  await answerDialog(page, '微信中可能还有一笔未完成的付款', '返回')
  // Both questions were answered with a return, so neither the restart nor the new sign-in may
  // have led to a payment.
  expect(await payments(page, username)).toEqual([])
})

for (const [event, change, title] of [
  ['another phone has paid', { paid: '1' }, '订单此前已支付'],
  ['was closed', { secondsLeft: '0' }, '订单已关闭'],
] as const)
  test(`WeChat's payment of an order that ${event} meanwhile is refunded, and doesn't show as a success`, async ({ page }) => {
    const { username } = await enter(page)
    await openPayDesk(page)
    await openWechat(page)
    // The change comes after WeChat has opened with a payable order and before the confirmation,
    // so WeChat collects money that the order can no longer take.
    await control(page, 'orders', { username, order: '61020', ...change })
    await tapFramed(page, '确认支付')
    await expect(front(page).getByRole('heading', { name: title })).toBeVisible()
    await expect(front(page).getByText('支付成功')).toHaveCount(0)
    await tap(page, '咨询客服')
    await expectTitle(page, '咨询')
    const { bills, balance } = await control(page, 'wallet', { username })
    const [PAYMENT, REFUND] = [1, 4]
    // The newest bill comes first: the refund stands before the payment it undoes, both of 6841
    // cents.
    expect(bills.slice(0, 2)).toMatchObject([
      { kind: REFUND, amount: 6841 },
      { kind: PAYMENT, amount: 6841, type: WECHAT },
    ])
    // WeChat paid the ¥68.41 but the refund goes to the wallet, so the balance grows from ¥1286.50
    // to ¥1354.91.
    expect(balance).toBe(1286.5 + 68.41)
  })

test('a receipt that first couldn’t ask for its order tells later that the order had closed before WeChat’s payment', async ({
  page,
}) => {
  const { username } = await enter(page)
  await openPayDesk(page)
  await openWechat(page)
  await control(page, 'orders', { username, order: '61020', secondsLeft: '0' })
  // With the detail down the app can't see that the order had closed, so it shows a plain success
  // at first.
  await failRequests(page, 'my/order/detail')
  await tapFramed(page, '确认支付')
  await expectPaid(page)
  await page.unrouteAll()
  // The report of a working network makes the receipt ask again. It must come after the routes are
  // removed, or this second attempt would fail like the first.
  await page.evaluate(() => window.phone!.network({ type: '4g' }))
  await expect(front(page).getByRole('heading', { name: '订单已关闭' })).toBeVisible()
})

test('an order that was paid at the last moment doesn’t show as closed', async ({ page }) => {
  // The clock is installed before the app loads, so that the countdown runs on it and can be
  // moved.
  await page.clock.install()
  const { username } = await enter(page)
  await openPayDesk(page)
  await back(page)
  await control(page, 'orders', { username, order: '61020', paid: '1' })
  // Thirty minutes pass at once and the countdown on the open page ends. The page was loaded
  // unpaid, so it must ask the server before it calls the order closed.
  await page.clock.fastForward('30:00')
  await expectState(page, '买家已付款', 15_000)
})

test('bills that were paid at the last moment don’t show as cancelled', async ({ page }) => {
  await page.clock.install()
  const username = await openBills(page)
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  await tap(page, '付款')
  await expectTitle(page, '未完成订单')
  await control(page, 'orders', { username, order: await unpaidDues(page, username), paid: '1' })
  await page.clock.fastForward('30:00')
  await expectTitle(page, '缴纳详情')
})

test('an order with an unfinished payment in WeChat is cancelled only after the user has cancelled that payment', async ({
  page,
}) => {
  const { username } = await enter(page)
  await openPayDesk(page)
  await openWechat(page)
  await back(page)
  await answerDialog(page, '付款可能已经成功')
  // The status is read at the start of each turn. In the second turn this proves that the first
  // answer, a return, has cancelled nothing, although the resident had already agreed to cancel
  // the order.
  for (const choice of ['返回', '已取消，继续']) {
    const { orders } = await control(page, 'orders', { username })
    expect(orders.find(({ id }: { id: number }) => id === 61020).status).toBe(OrderStatus.unpaid)
    await tap(page, '取消订单')
    await answerDialog(page, '确定取消订单吗')
    await answerDialog(page, '微信中可能还有一笔未完成的付款', choice)
  }
  await expectState(page, '交易关闭')
})

test('the receipt of an order that another phone has paid names the payment method of that phone', async ({ page }) => {
  const username = await orderNewestBill(page)
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '云杉银行信用卡').click()
  await tap(page, '立即付款')
  const { orders } = await control(page, 'orders', { username })
  // The newest order comes first in the list, so `orders[0]` is the bill just ordered. It gets
  // paid while the password entry is open with a credit card chosen, and the receipt must name the
  // wallet instead.
  await control(page, 'orders', { username, order: orders[0].id, paid: '1' })
  await enterPassword(page)
  await expectPaid(page)
  await expect(front(page).getByText('钱包支付')).toBeVisible()
})

test('a payment above the limit needs the password, and so does one for which the bank requires it again', async ({ page }) => {
  const username = await openBills(page)
  // A limit of ¥30 is one cent below the bill of ¥30.01, so the password is needed and nothing may
  // be paid before it.
  await control(page, 'wallet', { username, noPasswordLimit: '30' })
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  await expectToast(page, '超过免密金额,请输入支付密码')
  expect(await payments(page, username)).toEqual([])
  await back(page)
  await back(page)
  await expectTitle(page, '未完成订单')

  await control(page, 'wallet', { username, noPasswordLimit: '50' })
  await tap(page, '付款')
  await expect(button(page, '立即付款')).toBeEnabled()
  // The desk has loaded with a limit of ¥50, under which ¥30.01 needs no password. Lowering it now
  // makes the server refuse, and the app must turn to the password entry instead of ending in an
  // error.
  await control(page, 'wallet', { username, noPasswordLimit: '0' })
  await tap(page, '立即付款')
  await expectToast(page, '请输入支付密码')
  await enterPassword(page)
  await expectPaid(page)
})

test('payment methods show as loading, and can be reloaded after an error', async ({ page }) => {
  // The handler runs when `refuse` is called, so the loading text can be checked first. The header
  // lets the page read the answer across origins; without it the browser would report a network
  // error and hide the message.
  const refuse = await holdRequests(page, 'my/wallet/payMethod', route =>
    route.fulfill({ json: { error_code: 40000, error_msg: '系统维护中' }, headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  await orderNewestBill(page)
  await expect(button(page, '立即付款')).toBeDisabled()
  await buttonWith(page, '付款方式').click()
  await expect(front(page).getByText('正在加载...')).toBeVisible()
  refuse()
  await expectToast(page, '系统维护中')
  await page.unrouteAll()
  // An empty list with a code of success is no use to the pay desk, so it must count as an error
  // and offer another retry.
  await answer(page, 'my/wallet/payMethod', { error_code: 0, data: [] })
  await tap(page, '重试')
  await expectToast(page, '接口请求异常')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(buttonWith(page, '我的钱包')).toBeVisible()
})

test('the back key doesn’t lead away from a running payment, and its secrets are stored nowhere', async ({ page }) => {
  // The listeners are attached before the first step, so that addresses and console messages of
  // the whole payment are collected.
  const logged: string[] = []
  page.on('request', request => logged.push(request.url()))
  page.on('console', message => logged.push(message.text()))
  const username = await orderNewestBill(page)
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '云杉银行信用卡').click()
  await tap(page, '立即付款')
  // The slow answer keeps the payment running while the back key is pressed twice. The request is
  // awaited first, so that the presses don't come before the payment has started.
  await control(page, 'wallet', { username, wait: '1500' })
  const request = page.waitForRequest(/payParty/)
  await enterPassword(page)
  await request
  await back(page)
  await back(page)
  await expectPaid(page)
  const stored = await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }, history.state]))
  // The password, and the card's security code and expiry date.
  for (const text of [stored, ...logged]) expect(text).not.toMatch(/135790|cvn2|2907/)
  expect(await payments(page, username)).toMatchObject([{ type: CARD }])
})

test('fifty taps make one order and one payment', async ({ page }) => {
  const tapWildly = async (name: string) => {
    await expect(button(page, name)).toBeEnabled()
    await button(page, name).evaluate(async (element: HTMLElement) => {
      for (let taps = 1; taps <= 50; taps++) {
        element.click()
        // Ten clicks run in one go, before the page can draw anything, and then a pause lets
        // timers run. The clicks keep going to the same element, so guards against both kinds of
        // repetition are tested.
        if (taps % 10 === 0) await new Promise(resolve => setTimeout(resolve))
      }
    })
  }
  const requests: string[] = []
  page.on('request', request => requests.push(...(request.url().match(/createPay|payParty/) ?? [])))
  const username = await openBills(page)
  // The limit equals the amount, ¥30.01, and the payment still goes through without a password: a
  // limit is exceeded by amounts above it, not by its own value.
  await page.evaluate(() => Object.assign(localStorage, { jk_no_secret: '1', jk_no_secret_limit: '30.01' }))
  await control(page, 'wallet', { username, noPasswordLimit: '30.01' })
  await tick(page, /¥30.01/)
  await tapWildly('结算')
  await tapWildly('提交订单')
  await tapWildly('立即付款')
  await expectPaid(page)
  // The list holds the requests in the order they were sent, so this checks at once that there is
  // one of each and that the order came before its payment.
  expect(requests).toEqual(['createPay', 'payParty'])
  expect(await payments(page, username)).toHaveLength(1)
})

test('the second tap of a double tap neither pays nor types', async ({ page }) => {
  const username = await openBills(page)
  await control(page, 'wallet', { username, noPasswordLimit: '50' })
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  await tap(page, '付款')
  await expectTitle(page, '未完成订单')
  await tapTwice(button(page, '付款'))
  await expect(button(page, '立即付款')).toBeVisible()
  // Changed after the desk has opened, so the first tap leads to the password entry. The second
  // tap falls on the keypad or whatever else is there, and the count of typed digits must stay at
  // 0.
  await page.evaluate(() => (localStorage.jk_no_secret = '0'))
  await tapTwice(button(page, '立即付款'))
  await expect(front(page).getByRole('img', { name: '已输入0位，共6位' })).toBeVisible()
  expect(await payments(page, username)).toEqual([])
})

test('five quick taps in one place do no more than one', async ({ page }) => {
  const tapOn = async (name: string) => {
    // The trial waits until the button is still and can be pressed, so the position measured next
    // is final.
    await button(page, name).click({ trial: true })
    const { x, y, width, height } = (await button(page, name).boundingBox())!
    for (let taps = 0; taps < 5; taps++) {
      // These taps go to a point and not to an element, so they hit whatever page has opened there
      // in the meantime. Five of them with pauses of 150 ms take about 750 ms.
      await page.touchscreen.tap(x + width / 2, y + height / 2)
      await page.waitForTimeout(150)
    }
  }
  const username = await openBills(page)
  await control(page, 'wallet', { username, noPasswordLimit: '50' })
  await tick(page, /¥30.01/)
  await tapOn('结算')
  await expect(button(page, '提交订单')).toBeVisible()
  await tapOn('提交订单')
  await expect(button(page, '立即付款')).toBeVisible()
  await back(page)
  await expectTitle(page, '未完成订单')
  await tapOn('付款')
  await expect(button(page, '立即付款')).toBeVisible()
  await page.evaluate(() => (localStorage.jk_no_secret = '0'))
  await tapOn('立即付款')
  await expect(front(page).getByRole('img', { name: '已输入0位，共6位' })).toBeVisible()
  expect(await payments(page, username)).toEqual([])
})

test('a bill whose payment was interrupted by a restart shows as paid', async ({ page }) => {
  const username = await orderNewestBill(page)
  await tap(page, '立即付款')
  await control(page, 'wallet', { username, wait: '1500' })
  const request = page.waitForRequest(/payParty/)
  await enterPassword(page)
  await request
  // The payment has been sent but not answered, so the app loses its chance to hear the result and
  // must learn it from the server after the restart.
  await page.reload()
  await closeAdvert(page)
  await openLink(page, 'pages/party/index.html')
  await front(page).getByRole('tab', { name: '全部' }).click()
  await expect(buttonWith(page, '已缴纳').first()).toContainText(/\d{4}年\d{1,2}月/)
  expect(await payments(page, username)).toHaveLength(1)
})

test('the pay desk follows the total of its order, and the arrival of goods is confirmed with the encrypted password', async ({
  page,
}) => {
  const user = await newcomer(page, '13800000001')
  const session = { jk_user_token: user.user_token, jk_user_id: String(user.uid) }
  // The session is stored before the page is opened, so that the page starts with a signed-in
  // resident.
  await fillStore(page, { ...session, jk_wallet: '5001', jk_wallet_balance: '1286.50' })
  // This page stands in for an order of ¥680. "More" doubles the total, which the wallet's balance then can't pay.
  await page.goto('/tests/workbench/index.html?Paying&hybrid')
  await tap(page, 'Pay')
  await expect(buttonWith(page, '付款方式')).toContainText('我的钱包')
  await back(page)
  await tap(page, 'More')
  await tap(page, 'Pay')
  await expect(front(page).getByText('缴费金额¥1360.00')).toBeVisible()
  // The first total of ¥680 fits the balance of ¥1286.50, the doubled one of ¥1360 doesn't. The
  // desk must therefore give up the wallet it had chosen and take the card.
  await expect(buttonWith(page, '付款方式')).toContainText('澄湾银行储蓄卡（6021）')
  await back(page)

  const confirmation = page.waitForRequest(/confirmReceipt/)
  await page.route(/confirmReceipt/, route =>
    route.fulfill({ json: { error_code: 0 }, headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  await tap(page, 'Confirm')
  await enterPassword(page)
  // The field must hold at least 100 characters of Base64, with padding allowed at the end. The
  // six typed digits could not match this.
  expect(new URLSearchParams((await confirmation).postData()!).get('password')).toMatch(/^[\w+/]{100,}=*$/)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByText('Received')).toBeVisible()
})
