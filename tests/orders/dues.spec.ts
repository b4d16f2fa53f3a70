/*
 * Follows the party dues of a resident from ticked bills to an order and its payment, and checks
 * who may open the page at all. Most tests start with `openBills`, where three bills are unpaid
 * and one older order is unfinished; the counts below build on that. Ticked bills pass through a
 * preview into an order, which takes them off the list until it is paid, cancelled or expired.
 * Deadlines are moved with `control` on the server or with the page's clock, and broken answers
 * are set up just before the request they concern.
 */
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  startPastAdvert,
  loseAnswers,
  newcomer,
  openHybrid,
  buttonWith,
  failRequests,
  stored,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { openSignIn, signIn } from '../sign-in/steps'
import { answerDialog, enterPassword, openBills, expectPaid, payments, tick, unpaidDues, WALLET, WECHAT } from './steps'

test('ticked bills become an order, which is paid from the wallet and shows as paid', async ({ page }) => {
  const username = await openBills(page)
  const total = front(page).getByText('合计：')
  await tick(page, '全选')
  await expect(total).toHaveText('合计：¥90.01')
  // `all` takes the boxes as they are now, so they must have loaded; the total above has made sure
  // of that. Unticking them one by one has to bring the total to exactly zero.
  for (const bill of await front(page).getByRole('checkbox', { name: /¥/ }).all()) await bill.click()
  await expect(total).toHaveText('合计：¥0.00')
  await expect(button(page, '结算')).toBeDisabled()
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await expect(buttonWith(page, '付款方式')).toContainText('我的钱包（剩余¥1286.50）')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  expect(await payments(page, username)).toMatchObject([{ amount: 3001, type: WALLET }])
  // 1286.50 less 30.01 is 1256.49. The stored balance has to follow the payment without a new
  // sign-in.
  expect(await stored(page, 'jk_wallet_balance')).toBe('1256.49')

  await tap(page, '查看详情')
  await expect(front(page).getByText('我的钱包')).toBeVisible()
  await tap(page, '返回')
  await expect(front(page).getByRole('checkbox', { name: /¥/ })).toHaveCount(2)
  await front(page).getByRole('tab', { name: '全部' }).click()
  await expect(buttonWith(page, '已缴纳').first()).toBeVisible()
})

test('“全选” also ticks bills that are still loading', async ({ page }) => {
  await openBills(page)
  // Leaving the tab and coming back requests the bills again, and the held answer keeps them out
  // while 全选 is ticked. The tick must also cover what arrives later.
  const release = await holdRequests(page, 'my/PartyCost/all')
  await front(page).getByRole('tab', { name: '全部' }).click()
  await front(page).getByRole('tab', { name: '待缴费' }).click()
  await tick(page, '全选')
  release()
  await expect(front(page).getByText('合计：')).toHaveText('合计：¥90.01')
})

test('an order that is left unpaid shows in the list of unpaid orders, where it can be cancelled', async ({ page }) => {
  await openBills(page)
  await tick(page, '全选')
  await tap(page, '结算')
  await tap(page, '提交订单')
  await expect(button(page, '立即付款')).toBeVisible()
  await back(page)
  await expectTitle(page, '未完成订单')
  // The order was made a moment ago, so a limit of 30 minutes shows as 29 and some seconds.
  await expect(front(page).getByText(/^剩余 29分\d\d秒$/)).toBeVisible()
  await expect(front(page).getByText('共3笔')).toBeVisible()
  await tap(page, '返回')

  // All three bills are now in the order, which leaves none to tick.
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  const orders = front(page).getByRole('button', { name: '取消' })
  // The new order and the one that was there before. The first is the new one, as its cancelling
  // brings back three bills.
  await expect(orders).toHaveCount(2)
  await orders.first().click()
  await answerDialog(page, '确定取消订单吗？')
  await expectToast(page, '取消成功')
  await expect(orders).toHaveCount(1)
  await front(page).getByRole('tab', { name: '待缴费' }).click()
  await expect(front(page).getByRole('checkbox', { name: /¥/ })).toHaveCount(3)
})

test('an expired order can’t be paid, not even with a password that is half typed', async ({ page }) => {
  // Installed before the page loads, so that its timers run on the clock that is moved forward
  // later.
  await page.clock.install()
  await openBills(page)
  await front(page).getByRole('tab', { name: '全部' }).click()
  await buttonWith(page, '未完成订单').click()
  await tap(page, '付款')
  await tap(page, '立即付款')
  // One digit short of a full password, so nothing is sent yet.
  await enterPassword(page, '13579')
  // Listens before the clock jumps, because the jump itself sets off the reload.
  const reload = page.waitForRequest(/PartyCost\/all/)
  await page.clock.fastForward('30:00')
  await expect(front(page).getByText('订单已取消')).toBeVisible()
  await reload
  await expect(page.getByText('等待付款')).toHaveCount(0)
  // The key 0 stands for the whole password pad: it must close, or the last digit could still be
  // typed.
  for (const name of ['0', '付款', '立即付款']) await expect(button(page, name)).toHaveCount(0)
})

