import { control, expect, front, row, tap, test, titled } from '../city'
import { draw, openWallet } from './steps'

test('a wallet opens by its pattern, and what waited for that then loads', async ({ page }) => {
  const username = await openWallet(page, '14789')
  await titled(page, '手势解锁')
  await draw(page, '1478')
  await expect(front(page).getByRole('status')).toHaveText('手势密码错误，还可以再输入4次')
  await draw(page, '14789')
  await titled(page, '我的钱包')

  await control(page, 'wallet', { username, gesture: '321' })
  await tap(page, '账单明细')
  await titled(page, '手势解锁')
  await draw(page, '321')
  await titled(page, '账单明细')
  await expect(row(page, '转入')).toBeVisible()
})
