/*
 * Checks what happens to a driver's money: top-ups through two payment companies, withdrawals,
 * bills and invoices. The tests open a page by its route, then pay in a second window or an
 * embedded page and return to the app, which has to find out the result. Routes on the charging
 * server's endpoints lose, fail or replace answers, and stay in force until `unrouteAll`. Amounts
 * are compared on screen and, through `balanceOf`, with the server's own record, which shows
 * whether something was booked twice.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  enter,
  expect,
  openLink,
  framed,
  front,
  loseAnswers,
  pull,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { chargeServer } from './steps'

/**
 * `path` has no leading slash, as in 'wallet/refund', because `chargeServer` already ends with
 * one.
 */
const endpointUrl = (path: string) => chargeServer + path
/**
 * The route is passed as an argument because the function runs in the browser, where variables of
 * the test don't exist. 'e_my/wallet' becomes '/pages/electric/e_my/wallet'.
 */
const open = (page: Page, route: string) => page.evaluate(to => window.phone!.open(to), `/pages/electric/${route}`)
const comeBack = (page: Page) => page.evaluate(() => window.phone!.comeBack())
/** The balance of the general account, with the 20 yuan that a running session freezes. */
const balanceOf = async (page: Page, username: string) => (await control(page, 'chargers', { username })).general

/**
 * Goes through the wallet page, so a step back from the top-up page returns there. The 106.40
 * available plus the frozen 20 make 126.40, the starting point for the sums the tests check with
 * `balanceOf`.
 */
async function openRecharge(page: Page) {
  const { username } = await enter(page)
  await open(page, 'e_my/wallet')
  await expect(front(page)).toContainText('可用余额：106.40')
  await tap(page, '充值')
  await expectTitle(page, '充值')
  return username
}

/**
 * Doesn't wait for a result, because the same two taps can lead to a window, an embedded page, a
 * toast or a dialog. The caller checks which.
 */
async function payWith(page: Page, company: string) {
  await tap(page, '支付')
  await tap(page, company)
}

/** Returns the window that `act` opens: the app of a payment company, or a document. */
async function windowOpenedBy(page: Page, act: () => Promise<unknown>) {
  // The wait starts together with the action; started afterwards, it could miss a window that
  // opens at once.
  const [opened] = await Promise.all([page.context().waitForEvent('page'), act()])
  return opened
}

/** Waits for the dialog with this result of a top-up, and closes it. */
async function closeResult(page: Page, result: string) {
  const dialog = page.getByRole('dialog', { name: result })
  await expect(dialog).toBeVisible({ timeout: 30_000 })
  // Closing matters when two top-ups in a row succeed: a dialog left open would pass for the
  // result of the next one.
  await dialog.getByRole('button', { name: '关闭' }).click()
}

test('WeChat Pay tops up the account; an unpaid top-up is reported as such', async ({ page }) => {
  const username = await openRecharge(page)
  await front(page).getByRole('radio', { name: '50元', exact: true }).click()
  // Leaves only the other company's app installed, so paying with WeChat has to fail with a
  // message.
  await page.evaluate(() => window.phone!.apps('alipays'))
  await payWith(page, '微信支付')
  await expectToast(page, '未安装微信')
  await page.evaluate(() => window.phone!.apps('weixin', 'alipays'))
  // The payment created before the app was missing is still open, so the page offers to reopen it
  // instead of starting another.
  const wechat = await windowOpenedBy(page, () => tap(page, '重新打开微信'))
  await wechat.getByRole('button', { name: '立即付款' }).click()
  await expect(wechat.getByText('缴费成功')).toBeVisible()
  await comeBack(page)
  await closeResult(page, '充值成功')

  await windowOpenedBy(page, () => payWith(page, '微信支付'))
  await expect(button(page, '重新打开微信')).toBeVisible()
  // The open payment no longer matches the chosen amount.
  await front(page).getByRole('radio', { name: '300元' }).click()
  await expect(button(page, '重新打开微信')).toHaveCount(0)
  await comeBack(page)
  await closeResult(page, '充值失败')
  await back(page)
  await expect(front(page)).toContainText('¥176.40')
  // 126.40 plus the 50 that were paid. The second top-up was never paid and adds nothing.
  expect(await balanceOf(page, username)).toBe(176.4)
})