test('the bill of an order that expires is unpaid again', async ({ page }) => {
  const username = await openBills(page)
  // Eight seconds leave time to see the bill as part of an order first. After that it must change
  // without a tap.
  await control(page, 'orders', { username, order: await unpaidDues(page, username), secondsLeft: '8' })
  await front(page).getByRole('tab', { name: '全部' }).click()
  await expect(buttonWith(page, '上年度补缴')).toContainText('未完成订单')
  await expect(buttonWith(page, '上年度补缴')).toContainText('待缴费')
})

test('an order that was cancelled meanwhile shows as cancelled, and can’t be paid', async ({ page }) => {
  const username = await openBills(page)
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  await tap(page, '付款')
  await expectTitle(page, '未完成订单')
  // The first 付款 leads from the list to the order's page, and this one leads on to the desk.
  await tap(page, '付款')
  await tap(page, '立即付款')
  // Ends the order on the server while the desk still offers payment, so the refusal comes after
  // the password.
  await control(page, 'orders', { username, order: await unpaidDues(page, username), secondsLeft: '0.001' })
  await enterPassword(page)
  await answerDialog(page, '订单已取消，请重新下单')
  await expect(front(page).getByText('订单已取消')).toBeVisible()
  for (const name of ['付款', '立即付款', '重试']) await expect(button(page, name)).toHaveCount(0)
  expect(await payments(page, username)).toEqual([])
})

test('bills are ordered only once if the answer gets lost', async ({ page }) => {
  await openBills(page)
  await tick(page, '全选')
  await tap(page, '结算')
  await loseAnswers(page, 'my/PartyCost/createPay')
  await tap(page, '提交订单')
  await answerDialog(page, '下单可能已经成功')
  await expectTitle(page, '未完成订单')
  await expect(front(page).getByText('共3笔')).toBeVisible()
  await tap(page, '返回')
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  // The older order and a single new one; a repeated request would have made three.
  await expect(button(page, '付款')).toHaveCount(2)
  await back(page)
  // The count of unpaid orders, 4 in the tests of the order list, has grown by this one.
  await expect(button(page, '待付款 5')).toBeVisible()
})

test('bills whose order didn’t reach the server stay unpaid, and are ordered at the next try', async ({ page }) => {
  await openBills(page)
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await expect(button(page, '提交订单')).toBeVisible()
  // Here the request never takes effect, in contrast to the lost answer above, so ordering again
  // is right.
  await failRequests(page, 'my/PartyCost/createPay')
  await tap(page, '提交订单')
  await expectToast(page, '网络超时，请检查网络！')
  await back(page)
  // The tick has survived the failed order and the way back, and the message must not linger on
  // this page.
  await expect(front(page).getByText('合计：')).toHaveText('合计：¥30.01')
  await expect(page.getByRole('alert')).toHaveCount(0)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '提交订单')
  await expect(button(page, '立即付款')).toBeVisible()
})

test('if the price of a new order is unknown, the order’s page opens instead of the pay desk', async ({ page }) => {
  await openBills(page)
  await tick(page, /¥30.01/)
  // The preview names ¥1.00 for a bill of ¥30.01. With the order's details out of reach, this
  // total must not pass for the price at the desk.
  const preview = { total_money: '1.00', list: [{ user_name: '苏禾音', amount: '1.00' }] }
  await answer(page, 'my/PartyCost/preview', { error_code: 0, data: preview })
  await failRequests(page, 'my/order/detail')
  await tap(page, '结算')
  await expect(front(page).getByText('合计：¥1.00')).toBeVisible()
  await tap(page, '提交订单')
  await expectTitle(page, '未完成订单')
  await expect(front(page).getByText('合计：¥30.01')).toBeVisible()
})

test('a malformed preview counts as failed', async ({ page }) => {
  await openBills(page)
  await tick(page, '全选')
  // The second value is valid JSON, but turning it into text throws, because its `toString` is not
  // a function. A page that formats the total unchecked would crash instead of offering 重试.
  for (const data of [{ total_money: {} }, { total_money: { toString: 1 }, list: [] }, [null], 'ok']) {
    await answer(page, 'my/PartyCost/preview', { error_code: 0, data })
    await tap(page, '结算')
    await expect(button(page, '重试')).toBeVisible()
    await expect(button(page, '提交订单')).toHaveCount(0)
    await tap(page, '返回')
  }
})

