/*
 * Drives the wallet's password settings in a browser and compares what the page shows with what
 * the test server holds, which `control` can change behind the app's back. A typical test opens
 * the settings, provokes a wrong password, a lost answer or a change made elsewhere, and then
 * checks that the app recovers. The wallet starts with the password 135790, which `enterKeys` taps
 * when it gets no keys. A test that has changed the password must therefore pass the new keys
 * itself, unless it has set 135790 again.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  control,
  enter,
  expect,
  openLink,
  front,
  loseAnswerOnce,
  openHybrid,
  failRequests,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { answerDialog } from '../orders/steps'
import { draw, enterKeys, openWallet, proveIdentity } from './steps'

const noPasswordSwitch = (page: Page) => front(page).getByRole('switch', { name: '免密支付' })

async function openSettings(page: Page) {
  const username = await openWallet(page)
  await tap(page, '密码设置')
  return username
}

/**
 * Fills the text fields by position: the old password, the new one, and the new one again. An
 * empty string clears its field, so nothing left from an earlier attempt can satisfy a check.
 */
async function fillPasswords(page: Page, ...passwords: string[]) {
  const fields = front(page).getByRole('textbox')
  for (const [index, password] of passwords.entries()) await fields.nth(index).fill(password)
  await tap(page, '下一步')
}

/**
 * Waits for each title before tapping keys, because keys tapped too early could still land on the
 * page before. Both rounds enter the same password, so this covers just the successful path.
 */
async function chooseNewPassword(page: Page, password: string) {
  await expectTitle(page, '设置6位数字密码')
  await enterKeys(page, password)
  await tap(page, '下一步')
  await expectTitle(page, '再次输入确认')
  await enterKeys(page, password)
  await tap(page, '完成')
  await expectToast(page, '设置成功')
}

test('the payment password is changed with the old one, even if an answer got lost', async ({ page }) => {
  await openSettings(page)
  await tap(page, '修改支付密码')
  // Each row breaks one rule and has to be stopped before it costs a try: the first wrong password
  // sent after these four rows still leaves 4 tries.
  for (const [typed, fault] of [
    [['', '246813', '246813'], '请输入原密码'],
    [['135790', '', ''], '请输入新密码'],
    [['135790', '24681', '24681'], '密码长度只能为6位'],
    [['135790', '246813', '246814'], '两次密码输入不一致'],
  ] as const) {
    await fillPasswords(page, ...typed)
    await expectToast(page, fault)
  }
  // This one is well formed but has the wrong old password, so the refusal comes with a count of
  // the tries left.
  await fillPasswords(page, '111111', '246813', '246813')
  await answerDialog(page, '支付密码错误，您还可以输入4次', '重试')
  await expect(front(page).getByRole('textbox').first()).toHaveValue('')
  // The retry checks whether the first try has changed the password.
  await failRequests(page, 'my/wallet/updatePass')
  await fillPasswords(page, '111111', '246813', '246813')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // The fields still hold the blocked attempt, so the tap sends the same passwords again. The
  // count falls from 4 to 2 rather than to 3, since checking for an earlier success costs a try as
  // well.
  await tap(page, '下一步')
  await answerDialog(page, '支付密码错误，您还可以输入2次', '重试')
  // The server makes the change but its answer is lost. The same form is then sent again, and must
  // end in success although 135790 is no longer the valid password.
  await loseAnswerOnce(page, 'my/wallet/updatePass', () => fillPasswords(page, '135790', '246813', '246813'))
  await expectToast(page, '网络超时，请检查网络！')
  await tap(page, '下一步')
  await expectToast(page, '修改成功')

  // Another new password can be set without knowing that the first one is valid.
  await tap(page, '修改支付密码')
  await loseAnswerOnce(page, 'my/wallet/updatePass', () => fillPasswords(page, '246813', '975310', '975310'))
  // The lost change has already made 975310 the valid password, yet the user types 246813 as the
  // old one. The change to 864209 must succeed all the same, and turning on the switch with 864209
  // proves which password is in force.
  await fillPasswords(page, '246813', '864209', '864209')
  await expectToast(page, '修改成功')
  await noPasswordSwitch(page).click()
  await enterKeys(page, '864209')
  await expect(noPasswordSwitch(page)).toBeChecked()
})