test('a top-up is confirmed without closing the page that a link has opened meanwhile', async ({ page }) => {
  await openRecharge(page)
  const wechat = await windowOpenedBy(page, () => payWith(page, '微信支付'))
  await openLink(page, 'pages/electric/e_my/billList')
  await expectTitle(page, '我的账单')
  await wechat.getByRole('button', { name: '立即付款' }).click()
  await expect(wechat.getByText('缴费成功')).toBeVisible()
  // Set up before the return to the app, which is what triggers the check of the payment.
  const checked = page.waitForResponse(answer => answer.url().startsWith(endpointUrl('wallet/getTradeInfo')))
  await comeBack(page)
  await checked
  // Opening the filter and stepping back shows that the list is still there and usable after the
  // check. The result appears once the top-up page is in front again.
  await tap(page, '筛选')
  await expectTitle(page, '账单筛选')
  await back(page)
  await expectTitle(page, '我的账单')
  await back(page)
  await closeResult(page, '充值成功')
})

test('a payment with Alipay is confirmed on every way back to the app, and also when it arrives late', async ({ page }) => {
  const username = await openRecharge(page)

  await payWith(page, '支付宝支付')
  await expectTitle(page, '支付宝支付')
  // The payment is still being processed when the driver returns, so the success has to be found
  // by asking until it arrives.
  await tapFramed(page, '稍后到账')
  await expect(framed(page).getByText('银行处理中')).toBeVisible()
  await tapFramed(page, '返回商家')
  await closeResult(page, '充值成功')

  // Paid in the app that the web page has opened.
  await payWith(page, '支付宝支付')
  const alipay = await windowOpenedBy(page, () => tapFramed(page, '打开支付宝'))
  // Coming back before paying must leave the payment page open, since the payment can still be
  // made.
  await comeBack(page)
  await expectTitle(page, '支付宝支付')
  await alipay.getByRole('button', { name: '立即付款' }).click()
  await expect(alipay.getByText('缴费成功')).toBeVisible()
  await comeBack(page)
  await closeResult(page, '充值成功')

  // If the result can't be loaded, the next return to the app requests it again.
  await payWith(page, '支付宝支付')
  await tapFramed(page, '立即付款')
  await expect(framed(page).getByText('缴费成功')).toBeVisible()
  // The payment itself went through; only the question about its result fails.
  await failRequests(page, endpointUrl('wallet/getTradeInfo'))
  await back(page)
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // An answer that isn't JSON gets another message than a lost connection, but the payment stays
  // unresolved in both cases.
  await answer(page, endpointUrl('wallet/getTradeInfo'), '<p>系统繁忙</p>')
  await comeBack(page)
  await expectToast(page, '接口请求异常')
  // While the result of the last payment is unknown, no new one starts: the same error appears and
  // the title remains 充值.
  await payWith(page, '支付宝支付')
  await expectToast(page, '接口请求异常')
  await expectTitle(page, '充值')
  await page.unrouteAll()
  await comeBack(page)
  await closeResult(page, '充值成功')
  // Three payments of 20 on top of 126.40 make 186.40. The attempt that ended in an error added
  // nothing.
  expect(await balanceOf(page, username)).toBe(186.4)
})

test('a late payment is reported before the next top-up is paid', async ({ page }) => {
  const username = await openRecharge(page)
  await payWith(page, '支付宝支付')
  const alipay = await windowOpenedBy(page, () => tapFramed(page, '打开支付宝'))
  // Returns to the app's page while the payment window stays open, so that it can be paid after
  // the failure was reported.
  await page.bringToFront()
  await back(page)
  await closeResult(page, '充值失败')
  await alipay.getByRole('button', { name: '立即付款' }).click()
  await expect(alipay.getByText('缴费成功')).toBeVisible()
  // This tap must look for late payments first. It finds the one just paid and reports it, and
  // only the next tap opens a new payment.
  await payWith(page, '支付宝支付')
  await closeResult(page, '上一笔充值已到账')
  // 126.40 plus one payment of 20.
  expect(await balanceOf(page, username)).toBe(146.4)
  await payWith(page, '支付宝支付')
  await expectTitle(page, '支付宝支付')

  // The payment before the last one is found too, also after a restart.
  const earlier = await windowOpenedBy(page, () => tapFramed(page, '打开支付宝'))
  await page.bringToFront()
  await back(page)
  await closeResult(page, '充值失败')
  // Opens a further payment that stays unpaid, so `earlier` is no longer the latest one when it
  // gets paid.
  await payWith(page, '支付宝支付')
  await expectTitle(page, '支付宝支付')
  await earlier.getByRole('button', { name: '立即付款' }).click()
  await expect(earlier.getByText('缴费成功')).toBeVisible()
  // Reloading drops what the page holds in memory, so the earlier payment must be found without
  // it.
  await page.reload()
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()
  await open(page, 'e_my/reChange')
  await payWith(page, '支付宝支付')
  await closeResult(page, '上一笔充值已到账')
})

