import type { Page } from '@playwright/test'
import { openTab } from './account/steps'
import { answer, back, button, enter, expect, front, row, tap, tapTwice, test, titled } from './city'
import { chargeServer } from './charging/steps'

/** Of a double tap, the second tap isn't meant for what the first has brought up. */

const intervals = [50, 150, 250, 350, 450]
const open = (page: Page, route: string) => page.evaluate(to => window.phone!.open(to), route)
/** What the second tap might have opened has come by then. */
const stays = async (page: Page, title: string) => {
  await titled(page, title)
  await page.waitForTimeout(600)
  await titled(page, title)
}

for (const [name, title] of [
  ['个人资料', '个人资料'],
  ['我的收藏', '我的收藏'],
])
  test(`a double tap on "${name}" opens nothing more`, async ({ page }) => {
    await openTab(page)
    for (const apart of intervals) {
      await tapTwice(button(page, name), apart)
      await stays(page, title)
      await back(page)
    }
  })

test('a double tap on "消息提示" leaves the ringing on', async ({ page }) => {
  await openTab(page)
  await tap(page, '设置')
  for (const apart of intervals) {
    await tapTwice(row(page, '消息提示'), apart, 0.93)
    await expect(front(page).getByText('震动')).toBeVisible()
    await page.waitForTimeout(300)
    for (const name of ['铃声', '震动']) await expect(front(page).getByRole('switch', { name })).toBeChecked()
    await back(page)
  }
})

test('a double tap on "支付" leaves the choice open', async ({ page }) => {
  await enter(page)
  await open(page, '/pages/electric/e_my/reChange')
  for (const apart of intervals) {
    await tapTwice(button(page, '支付'), apart)
    await page.waitForTimeout(600)
    await expect(button(page, '支付宝支付')).toBeVisible()
    await back(page)
    await expect(button(page, '支付宝支付')).toBeHidden()
  }
})

test('a double tap on "提现" sends once', async ({ page }) => {
  await answer(page, `${chargeServer}wallet/refund`, { error_code: 0 })
  await enter(page)
  await open(page, '/pages/electric/e_my/wallet')
  let sent = 0
  page.on(
    'request',
    request => (sent += Number(request.url().includes('wallet/refund?') || request.url().endsWith('wallet/refund'))),
  )
  for (const apart of intervals) {
    sent = 0
    await tapTwice(button(page, '提现'), apart)
    await page.waitForTimeout(600)
    expect(sent).toBe(1)
  }
})