test('small payments can go without the password, up to a limit that needs the password to be changed', async ({ page }) => {
  await openSettings(page)
  await noPasswordSwitch(page).click()
  await enterKeys(page, '111111')
  await answerDialog(page, '支付密码错误', '重试')
  await enterKeys(page)
  await expect(noPasswordSwitch(page)).toBeChecked()
  await tap(page, '200元/笔')
  await front(page).getByText('500元/笔').click()
  await tap(page, '确认')
  await enterKeys(page)
  await expectToast(page, '设置成功')
  await expect(button(page, '500元/笔')).toBeVisible()
  expect(await stored(page, 'jk_no_secret_limit')).toBe('500')

  // With the server refusing the change, the switch has to stay on. Once the stub is removed, the
  // same click turns it off, and no password is asked for.
  await answer(page, 'my/wallet/setNoSecret', { error_code: 40000, error_msg: '系统繁忙' })
  await noPasswordSwitch(page).click()
  await expectToast(page, '系统繁忙')
  await expect(noPasswordSwitch(page)).toBeChecked()
  await page.unrouteAll()
  await noPasswordSwitch(page).click()
  await expect(noPasswordSwitch(page)).not.toBeChecked()
  expect(await stored(page, 'jk_no_secret')).toBe('0')
})

test('the settings show what the server has, also after a lost answer or a change by another phone', async ({ page }) => {
  const username = await openSettings(page)
  await noPasswordSwitch(page).click()
  // The server has turned the setting on, but the page doesn't hear of it. The switch and the
  // stored limit of 200 must therefore come from asking the server again.
  await loseAnswerOnce(page, 'my/wallet/setNoSecret', () => enterKeys(page))
  await expect(noPasswordSwitch(page)).toBeChecked()
  expect(await stored(page, 'jk_no_secret_limit')).toBe('200')

  await control(page, 'wallet', { username, noPasswordLimit: '0', gesture: '14789' })
  // Leaving the app and coming back makes it fetch the wallet again, which is how the changes made
  // on the server reach the open page.
  await page.evaluate(() => (window.phone!.leave(), window.phone!.comeBack()))
  await expect(noPasswordSwitch(page)).not.toBeChecked()
  const lock = front(page).getByRole('switch', { name: '手势密码' })
  await expect(lock).toBeChecked()
  // The server drops the gesture while the page still shows the lock as on. Drawing the old
  // pattern must then end as a successful switch-off, not as an error.
  await control(page, 'wallet', { username, gesture: '' })
  await lock.click()
  await draw(page, '14789')
  await expectToast(page, '关闭成功')
  await expect(lock).not.toBeChecked()
})

test('a switch keeps its new state when an older answer arrives', async ({ page }) => {
  await openWallet(page)
  const outdated = { balance: '1286.50', is_bind: 1, no_secret: 0, open_gesture: 0 }
  const walletRequest = '**/my/wallet/getWallet*'
  let release = () => {}
  // A promise runs its callback at once, so `release` is already the real function when the route
  // below is set up.
  const released = new Promise<void>(resolve => (release = resolve))
  // Holds back the first wallet request from here on and answers it with `no_secret: 0`, the state
  // before the switch was turned on. With `times: 1`, later requests reach the server as usual.
  await page.route(walletRequest, route => released.then(() => route.fulfill({ json: { error_code: 0, data: outdated } })), {
    times: 1,
  })
  await tap(page, '密码设置')
  await noPasswordSwitch(page).click()
  await enterKeys(page)
  await expect(noPasswordSwitch(page)).toBeChecked()
  // The wait starts before the release, or else the answer could arrive unnoticed.
  const response = page.waitForResponse(walletRequest)
  release()
  await response
  // The switch is already on, so the check below would pass at once. The pause gives the app time
  // to apply the outdated answer, if it were going to.
  await page.waitForTimeout(500)
  await expect(noPasswordSwitch(page)).toBeChecked()
  expect(await stored(page, 'jk_no_secret')).toBe('1')
})

