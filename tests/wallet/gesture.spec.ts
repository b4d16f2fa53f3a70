/*
 * Locks the wallet with a drawn pattern, and follows that pattern from its first drawing through
 * unlocking, changing and recovery to its removal. A pattern is written as the digits of its
 * points in the order of drawing. It lives on the server, where control can replace it and
 * storedWallet reads it, while the phone keeps a token that a new pattern invalidates. Several
 * tests use this difference to make the lock appear in the middle of other work. New patterns are
 * drawn twice, and the second drawing sends them.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  expect,
  openLink,
  front,
  holdRequests,
  loseAnswers,
  newcomer,
  buttonWith,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { answerDialog } from '../orders/steps'
import { signIn } from '../sign-in/steps'
import { draw, enterKeys, openWallet, proveIdentity, storedWallet } from './steps'

const expectStatus = (page: Page, text: string) => expect(front(page).getByRole('status')).toHaveText(text)
const lockSwitch = (page: Page) => front(page).getByRole('switch', { name: '手势密码' })

async function openSettings(page: Page) {
  const username = await openWallet(page)
  await tap(page, '密码设置')
  return username
}

async function startGesture(page: Page) {
  await lockSwitch(page).click()
  await enterKeys(page)
  await expectTitle(page, '设置手势密码')
}

/** Changes the pattern, and loses the answer. */
async function loseChange(page: Page, old: string, next: string) {
  await tap(page, '修改手势密码')
  await draw(page, old)
  await expectStatus(page, '绘制新的手势解锁图案')
  await draw(page, next)
  // Answers get lost from here on, because the second drawing of the new pattern sends the change.
  // The server then holds next, while the page doesn't learn of it.
  await loseAnswers(page, 'my/wallet/updateGesture')
  await draw(page, next)
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
}

test('the pattern unlocks the wallet, and then the page that needed it loads', async ({ page }) => {
  const username = await openWallet(page, '14789')
  await expectTitle(page, '手势解锁')
  // One point short of the real pattern. It uses up one of five tries.
  await draw(page, '1478')
  await expectStatus(page, '手势密码错误，还可以再输入4次')
  await draw(page, '14789')
  await expectTitle(page, '我的钱包')

  await control(page, 'wallet', { username, gesture: '321' })
  await tap(page, '账单明细')
  await expectTitle(page, '手势解锁')
  await draw(page, '321')
  await expectTitle(page, '账单明细')
  await expect(buttonWith(page, '转入')).toBeVisible()
})

test('an expired wallet token opens the lock over the page that needs it, never over another one', async ({ page }) => {
  const username = await openWallet(page, '14789')
  await draw(page, '14789')
  await expectTitle(page, '我的钱包')
  // A new pattern expires the token of the old one.
  await control(page, 'wallet', { username, gesture: '321' })
  const release = await holdRequests(page, 'my/WalletOrder/logList')
  await tap(page, '账单明细')
  await expectTitle(page, '账单明细')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  const answered = page.waitForResponse(/logList/)
  await release()
  await answered
  // The absence of the lock can't be awaited, so a wrongly opened one gets a second in which to
  // show.
  await page.waitForTimeout(1000)
  await expectTitle(page, '我的收藏')
  await back(page)
  await tap(page, '重试')
  await expectTitle(page, '手势解锁')
  await draw(page, '321')
  await expect(buttonWith(page, '转入')).toBeVisible()
})

test('a lock that the user closes does not open again by itself', async ({ page }) => {
  const username = await openWallet(page)
  await tap(page, '银行卡')
  await control(page, 'wallet', { username, gesture: '321' })
  await buttonWith(page, '云杉银行 信用卡').click()
  await expectTitle(page, '手势解锁')
  // Going back from the lock uncovers a page with a retry button. If that page loaded again by
  // itself, the lock would return at once and the resident could not get back to the list.
  await back(page)
  await tap(page, '重试')
  await expectTitle(page, '手势解锁')
  await back(page)
  await expect(button(page, '重试')).toBeVisible()
  await back(page)
  await expect(buttonWith(page, '云杉银行 信用卡')).toBeVisible()
})

test('another finger that leaves the pad does not end the drawing', async ({ page }) => {
  await openWallet(page, '14')
  const pad = front(page).getByRole('group', { name: '手势图案' })
  await pad.hover({ position: { x: 50, y: 50 } })
  await page.mouse.down()
  // The mouse is still down on the first point. If this second pointer ended the drawing, the
  // pattern would be 1 instead of 14, and the wallet would stay locked.
  await pad.dispatchEvent('pointerup', { isPrimary: false, pointerId: 9 })
  await pad.hover({ position: { x: 50, y: (await pad.boundingBox())!.height / 2 } })
  await page.mouse.up()
  await expectTitle(page, '我的钱包')
})

