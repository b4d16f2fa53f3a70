/*
 * Opens the payment code from the older wallet page, after the agreement and the payment password,
 * and shows that a link alone doesn't lead there. A wrong password is tried first and must leave
 * room for another try. The search at the end refuses an empty text.
 */
import { closeAlert, button, expect, openLink, front, stored, tap, test, expectTitle } from '../city'
import { answerDialog } from '../orders/steps'
import { enterKeys, openWallet } from './steps'

test('the payment code opens only with the payment password', async ({ page }) => {
  await openWallet(page)
  // Links can't open this page. The app says that it lacks the page, and offers an update.
  await openLink(page, 'pages/wallet/payment_code.html')
  await expect(page.getByRole('dialog')).toContainText('请先更新版本')
  await tap(page, '暂不更新')

  await openLink(page, 'pages/wallet/index.html')
  await expect(front(page).getByText('¥1286.50')).toBeVisible()
  expect(await stored(page, 'jk_payment_code')).not.toBe('1')
  await tap(page, '收付款')
  const agreement = front(page).getByRole('checkbox')
  // The box is ticked at first, so this click withdraws the consent and the next one restores it.
  await agreement.click()
  await expect(button(page, '立即开启')).toBeDisabled()
  await agreement.click()
  await tap(page, '立即开启')
  await enterKeys(page, '111111')
  await answerDialog(page, '支付密码错误', '重试')
  await enterKeys(page)
  await expect(button(page, '查看数字')).toBeVisible()
  await tap(page, '返回')
  await expectTitle(page, '钱包')

  await tap(page, '查看更多')
  await expect(front(page).getByText('暂时没有内容哦~')).toBeVisible()
  await tap(page, '搜索')
  await closeAlert(page, '请输入检索内容！')
})