test('after a lost answer the user is told that the new password may be valid', async ({ page }) => {
  await openSettings(page)
  await tap(page, '修改支付密码')
  await loseAnswerOnce(page, 'my/wallet/updatePass', () => fillPasswords(page, '135790', '246813', '246813'))
  await expectToast(page, '网络超时，请检查网络！')
  // Leaving the form and opening it again shows that the app remembers the uncertain change beyond
  // the page on which it happened.
  await back(page)
  await tap(page, '修改支付密码')
  await fillPasswords(page, '135790', '864209', '864209')
  await answerDialog(page, '上次设置的新密码可能已生效', '重试')
  await fillPasswords(page, '246813', '864209', '864209')
  await expectToast(page, '修改成功')
  // After a confirmed change nothing is uncertain any more, so a wrong password must get the plain
  // message without the hint.
  await noPasswordSwitch(page).click()
  await enterKeys(page, '111111')
  await expect(page.getByRole('dialog').getByText('支付密码错误')).not.toContainText('可能已生效')
})

test('the password is cleared if the gesture lock opened instead of an answer', async ({ page }) => {
  const username = await openSettings(page)
  // The gesture is set on the server while the settings are open, so the app learns of it from the
  // reply to the password it sends.
  await control(page, 'wallet', { username, gesture: '14789' })
  await noPasswordSwitch(page).click()
  await enterKeys(page)
  await expectTitle(page, '手势解锁')
  await back(page)
  await expect(front(page).getByRole('img', { name: '已输入0位，共6位' })).toBeVisible()
})

test('a forgotten or locked password is replaced after a text message and the identity number', async ({ page }) => {
  const username = await openSettings(page)
  await noPasswordSwitch(page).click()
  await enterKeys(page, '111111')
  await answerDialog(page, '支付密码错误', '忘记密码')
  await expect(front(page).getByText('忘记支付密码需要短信验证')).toBeVisible()
  await front(page).getByPlaceholder('请输入验证码').fill('111111')
  await tap(page, '下一步')
  await answerDialog(page, '验证码错误，请重新输入')
  await front(page).getByPlaceholder('请输入验证码').fill('202612')
  await tap(page, '下一步')
  await enterKeys(page, '002X')
  await expect(front(page).getByRole('alert')).toHaveText('身份证后四位错误')
  // Removes the X alone, so the 5 completes 0025 and the first three digits needn't be typed
  // again.
  await tap(page, '删除')
  await enterKeys(page, '5')
  await chooseNewPassword(page, '246813')

  await expectTitle(page, '密码设置')
  // Five wrong tries lock the password, so even the correct 246813 is refused until the identity
  // is proven again.
  await control(page, 'wallet', { username, wrongPasswords: '5' })
  await noPasswordSwitch(page).click()
  await enterKeys(page, '246813')
  await answerDialog(page, '已被锁定', '去解锁')
  await expect(front(page).getByText('解锁支付密码需要短信验证')).toBeVisible()
  await proveIdentity(page)
  await chooseNewPassword(page, '135790')
  await noPasswordSwitch(page).click()
  await enterKeys(page)
  await expect(noPasswordSwitch(page)).toBeChecked()
})

test('a user without a phone number is led to binding one', async ({ page }) => {
  await enter(page, '20260004', { jk_mobile: '未绑定' })
  // `source` 2: the payment password is forgotten.
  await openHybrid(page, 'wallet/verify_mobile', { source: 2 })
  await tap(page, '立即绑定')
  await expectTitle(page, '手机号码绑定')
})

test('the older recovery page asks for the whole identity number first', async ({ page }) => {
  await openWallet(page)
  await openLink(page, 'pages/wallet/forget_password.html')
  await expectTitle(page, '忘记支付密码')
  await tap(page, '下一步')
  await expectToast(page, '请输入姓名')
  await front(page).getByLabel('姓名').fill('苏禾音')
  // The number ends in 0025, the digits that `proveIdentity` enters later on.
  await front(page).getByLabel('证件号码').fill('860181199203140025')
  await tap(page, '下一步')
  await proveIdentity(page)
  await chooseNewPassword(page, '246813')
})