test('a pattern is set by drawing it twice, changed after drawing the old one, and switched off', async ({ page }) => {
  const username = await openSettings(page)
  await startGesture(page)
  await draw(page, '12369')
  await expectStatus(page, '再次确认绘制解锁密码')
  // The same points in reverse order count as a different pattern.
  await draw(page, '96321')
  await expectStatus(page, '与上次绘制不一致，请重新绘制')
  await tap(page, '重设')
  await draw(page, '5')
  // This drawing begins before the last one is cleared.
  await draw(page, '5')
  await expectToast(page, '设置成功')
  await expect(lockSwitch(page)).toBeChecked()
  expect((await storedWallet(page, username)).gesture).toBe('5')

  await loseChange(page, '5', '147')
  // The server already holds 147, so drawing it once is enough to complete the change whose answer
  // got lost.
  await draw(page, '147')
  await expectToast(page, '设置成功')
  expect((await storedWallet(page, username)).gesture).toBe('147')

  // Switching the lock off takes the current pattern. Afterwards both the token on the phone and
  // the pattern on the server must be gone.
  await lockSwitch(page).click()
  await draw(page, '147')
  await expectToast(page, '关闭成功')
  await expect(lockSwitch(page)).not.toBeChecked()
  expect(await stored(page, 'jk_gesture_token')).toBeNull()
  expect((await storedWallet(page, username)).gesture).toBe('')
})

test('a pattern whose answer got lost is still found valid after the session has expired, too', async ({ page }) => {
  const username = await openSettings(page)
  await startGesture(page)
  for (let times = 0; times < 2; times++) await draw(page, '5')
  await expectToast(page, '设置成功')
  await loseChange(page, '5', '147')
  await control(page, 'expire', { username })
  await draw(page, '147')
  // The settings were opened with a helper that returns just the username, so the password comes
  // from another newcomer; signing in needs both accounts to share it. The resident then returns
  // to the interrupted page and draws again.
  const { password } = await newcomer(page)
  await signIn(page, username, password)
  await expectTitle(page, '修改手势密码')
  await draw(page, '147')
  await expectToast(page, '设置成功')
  expect((await storedWallet(page, username)).gesture).toBe('147')
})

test('another pattern can be set after a lost answer', async ({ page }) => {
  const username = await openSettings(page)
  await startGesture(page)
  for (let times = 0; times < 2; times++) await draw(page, '5')
  await expectToast(page, '设置成功')
  await loseChange(page, '5', '147')
  // This is neither the old pattern nor the lost one, so it must be reset and then drawn twice
  // like a new one.
  await draw(page, '258')
  await tap(page, '重设')
  for (let times = 0; times < 2; times++) await draw(page, '258')
  await expectToast(page, '设置成功')
  expect((await storedWallet(page, username)).gesture).toBe('258')
})

test('a pattern can be entered by keyboard', async ({ page }) => {
  const username = await openSettings(page)
  await startGesture(page)
  for (let times = 0; times < 2; times++) {
    // Without a pointer to lift, the drawing is ended by its own button.
    for (const point of ['第1点', '第5点', '第9点']) await front(page).getByRole('button', { name: point }).press('Enter')
    await front(page).getByRole('button', { name: '完成绘制' }).press('Enter')
  }
  await expectToast(page, '设置成功')
  expect((await storedWallet(page, username)).gesture).toBe('159')
})

test('a forgotten or locked pattern is replaced after a text message and the identity number', async ({ page }) => {
  const username = await openWallet(page, '14789')
  await tap(page, '忘记手势')
  await expect(front(page).getByText('忘记手势密码需要短信验证')).toBeVisible()
  await proveIdentity(page)
  await draw(page, '258')
  await draw(page, '258')
  await expectToast(page, '设置成功')
  expect((await storedWallet(page, username)).gesture).toBe('258')

  await tap(page, '钱包')
  // Tries 0 to 3 announce 4 to 1 remaining ones. The fifth locks the pattern and brings a dialog,
  // so no status is expected for it.
  for (let tries = 0; tries < 5; tries++) {
    await draw(page, '1')
    if (tries < 4) await expectStatus(page, `手势密码错误，还可以再输入${4 - tries}次`)
  }
  await answerDialog(page, '手势密码输入错误次数过多，已被锁定', '去解锁')
  await expect(front(page).getByText('解锁需要短信验证', { exact: true })).toBeVisible()
  await proveIdentity(page)
  await draw(page, '36')
  // The refusal is set between the two drawings, because the second one sends the pattern. Once it
  // is lifted, a single drawing is enough to send the pattern again.
  await answer(page, 'my/wallet/setGesture', { error_code: 40000, error_msg: '图案过于简单' })
  await draw(page, '36')
  await closeAlert(page, '图案过于简单')
  await page.unrouteAll()
  await draw(page, '36')
  await expectToast(page, '设置成功')
})
