/*
 * Signs in through WeChat and Apple, whose pages appear in a frame where `tapFramed` makes the
 * choice. An unknown WeChat account must first be bound to a phone number, while a new Apple
 * account enters as a guest.
 */
import {
  closeAlert,
  back,
  expect,
  framed,
  loseAnswers,
  stored,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { acceptTerms, CODE, enterCode, freshNumber, openSignIn } from './steps'

test('after errors and cancelled tries a resident signs in with WeChat, and binds a phone number', async ({ page }) => {
  await openSignIn(page)
  await tap(page, '微信登录')
  await closeAlert(page, '请先阅读并同意用户协议和隐私政策')
  await acceptTerms(page)
  // Each pair holds the choice in the frame and the message that must follow. Sign-in has to be
  // usable again after both.
  for (const [choice, fault] of [
    ['登录失败', '登录认证失败！'],
    ['登录，但不提供账号信息', '获取用户信息失败！'],
  ]) {
    await tap(page, '微信登录')
    await tapFramed(page, choice)
    await closeAlert(page, fault)
  }
  await tap(page, 'Apple 登录')
  await tapFramed(page, '取消')
  await expect(page.locator('iframe')).toHaveCount(0)
  await tap(page, 'Apple 登录')
  await expect(framed(page).getByRole('button', { name: '取消' })).toBeVisible()
  // The back key must cancel just like the button in the frame, and without an error message.
  await back(page)
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page.getByRole('dialog')).toHaveCount(0)

  const number = freshNumber()
  await tap(page, '微信登录')
  await tapFramed(page, '新的微信账号')
  await expectTitle(page, '绑定手机号')
  await type(page, '请输入手机号', number)
  await type(page, '验证码', CODE)
  // A code has been typed but never requested, so it must not be accepted.
  await tap(page, '提交')
  await closeAlert(page, '请先获取验证码')
  await enterCode(page, '请输入手机号', number)
  // The request does its work on the server and only the answer is lost, so the app can't know
  // that the number is bound.
  await loseAnswers(page, 'login/front_user/updateWechatByMobile')
  await tap(page, '提交')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // The earlier request has bound the first number. Another number must not open that account.
  await type(page, '请输入手机号', freshNumber())
  await tap(page, '提交')
  await closeAlert(page, '验证码错误，请重新输入')
  // Repeating the first number must succeed although it is already bound.
  await type(page, '请输入手机号', number)
  await tap(page, '提交')
  await expect(tabBar(page)).toBeVisible()
  expect(await stored(page, 'jk_nickname')).toBe('微风')
})

test('a new Apple account opens the app as a guest, a linked one signs in', async ({ page }) => {
  for (const [choice, signedIn] of [
    ['新的 Apple 账号', false],
    ['heyin@quistel.example', true],
  ] as const) {
    await openSignIn(page)
    await acceptTerms(page)
    await tap(page, 'Apple 登录')
    await tapFramed(page, choice)
    await expect(tabBar(page)).toBeVisible()
    // A missing token is null, which becomes false. A guest thus sees the tabs without having one.
    expect(!!(await stored(page, 'jk_user_token'))).toBe(signedIn)
  }
})
