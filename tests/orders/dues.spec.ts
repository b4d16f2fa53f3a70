import type { Page } from '@playwright/test'
import { button, control, enter, expect, follow, framed, front, row, stored, tap, test, titled, told } from '../city'

const PASSWORD = '135790'

async function enterPassword(page: Page, password = PASSWORD) {
  for (const digit of password) await tap(page, digit)
}

/** The bills of a resident who is certified and has a wallet. */
async function openBills(page: Page) {
  const { username } = await enter(page)
  await tap(page, '我的')
  await expect.poll(() => stored(page, 'jk_wallet_balance')).toBe('1286.50')
  await follow(page, 'pages/party/index.html')
  await titled(page, '缴纳党费')
  return username
}

const tick = (page: Page, name: string | RegExp) => front(page).getByRole('checkbox', { name }).click()

/** An order of the newest bill, with the desk open. */
async function orderOne(page: Page) {
  const username = await openBills(page)
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await expect(button(page, '立即付款')).toBeVisible()
  return username
}

/** Over the desk, a dialog says so and gets this answer. */
async function asked(page: Page, text: string, choice: string) {
  await expect(page.getByRole('dialog', { name: text })).toBeVisible()
  await tap(page, choice)
}

const payments = async (page: Page, username: string) => (await control(page, 'wallet', { username })).payments
const paid = (page: Page) => expect(front(page).getByText('支付成功')).toBeVisible()

test('ticked bills become an order, which is paid from the wallet and shows as paid', async ({ page }) => {
  const username = await openBills(page)
  const total = front(page).getByText('合计：')
  await tick(page, '全选')
  await expect(total).toHaveText('合计：¥90.01')
  for (const bill of await front(page).getByRole('checkbox', { name: /¥/ }).all()) await bill.click()
  await expect(total).toHaveText('合计：¥0.00')
  await expect(button(page, '结算')).toBeDisabled()
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await expect(row(page, '付款方式')).toContainText('我的钱包（剩余¥1286.50）')
  await tap(page, '立即付款')
  await enterPassword(page)
  await paid(page)
  expect(await payments(page, username)).toMatchObject([{ amount: 3001, type: '1' }])
  expect(await stored(page, 'jk_wallet_balance')).toBe('1256.49')

  await tap(page, '查看详情')
  await expect(front(page).getByText('我的钱包')).toBeVisible()
  await tap(page, '返回')
  await expect(front(page).getByRole('checkbox', { name: /¥/ })).toHaveCount(2)
  await front(page).getByRole('tab', { name: '全部' }).click()
  await expect(row(page, '已缴纳').first()).toBeVisible()
})

test('WeChat Pay costs more, and pays what it says', async ({ page }) => {
  const username = await orderOne(page)
  await row(page, '付款方式').click()
  await row(page, '微信支付').click()
  await expect(front(page).getByText('¥30.19')).toBeVisible()
  await tap(page, '立即付款')
  await framed(page).getByRole('button', { name: '取消' }).click()
  await told(page, '取消支付')
  await tap(page, '立即付款')
  await framed(page).getByRole('button', { name: '余额不足' }).click()
  await told(page, '支付失败')
  expect(await payments(page, username)).toEqual([])
  await tap(page, '立即付款')
  await framed(page).getByRole('button', { name: '确认支付' }).click()
  await paid(page)
  expect(await payments(page, username)).toMatchObject([{ amount: 3019, type: '4' }])
  await tap(page, '查看详情')
  await expect(front(page).getByText('30.19')).toBeVisible()
})

test('a payment whose answer is lost is looked up before there can be another', async ({ page }) => {
  const username = await orderOne(page)
  await tap(page, '立即付款')
  await control(page, 'wallet', { username, lose: '1' })
  await enterPassword(page)
  await asked(page, '付款可能已经成功', '确定')
  await titled(page, '缴纳详情')
  expect(await payments(page, username)).toHaveLength(1)
})
