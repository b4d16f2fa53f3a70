/*
 * Drives a browser through a resident's orders, from payment to receipt, with cancelling,
 * vouchers, team offers and search in between. Apart from the test that starts right after
 * sign-in, the tests go through `openOrders`, which signs in and ends on a list, and then find an
 * order by a text on its card. What happens elsewhere, such as a shop sending goods or a deadline
 * running out, is brought about by `control`, which needs the username that `openOrders` returns.
 * Its place among the steps matters: it usually follows the loading of a page, so that the page is
 * out of date. Faked or broken answers stay in force until `page.unrouteAll`.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  control,
  enter,
  expect,
  openLink,
  front,
  loseAnswers,
  mainServer,
  pull,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { enterMyTab } from '../account/steps'
import { answerDialog, enterPassword, expectPaid, payments, expectState, leaveAtWechat } from './steps'

/** Opens the list of orders from the tab "我的". */
async function openOrders(page: Page, entry = '查看全部') {
  // The username is handed back because `control` and `payments` look up the orders and payments
  // of that resident.
  const { username } = await enterMyTab(page)
  await tap(page, entry)
  await expectTitle(page, '我的订单')
  return username
}

/**
 * `hasText` matches part of a card's text, so a text that is on two cards makes a click fail for
 * ambiguity. The locator is evaluated anew at each use, and can therefore also show that a card
 * has gone.
 */
const card = (page: Page, text: string) => front(page).locator('.order-card', { hasText: text })
const cardButton = (page: Page, text: string, name: string) => card(page, text).getByRole('button', { name, exact: true })

test('an order is paid, sent, tracked and received', async ({ page }) => {
  const username = await openOrders(page, '待付款 4')
  await cardButton(page, '云杉山明前茶', '去支付').click()
  await expectState(page, '等待买家付款')
  // The anchors demand the whole text, with two digits each for minutes and seconds, so a
  // countdown that shows hours would fail.
  await expect(front(page).getByText(/^剩余\d\d分钟\d\d秒自动关闭$/)).toBeVisible()
  await tap(page, '去支付')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  await expect(front(page).getByText('在线商城')).toBeVisible()
  // `toMatchObject` also compares the length of an array, so a second payment would fail here.
  // Amounts are in hundredths of a yuan: 6800 is ¥68.00.
  expect(await payments(page, username)).toMatchObject([{ amount: 6800, payee: '澄湾茶舍' }])
  await tap(page, '完成')
  await expect(card(page, '云杉山明前茶')).toHaveCount(0)
  await tap(page, '返回')
  await expect(button(page, '待付款 3')).toBeVisible()

  // The shop sends the tea.
  await control(page, 'orders', { username, order: '61020' })
  // The paid order has moved from one count to the other: 待付款 fell from 4 to 3, and this one rose
  // from the 5 that the test with several shops starts from to 6.
  await tap(page, '待收货/使用 6')
  await cardButton(page, '云杉山明前茶', '查看物流').click()
  await expect(front(page).getByText('商家已发货，包裹等待揽收')).toBeVisible()
  await tap(page, '返回')
  await card(page, '云杉山明前茶').getByText('125克').click()
  // A span a few moments short of ten days, rounded down to full hours, gives 9 days and 23 hours.
  await expect(front(page).getByText('剩余09天23时自动确认')).toBeVisible()
  await tap(page, '确认收货')
  // A wrong password must leave the receipt open: after 重试 the right one is typed without another
  // tap on 确认收货.
  await enterPassword(page, '111111')
  await answerDialog(page, '支付密码错误', '重试')
  await enterPassword(page)
  await expectState(page, '交易成功')
  await expect(button(page, '确认收货')).toHaveCount(0)
  await tap(page, '返回')
  await expect(card(page, '云杉山明前茶')).toHaveCount(0)
})