test('on the page of all fees, guests are asked for certification at tuition, and for sign-in at dues', async ({ page }) => {
  await startPastAdvert(page)
  await expect(button(page, '登录')).toBeVisible()
  const hub = { link: '/hybrid/html/pages/charge/index' }
  await page.evaluate(given => window.phone!.open('/pages/WebviewTemplateNoHeader', given), hub)
  await tap(page, '学费')
  // For a guest the two entries differ: tuition asks for certification on the spot, while dues
  // lead to the sign-in page.
  await expect(page.getByRole('dialog', { name: '实名认证' })).toContainText('您尚未进行实名认证，无法进行查看学费')
  await tap(page, '稍后认证')
  await tap(page, '党费')
  await expect(button(page, '登录')).toBeVisible()
  await back(page)
  await expectTitle(page, '缴费服务')
})

test('a certified resident isn’t asked for certification right after sign-in', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  await openSignIn(page)
  // Keeps back the profile, so the page of dues is tapped before the certification is known. It
  // has to wait for the answer instead of taking the resident for uncertified.
  const release = await holdRequests(page, 'personal/user_profile/getselfprofile')
  await signIn(page, username, password)
  await expect(tabBar(page)).toBeVisible()
  await openHybrid(page, 'charge/index')
  await tap(page, '党费')
  release()
  await expectTitle(page, '缴纳党费')
})

test('a resident without a wallet opens one first, and pays a bill by WeChat', async ({ page }) => {
  const { username } = await enter(page, '13800000003')
  await tap(page, '我的')
  // Waits for the certification to be stored, so that the missing wallet is the obstacle met
  // below.
  await expect.poll(() => stored(page, 'jk_certification')).toBe('1')
  await openLink(page, 'pages/charge/index.html')
  await tap(page, '党费')
  await tick(page, '全选')
  await tap(page, '结算')
  await answerDialog(page, '请先开通钱包功能', '开通钱包')
  await tap(page, '下一步')
  for (const field of ['输入密码', '再次输入']) await front(page).getByLabel(field).fill('135790')
  await tap(page, '下一步')
  await tap(page, '跳过')
  await expectTitle(page, '我的钱包')
  await tap(page, '返回')

  // The dues are opened afresh after the detour, and the bill has to be ticked again.
  await tap(page, '党费')
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  // No way of paying is preselected for this resident, so the first tap asks for one and pays
  // nothing.
  await answerDialog(page, '请选择付款方式')
  await buttonWith(page, '付款方式').click()
  await expect(buttonWith(page, '我的钱包')).toBeDisabled()
  await buttonWith(page, '微信支付').click()
  await tap(page, '立即付款')
  await tapFramed(page, '确认支付')
  // The amount expected below is 3001 for the bill plus 18, in hundredths of a yuan.
  await expectPaid(page)
  // WeChat Pay adds a fee.
  expect(await payments(page, username)).toMatchObject([{ amount: 3019, type: WECHAT }])
})

test('a malformed bill leaves the others usable; refusals show their reason', async ({ page }) => {
  await openBills(page)
  const bill = { id: 1, date_t: '2026年12月', amount_total: '30.01', status: 0 }
  // One entry is null and one has no amount. The total must come from the third alone.
  await answer(page, 'my/PartyCost/all', { error_code: 0, data: [null, { id: 2, amount_total: null }, bill] })
  await front(page).getByRole('tab', { name: '未完成订单' }).click()
  await front(page).getByRole('tab', { name: '待缴费' }).click()
  await tick(page, '全选')
  await expect(front(page).getByText('合计：')).toHaveText('合计：¥30.01')
  await answer(page, 'my/PartyCost/preview', { error_code: 40000, error_msg: '账单正在核对' })
  await tap(page, '结算')
  await expectToast(page, '账单正在核对')
  // Lifts both false answers, so the steps that follow see the real bills again.
  await page.unrouteAll()
  await tap(page, '返回')

  await front(page).getByRole('tab', { name: '全部' }).click()
  // An empty list where the details of an order belong has to count as a failed answer.
  await answer(page, 'my/PartyCost/orderDetail', { error_code: 0, data: [] })
  await buttonWith(page, '已缴纳').first().click()
  await closeAlert(page, '接口请求异常')
  await tap(page, '返回')

  await tap(page, '可缴党费单位')
  await tap(page, '搜索')
  await front(page).getByRole('searchbox').press('Enter')
  await closeAlert(page, '请输入检索内容！')
  await type(page, '搜索你关心的内容', '图书馆')
  await front(page).getByRole('searchbox').press('Enter')
  await expect(front(page).getByText('市图书馆党支部')).toBeVisible()
  // The results of the earlier search must give way to 重试, not stay as if they answered the new
  // one.
  await failRequests(page, 'my/PartyCost/getCompany')
  await type(page, '搜索你关心的内容', '公交')
  await front(page).getByRole('searchbox').press('Enter')
  await expect(button(page, '重试')).toBeVisible()
})
