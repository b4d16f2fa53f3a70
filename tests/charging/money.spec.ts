import type { Page } from '@playwright/test'
import {
  back,
  button,
  control,
  enter,
  expect,
  framed,
  front,
  loseAnswer,
  silence,
  tap,
  tapFramed,
  test,
  titled,
  told,
} from '../city'
import { chargeServer } from './steps'

const on = (path: string) => chargeServer + path
const open = (page: Page, route: string) => page.evaluate(to => window.phone!.open(to), `/pages/electric/${route}`)
const comeBack = (page: Page) => page.evaluate(() => window.phone!.comeBack())
const balanceOf = async (page: Page, username: string) => (await control(page, 'chargers', { username })).general

async function openRecharge(page: Page) {
  const { username } = await enter(page)
  await open(page, 'e_my/wallet')
  await expect(front(page)).toContainText('可用余额：106.40')
  await tap(page, '充值')
  await titled(page, '充值')
  return username
}

async function chooseWay(page: Page, way: string) {
  await tap(page, '支付')
  await tap(page, way)
}

/** What opens the payment company's app, and what that shows then. */
async function inApp(page: Page, opens: () => Promise<unknown>) {
  const [app] = await Promise.all([page.context().waitForEvent('page'), opens()])
  return app
}

async function ended(page: Page, how: string) {
  const dialog = page.getByRole('dialog', { name: how })
  await expect(dialog).toBeVisible({ timeout: 12_000 })
  await dialog.getByRole('button', { name: '关闭' }).click()
}

test('WeChat Pay tops the account up; what was left unpaid says so', async ({ page }) => {
  test.setTimeout(60_000)
  const username = await openRecharge(page)
  await front(page).getByRole('radio', { name: '50元', exact: true }).click()
  const wechat = await inApp(page, () => chooseWay(page, '微信支付'))
  await wechat.getByRole('button', { name: '立即付款' }).click()
  await expect(wechat.getByText('缴费成功')).toBeVisible()
  await comeBack(page)
  await ended(page, '充值成功')

  await inApp(page, () => chooseWay(page, '微信支付'))
  await comeBack(page)
  await ended(page, '充值失败')
  await back(page)
  await expect(front(page)).toContainText('￥176.4')
  expect(await balanceOf(page, username)).toBe(176.4)
})

test('who pays with Alipay hears of it however they come back, and how late the money comes', async ({ page }) => {
  test.setTimeout(60_000)
  const username = await openRecharge(page)

  await chooseWay(page, '支付宝支付')
  await titled(page, '支付宝支付')
  await tapFramed(page, '稍后到账')
  await expect(framed(page).getByText('银行处理中')).toBeVisible()
  await tapFramed(page, '返回商家')
  await ended(page, '充值成功')

  // Paid in the app, to which the page has led on.
  await chooseWay(page, '支付宝支付')
  const alipay = await inApp(page, () => tapFramed(page, '打开支付宝'))
  await comeBack(page)
  await titled(page, '支付宝支付')
  await alipay.getByRole('button', { name: '立即付款' }).click()
  await expect(alipay.getByText('缴费成功')).toBeVisible()
  await comeBack(page)
  await ended(page, '充值成功')

  // No answer comes, until the user has been away once more.
  await chooseWay(page, '支付宝支付')
  await tapFramed(page, '立即付款')
  await expect(framed(page).getByText('缴费成功')).toBeVisible()
  await silence(page, on('wallet/getTradeInfo'))
  await back(page)
  await told(page, '网络超时')
  await page.unrouteAll()
  await comeBack(page)
  await ended(page, '充值成功')
  expect(await balanceOf(page, username)).toBe(186.4)
})

test('money that comes after all keeps the next top-up from being paid by mistake', async ({ page }) => {
  test.setTimeout(60_000)
  const username = await openRecharge(page)
  await chooseWay(page, '支付宝支付')
  const alipay = await inApp(page, () => tapFramed(page, '打开支付宝'))
  await back(page)
  await ended(page, '充值失败')
  await alipay.getByRole('button', { name: '立即付款' }).click()
  await expect(alipay.getByText('缴费成功')).toBeVisible()
  await chooseWay(page, '支付宝支付')
  await ended(page, '上一笔充值已到账')
  expect(await balanceOf(page, username)).toBe(146.4)
  await chooseWay(page, '支付宝支付')
  await titled(page, '支付宝支付')
})

test('the balance goes back at one tap, and once, though the answer gets lost', async ({ page }) => {
  const username = await openRecharge(page)
  await back(page)
  await loseAnswer(page, on('wallet/refund'))
  await tap(page, '提现')
  await told(page, '提现成功')
  await expect(front(page)).toContainText('可用余额：0.00')
  await page.unrouteAll()
  await expect(page.getByRole('alert')).toHaveCount(0)
  await tap(page, '提现')
  await told(page, '暂无可提现余额')
  expect(await balanceOf(page, username)).toBe(20)
  await expect(button(page, '充值')).toBeEnabled()
})