test.describe(() => {
  // Applies to the tests of this `describe` block alone, which is why the block exists.
  test.use({ timezoneId: 'Asia/Tokyo' })

  test('the time left to pay is right in another time zone', async ({ page }) => {
    await openOrders(page, '待付款 4')
    await cardButton(page, '云杉山明前茶', '去支付').click()
    await expectState(page, '等待买家付款')
    // Tokyo is one hour ahead of Beijing. An error of that hour would turn 29 minutes into 89, or
    // into a time already past, and `[012]\d` accepts neither. The looser `\d\d` of the first test
    // would let 89 through.
    await expect(front(page).getByText(/^剩余[012]\d分钟\d\d秒自动关闭$/)).toBeVisible()
  })
})

test('an order can be cancelled even if the answer gets lost, and can’t be paid after its deadline', async ({ page }) => {
  const username = await openOrders(page)
  await card(page, '云杉山明前茶').getByText('125克').click()
  await expectState(page, '等待买家付款')
  // The server still carries out the request, but the page gets no answer. It has to find out by
  // itself that the order is closed.
  await loseAnswers(page, 'my/order/cancelReceipt')
  await tap(page, '取消订单')
  await answerDialog(page, '确定取消订单吗')
  await expectState(page, '交易关闭')
  await expect(button(page, '去支付')).toHaveCount(0)
  await page.unrouteAll()
  await tap(page, '返回')
  await expect(card(page, '云杉山明前茶')).toContainText('交易关闭')

  // Fifteen seconds are enough to reach the pay desk before the order closes.
  await control(page, 'orders', { username, order: '61024', secondsLeft: '15' })
  await cardButton(page, '三人拼新米', '去支付').click()
  await expectState(page, '等待买家付款')
  await tap(page, '去支付')
  // Proves that the desk was open before the deadline. Without this step, the count of 0 below
  // could pass although the button had never been there.
  await expect(button(page, '立即付款')).toBeVisible()
  // The wait of 20 seconds outlasts the 15 that the order has left.
  await expectState(page, '交易关闭', 20_000)
  await expect(button(page, '立即付款')).toHaveCount(0)
})

test('an order whose payment got no answer can’t be paid again, and shows its progress after a pull', async ({ page }) => {
  const username = await openOrders(page)
  await cardButton(page, '云杉山明前茶', '去支付').click()
  await expectState(page, '等待买家付款')
  await tap(page, '去支付')
  await loseAnswers(page, 'my/PartyCost/payParty')
  await tap(page, '立即付款')
  // Broken after the desk has opened, since the order's page needs this answer to show its state.
  // From here on the page knows neither the result of the payment nor the state of the order, so
  // it may offer 重试 but not 去支付.
  await failRequests(page, 'my/order/detail')
  await enterPassword(page)
  await answerDialog(page, '付款可能已经成功')
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, '去支付')).toHaveCount(0)
  await page.unrouteAll()
  await tap(page, '重试')
  await expectState(page, '买家已付款')
  await expect(button(page, '去支付')).toHaveCount(0)
  // The payment did reach the server, so the shop can send the goods. The page learns of it
  // through the pull.
  await control(page, 'orders', { username, order: '61020' })
  await pull(page, 200)
  await expectState(page, '卖家已发货')
})

test('before an order is paid from the wallet, the user is asked to cancel its unfinished payment in WeChat', async ({
  page,
}) => {
  await openOrders(page, '待付款 4')
  const openDesk = async (goods: string) => {
    await cardButton(page, goods, '去支付').click()
    await expectState(page, '等待买家付款')
    await tap(page, '去支付')
  }
  // Two orders are left at WeChat, and then the first is opened again. A memory of just the latest
  // unfinished payment would miss it. `leaveAtWechat` has to end where one tap on 返回 leads to the
  // list, because `openDesk` looks for a card there.
  for (const goods of ['云杉山明前茶', '三人拼新米']) {
    await openDesk(goods)
    await leaveAtWechat(page)
    await tap(page, '返回')
  }
  await openDesk('云杉山明前茶')
  await tap(page, '立即付款')
  await answerDialog(page, '微信中可能还有一笔未完成的付款', '返回')
})