test('the balance is withdrawn once, although the answer gets lost', async ({ page }) => {
  const username = await openRecharge(page)
  await back(page)
  // The server carries out the withdrawal but its answer never arrives. The app must still learn
  // that it succeeded.
  await loseAnswers(page, endpointUrl('wallet/refund'))
  await tap(page, '提现')
  await expectToast(page, '提现成功')
  await expect(front(page)).toContainText('可用余额：0.00')
  await page.unrouteAll()
  // Waits until the first toast is gone, so that the next one surely belongs to the second tap.
  await expect(page.getByRole('alert')).toHaveCount(0)
  await tap(page, '提现')
  await expectToast(page, '暂无可提现余额')
  // The 20 that the running session freezes can't be withdrawn.
  expect(await balanceOf(page, username)).toBe(20)

  await control(page, 'chargers', { username, balance: '50' })
  await comeBack(page)
  // Of the new balance of 50, 20 stay frozen, which leaves 30.
  await expect(front(page)).toContainText('可用余额：30.00')
  await tap(page, '提现')
  await expectToast(page, '提现成功')
  // Read once, without the retries of `expect(locator)`: the amount must already be zero when the
  // success is announced.
  expect(await front(page).innerText()).toContain('可用余额：0.00')

  // A balance of null means unknown. Shown as 0.00 it would tell the driver that the money is
  // gone, so the page has to report a failed load.
  await answer(page, endpointUrl('wallet/myAccount'), {
    error_code: 0,
    data: { general_account: { balance: null, wallet_user: 1 } },
  })
  await comeBack(page)
  await expect(front(page)).toContainText('加载失败')
  await expect(front(page)).not.toContainText('可用余额：0.00')
  await expect(button(page, '充值')).toBeEnabled()
})

test('bills are listed by month and can be filtered', async ({ page }) => {
  await enter(page)
  await open(page, 'e_my/billList')
  const months = front(page).getByRole('heading', { level: 2 })
  await expect(months.first()).toBeVisible()
  // Scrolling down makes the list load further bills; the closing line shows that the end is
  // reached, so all headings are there to compare.
  await front(page).getByText('+200.00元').scrollIntoViewIfNeeded()
  await front(page).getByText('没有更多数据了').scrollIntoViewIfNeeded()
  const titles = await months.allTextContents()
  // A month whose bills are on two pages has one heading.
  expect(titles).toEqual([...new Set(titles)])
  expect(titles[0]).toMatch(/^\d{4}年\d\d月$/)

  await tap(page, '筛选')
  await front(page).getByRole('radio', { name: '专用账户' }).click()
  await front(page).getByRole('radio', { name: '退款' }).click()
  await tap(page, '确认')
  await expect(front(page)).toContainText('暂无账单')
  await tap(page, '筛选')
  // Without the reset the special account would stay selected and the list would be empty again:
  // the refund belongs to the general account, as its details show below.
  await tap(page, '重置')
  await front(page).getByRole('radio', { name: '退款' }).click()
  await tap(page, '确认')
  await buttonWith(page, '重复扣款退回').click()
  await expectTitle(page, '账单详情')
  await expect(front(page)).toContainText('6.20元交易成功')
  await expect(front(page)).toContainText('支付方式一般账户')
})

/** Opens the list of charging sessions that can have an invoice. */
async function openInvoiceList(page: Page) {
  await enter(page)
  await open(page, 'e_invoice/index')
  await buttonWith(page, '充电费').click()
  // Three sessions and the box that selects the whole page.
  await expect(front(page).getByRole('checkbox')).toHaveCount(4)
}

