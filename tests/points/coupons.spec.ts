/*
 * Shows a coupon's codes, has it used through `control`, and follows it from the offered coupons
 * to the expired ones.
 */
import { enterMyTab } from '../account/steps'
import { back, control, expect, front, tap, test, expectToast } from '../city'

test('a coupon is shown at the till, and no longer offered once it is used', async ({ page }) => {
  const { username } = await enterMyTab(page)
  await tap(page, '我的卡券')
  await tap(page, '券')
  // A locator searches anew on each use, so this one finds the coupon under both tabs.
  const coupon = front(page).getByRole('article').filter({ hasText: '消费券云杉路便民超市' })
  await coupon.getByRole('button', { name: '立即使用' }).click()
  await expect(front(page).getByRole('img', { name: '条形码' })).toBeVisible()
  await expect(front(page).getByRole('img', { name: '二维码' })).toBeVisible()
  await expect(front(page).getByText('券号:QS20260418772')).toBeVisible()
  await control(page, 'coupon', { username, code: 'QS20260418772' })
  await back(page)

  // Waits for another coupon first, because a count of zero would also hold while the list is
  // still empty.
  await expect(front(page).getByRole('article').filter({ hasText: '澄湾湿地公园' })).toBeVisible()
  await expect(coupon).toHaveCount(0)
  await front(page).getByRole('tab', { name: '已失效' }).click()
  await coupon.getByRole('button', { name: '已使用' }).click()
  await expectToast(page, '券码已失效')
  await expect(front(page).getByRole('button', { name: '已过期' })).toHaveCount(1)
})