test('an order that another phone has paid is not cancelled, and shows as paid', async ({ page }) => {
  const username = await openOrders(page)
  await cardButton(page, '云杉山明前茶', '去支付').click()
  await expectState(page, '等待买家付款')
  // Paid after the page has loaded, so the page still offers 取消订单 and the refusal has to come from
  // the server.
  await control(page, 'orders', { username, order: '61020', paid: '1' })
  await tap(page, '取消订单')
  await answerDialog(page, '确定取消订单吗')
  await expectToast(page, '订单已付款，不能取消')
  await expectState(page, '买家已付款')
})

test('an order that another phone has paid also shows as paid in the lists below, and an unused search stays empty', async ({
  page,
}) => {
  const username = await openOrders(page, '待付款 4')
  await tap(page, '搜索')
  await control(page, 'orders', { username, order: '61020', paid: '1' })
  // The link carries `orderStatus=0`, as it does for the unpaid order in the next test. The page
  // must go by the server's state instead.
  await openLink(page, 'pages/mall/order_detail.html?orderId=61020&orderStatus=0&serviceType=7')
  await expectState(page, '买家已付款')
  await tap(page, '返回')
  await expect(front(page).getByRole('searchbox')).toBeVisible()
  // Coming back refreshes the lists, but a search that was never run must not turn into one for an
  // empty text, which would fill the page with cards.
  await expect(front(page).locator('.order-card')).toHaveCount(0)
  await tap(page, '取消')
  // Waits for a card that stays, so that the next check doesn't pass merely because the list is
  // still loading.
  await expect(card(page, '三人拼新米')).toBeVisible()
  await expect(card(page, '云杉山明前茶')).toHaveCount(0)
  await tap(page, '返回')
  await expect(button(page, '待付款 3')).toBeVisible()
})

test('the wallet is preselected for an order that is opened right after sign-in', async ({ page }) => {
  await enter(page)
  // Opened without waiting for the wallet's data to be stored, unlike in the tests of courses.
  await openLink(page, 'pages/mall/order_detail.html?orderId=61020&orderStatus=0&serviceType=7')
  await tap(page, '去支付')
  await expect(buttonWith(page, '付款方式')).toContainText('我的钱包（剩余¥1286.50）')
})

test('an order that was closed meanwhile can’t be paid, and shows as closed', async ({ page }) => {
  const username = await openOrders(page)
  await cardButton(page, '云杉山明前茶', '去支付').click()
  await expectState(page, '等待买家付款')
  await tap(page, '去支付')
  await tap(page, '立即付款')
  // The password pad is already open, and the order closes before the password is complete. The
  // refusal must leave no payment behind.
  await control(page, 'orders', { username, order: '61020', secondsLeft: '0.1' })
  await enterPassword(page)
  await answerDialog(page, '订单已取消，请重新下单')
  await expectState(page, '交易关闭')
  expect(await payments(page, username)).toEqual([])
})

test('an order of several shops is received shop by shop', async ({ page }) => {
  await openOrders(page, '待收货/使用 5')
  await cardButton(page, '桂花红茶礼盒', '确认收货').click()
  await tap(page, '云杉书屋')
  await enterPassword(page)
  await expectToast(page, '已确认收货')
  // Goods of different shops on one card open different pages: the book's is finished, while the
  // tea's still waits for its receipt.
  await card(page, '桂花红茶礼盒').getByText('《小城四季》绘本').click()
  await expectState(page, '交易成功')
  await tap(page, '返回')
  await card(page, '桂花红茶礼盒').getByText('250克').click()
  await expectState(page, '卖家已发货')
  await expect(front(page).getByText('《小城四季》绘本')).toHaveCount(0)
})