test('charging sessions get one invoice, which can be opened; a lost answer leads to no second one', async ({ page }) => {
  await openInvoiceList(page)
  await expect(button(page, '下一步')).toBeDisabled()
  await front(page).getByRole('checkbox', { name: '本页全选' }).click()
  await expect(front(page)).toContainText('3个订单记录')
  // Only listed sessions count as chosen. A session that isn't listed for a while stays ticked.
  await failRequests(page, endpointUrl('order/invoiceOrder'))
  await tap(page, '订单筛选')
  // The letter and the doubled point must not spoil the limit. Once the list loads again, one of
  // the three ticked sessions is within it.
  await type(page, '最高价', '3a0..')
  await tap(page, '确定')
  await expect(front(page)).toContainText('0个订单记录')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(front(page)).toContainText('1个订单记录')
  await tap(page, '订单筛选')
  await tap(page, '重置')
  await tap(page, '确定')
  // All three count again without being ticked anew.
  await expect(front(page)).toContainText('3个订单记录')
  await tap(page, '下一步')

  // A tax number belongs to a company title. After the switch to a private person below, it must
  // not be sent although it was typed.
  await type(page, '请填写纳税人识别号', '91860118 MA0Q7T5K2X')
  await tap(page, '提交')
  await expectToast(page, '请填写发票抬头')
  await type(page, '请填写发票抬头', '苏禾音')
  await front(page).getByRole('radio', { name: '个人/非企业' }).click()
  // Two points in a row make the address invalid; the corrected one has a single point.
  await type(page, '用于向您发送电子发票', 'su..heyin@mail.example')
  await tap(page, '提交')
  await expectToast(page, '邮箱格式不合法')
  await type(page, '用于向您发送电子发票', 'su.heyin@mail.example')
  await tap(page, '填写备注、地址等（非必填）')
  // Characters such as # and & would cut the value short if the form were sent unencoded. The
  // request body is parsed below to see that the address arrives whole.
  await type(page, '请填写地址', '石桥街18号#2 & 3')
  // A landline number needs a hyphen after the area code, so 03805550161 is refused and
  // 0380-5550161 accepted.
  await type(page, '手机号，或带区号的座机号', '03805550161')
  await tap(page, '确定')
  await expectToast(page, '电话格式不合法')
  await type(page, '手机号，或带区号的座机号', '0380-5550161')
  await tap(page, '确定')
  await expect(button(page, '地址、电话')).toBeVisible()

  await loseAnswers(page, endpointUrl('user/applyInvoice'))
  // Listens before the tap, because the body of the request is wanted even though its answer is
  // lost.
  const sent = page.waitForRequest(endpointUrl('user/applyInvoice'))
  await tap(page, '提交')
  const fields = new URLSearchParams((await sent).postData()!)
  expect(fields.get('address')).toBe('石桥街18号#2 & 3')
  expect(fields.has('taxnum')).toBe(false)
  await expectToast(page, '提交成功')
  await expectTitle(page, '选择开票订单')
  await expect(front(page)).toContainText('0个订单记录')
  // The three sessions have left the list and only the box for the whole page remains.
  await expect(front(page).getByRole('checkbox')).toHaveCount(1)

  await back(page)
  await buttonWith(page, '开票历史').click()
  // The new invoice isn't issued at once, so the list is pulled down again until three entries are
  // marked as issued.
  await expect(async () => {
    await pull(page, 300)
    await expect(front(page).getByText('已开票')).toHaveCount(3, { timeout: 2000 })
  }).toPass()
  await front(page).getByRole('button').nth(1).click()
  await expectTitle(page, '发票详情')
  await buttonWith(page, '查看充电记录').click()
  // As many sessions as were chosen, so the opened invoice is the new one.
  await expect(front(page).getByText('实付款')).toHaveCount(3)
  await back(page)
  // Listens on the context rather than the page, so that the document is noticed in whichever
  // window it loads.
  const [pdf] = await Promise.all([
    page.context().waitForEvent('response', response => response.url().endsWith('.pdf') && response.ok()),
    tap(page, '查看发票'),
  ])
  // A PDF starts with these five bytes; an error page sent under the same name would not.
  expect((await pdf.body()).subarray(0, 5).toString()).toBe('%PDF-')
})

test('an invoice with another title is not taken for the requested one', async ({ page }) => {
  await openInvoiceList(page)
  await front(page).getByRole('checkbox').first().click()
  await tap(page, '下一步')
  await front(page).getByRole('radio', { name: '个人/非企业' }).click()
  await type(page, '请填写发票抬头', '苏禾音')
  await type(page, '用于向您发送电子发票', 'su.heyin@mail.example')
  // With the history out of reach as well, the app can't tell whether the lost request created an
  // invoice, so it reports a timeout instead of success.
  await failRequests(page, endpointUrl('user/invoiceHistory'))
  await loseAnswers(page, endpointUrl('user/applyInvoice'))
  await tap(page, '提交')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // The first request did create an invoice. With the history available again, the app finds it
  // under the other title and must say so rather than report success.
  await type(page, '请填写发票抬头', '澄湾茶舍')
  await tap(page, '提交')
  await closeAlert(page, '所选订单已开票，抬头为“苏禾音”')
  // With the original title, the invoice found is the one requested, and the submission counts as
  // done.
  await type(page, '请填写发票抬头', '苏禾音')
  await tap(page, '提交')
  await expectToast(page, '提交成功')
})

test('a missing invoice document is reported; one on a host without CORS headers opens all the same', async ({ page }) => {
  await enter(page)
  await open(page, 'e_invoice/invoiceHistory')
  await buttonWith(page, '200.00元').click()
  await tap(page, '查看发票')
  await expectToast(page, '发票打开失败')
  await page.route('**/25000418.pdf', route => route.fulfill({ contentType: 'text/html', body: '发票' }))
  // The same button works after the failure, so an earlier error must not block a new attempt.
  const viewer = await windowOpenedBy(page, () => tap(page, '查看发票'))
  await expect(viewer).toHaveURL(/25000418\.pdf$/)
})