test('a voucher shows as used after the shop has scanned it', async ({ page }) => {
  const username = await openOrders(page)
  await cardButton(page, '湖畔双人下午茶', '查看券码').click()
  await button(page, '放大二维码').first().click()
  await expect(front(page).getByText('商家扫描二维码即可消费')).toBeVisible()
  await control(page, 'orders', { username, order: '61023', redeemed: '1' })
  await tap(page, '关闭')
  // One redeemed voucher puts this text in two places. How many are still usable shows in the
  // buttons: one of two is left.
  await expect(front(page).getByText('已使用')).toHaveCount(2)
  await expect(button(page, '放大二维码')).toHaveCount(1)
  await tap(page, '返回')
  await card(page, '湖畔双人下午茶').getByText('有效期').click()
  await expect(front(page).getByText('(2张)')).toBeVisible()
  await expect(front(page).getByText('到店前请提前一天预约。')).toBeVisible()
  await control(page, 'orders', { username, order: '61023', redeemed: '2' })
  await tap(page, '放大二维码')
  // The enlarged code is now left with `back` instead of 关闭, and the page must notice the
  // redemption this way too.
  await back(page)
  await expect(button(page, '放大二维码')).toHaveCount(0)
  await tap(page, '返回')
  await expect(card(page, '湖畔双人下午茶')).toContainText('交易成功')
})

test('friends are invited to a team while it is open', async ({ page }) => {
  const username = await openOrders(page, '待分享 1')
  await expect(card(page, '三人拼新米')).toContainText(/待分享，差2人.*剩余 \d\d:\d\d:\d\d/)
  const link = `${mainServer}static/h5/page/group_activity/activity_team_share.html?activityId=41&teamId=5101`
  for (const [target, text] of [
    ['微信', '三人拼新米'],
    ['微博', `三人拼新米 ${link}\n`],
  ]) {
    await cardButton(page, '三人拼新米', '邀请好友拼团').click()
    // Starts to listen before the tap, because a request sent at once would otherwise be missed.
    // It is awaited further down.
    const shared = page.waitForRequest(request => /share$/.test(request.url()) && request.method() === 'POST')
    await tap(page, target)
    expect(Object.fromEntries(new URLSearchParams((await shared).postData()!))).toMatchObject({ link, text })
  }
  // Neighbours fill the team.
  await control(page, 'orders', { username, order: '61019' })
  await front(page).getByRole('tab', { name: '待收货/待使用' }).click()
  await expect(card(page, '新米')).toContainText('买家已付款')
})

test('orders are found by name and number, and show beside malformed ones', async ({ page }) => {
  await openOrders(page)
  await tap(page, '搜索')
  await front(page).getByRole('searchbox').press('Enter')
  await answerDialog(page, '请输入检索内容！')
  await type(page, '商品名称/订单编号', '绘本')
  await front(page).getByRole('searchbox').press('Enter')
  await expect(front(page).locator('.order-card')).toHaveCount(2)
  await type(page, '商品名称/订单编号', 'QS202661018')
  await front(page).getByRole('searchbox').press('Enter')
  await expect(front(page).locator('.order-card')).toHaveCount(1)
  // The first two entries can't be shown as orders, while the third lacks its goods but has a
  // price. Its ¥3.00 must appear, so bad neighbours may not break the list.
  const malformed = [null, { order_id: 1, detail: 5 }, { order_id: 2, order_status: 7, service_type: 7, pay_all_money: '3.00' }]
  await answer(page, 'my/order/orderList', { error_code: 0, data: { list: malformed } })
  await type(page, '商品名称/订单编号', '茶')
  await front(page).getByRole('searchbox').press('Enter')
  await expect(front(page).getByText('¥3.00')).toBeVisible()
  await page.unrouteAll()
  // Now the server refuses with a reason, which must be shown and followed by a working 重试.
  await answer(page, 'my/order/orderList', { error_code: 40000, error_msg: '订单正在整理' })
  await tap(page, '取消')
  await front(page).getByRole('tab', { name: '待付款' }).click()
  await expectToast(page, '订单正在整理')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(buttonWith(page, '云杉山明前茶')).toBeVisible()
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})
