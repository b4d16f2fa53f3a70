/*
 * Drives the payment settings of the charging section: changing or recovering the payment
 * password, and turning payments without a password on and off. The steps go through the page, and
 * the results are mostly read back with `accountOf`, so that a screen which only looks right isn't
 * enough. Answers of the operator are replaced, lost or made to fail by URL, and
 * `page.unrouteAll()` has to end that before a later step needs real ones.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  expect,
  front,
  loseAnswers,
  loseAnswerOnce,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { accountOf, chargeServer, enterKeys, openMyCharging } from './steps'

const noPasswordLimit = async (page: Page, username: string) => (await accountOf(page, username)).noPasswordLimit
const noPasswordSwitch = (page: Page) => front(page).getByRole('switch', { name: '开通免密金额' })
/**
 * `aria-checked` holds text, so the boolean is compared as 'true' or 'false'. The assertion
 * retries, so it may directly follow a tap.
 */
const expectSwitch = (page: Page, on: boolean) => expect(noPasswordSwitch(page)).toHaveAttribute('aria-checked', String(on))

/**
 * Needs the page for a new password in front. Waiting for the request to repeat the password keeps
 * the second round of keys out of the first entry.
 */
async function setPassword(page: Page, password: string) {
  await enterKeys(page, password, '确认')
  await expect(front(page)).toContainText('请再次输入密码')
  await enterKeys(page, password, '确认')
}

test('a driver changes the payment password by the old one, or recovers it by a text message', async ({ page }) => {
  const username = await openMyCharging(page)
  await tap(page, '支付管理')
  await buttonWith(page, '修改支付密码').click()
  // A wrong old password leaves the driver on the same step, so the right one can be entered there
  // next.
  await enterKeys(page, '111111', '下一步')
  await expectToast(page, '旧密码错误')
  await enterKeys(page, '135790', '下一步')
  await expectTitle(page, '设置支付密码')
  await setPassword(page, '246813')
  await expectTitle(page, '支付管理')
  expect(await accountOf(page, username)).toMatchObject({ password: '246813' })

  // Has to be in place before the click, because opening the recovery page already requests a
  // message, without a further tap.
  await answer(page, `${chargeServer}wallet/sendSms`, { error_code: 40000, error_msg: '发送过于频繁' })
  await buttonWith(page, '忘记支付密码').click()
  await expectToast(page, '发送过于频繁')
  // Otherwise sending again would meet the same refusal.
  await page.unrouteAll()
  await tap(page, '重新发送')
  await expectToast(page, '验证码已发送')
  await tap(page, '确认')
  await expectToast(page, '请输入验证码')
  await type(page, '请输入验证码', '202612')
  await tap(page, '确认')
  await expectTitle(page, '设置支付密码')
  await setPassword(page, '975310')
  await expectTitle(page, '支付管理')
  expect(await accountOf(page, username)).toMatchObject({ password: '975310' })
  // A single step back reaches the tab, so neither password flow has left its pages behind the
  // settings.
  await back(page)
  await expectTitle(page, '我的')
})

test('of two new passwords the later one is valid, although the answer to the first got lost', async ({ page }) => {
  const username = await openMyCharging(page)
  await tap(page, '支付管理')
  await buttonWith(page, '修改支付密码').click()
  await enterKeys(page, '135790', '下一步')
  await expectTitle(page, '设置支付密码')
  await loseAnswerOnce(page, `${chargeServer}wallet/setPass`, () => setPassword(page, '246813'))
  await expectToast(page, '网络超时')
  // One step back from the repetition leads to the first entry, so another password can be chosen
  // without giving the old one again.
  await back(page)
  await setPassword(page, '975310')
  await expectTitle(page, '支付管理')
  expect(await accountOf(page, username)).toMatchObject({ password: '975310' })

  await buttonWith(page, '修改支付密码').click()
  await enterKeys(page, '975310', '下一步')
  await expectTitle(page, '设置支付密码')
  await loseAnswerOnce(page, `${chargeServer}wallet/setPass`, () => setPassword(page, '246813'))
  // This time the driver gives up: one step back to the first entry, another to the settings.
  await back(page)
  await back(page)
  await buttonWith(page, '修改支付密码').click()
  // The operator did store 246813 although its answer got lost, so 975310 is refused as the old
  // password. The alert points to the password set last, and that one is accepted.
  await enterKeys(page, '975310', '下一步')
  await closeAlert(page, '上次设置的新密码可能已生效')
  await enterKeys(page, '246813', '下一步')
  await expectTitle(page, '设置支付密码')
})

test('small payments need no password once the driver has agreed, and the switch shows the operator’s state', async ({
  page,
}) => {
  const username = await openMyCharging(page)
  await tap(page, '支付管理')
  await noPasswordSwitch(page).click()
  // Closing the agreement must change nothing, neither the switch nor the operator's limit.
  await tap(page, '关闭')
  await expectSwitch(page, false)
  expect(await noPasswordLimit(page, username)).toBe(0)

  await noPasswordSwitch(page).click()
  await front(page).getByRole('button', { name: '《电动Quistel免密扣款授权协议》' }).click()
  await expect(front(page)).toContainText('不经支付密码')
  await back(page)
  // The operator carries out the change but the app gets no answer, so the switch can only turn on
  // by looking up the account.
  await loseAnswers(page, `${chargeServer}wallet/setNoSecret`)
  await tap(page, '同意协议并开通免密支付')
  // Polled because the tap returns before the operator has necessarily handled the request.
  await expect.poll(() => noPasswordLimit(page, username)).toBe(200)
  await expectSwitch(page, true)

  await page.unrouteAll()
  await answer(page, `${chargeServer}wallet/setNoSecret`, { error_code: 40000, error_msg: '暂时无法关闭' })
  await noPasswordSwitch(page).click()
  await expectToast(page, '暂时无法关闭')
  await expectSwitch(page, true)
  await page.unrouteAll()
  // Opening the settings anew shows that the refused change also left them on there.
  await back(page)
  await tap(page, '支付管理')
  await expectSwitch(page, true)
  await noPasswordSwitch(page).click()
  await expectSwitch(page, false)
  expect(await noPasswordLimit(page, username)).toBe(0)

  // The state is unknown until the operator answers.
  await loseAnswers(page, `${chargeServer}wallet/setNoSecret`)
  // With the answer to the change lost and the lookup failing too, the page can't know the state.
  // It then shows a button to ask again in place of a switch that might be wrong.
  await failRequests(page, `${chargeServer}user/userInfo`)
  await noPasswordSwitch(page).click()
  await tap(page, '同意协议并开通免密支付')
  await expect(button(page, '重新查询')).toBeVisible()
  await expect(noPasswordSwitch(page)).toHaveCount(0)
  await page.unrouteAll()
  // Coming back to the app repeats the lookup without a tap, and finds that the change had
  // succeeded.
  await page.evaluate(() => window.phone!.comeBack())
  await expectSwitch(page, true)
})

test('the payment settings open while the operator tells nothing about the driver, and ask again', async ({ page }) => {
  await answer(page, `${chargeServer}user/userInfo`, {}, 500)
  const username = await openMyCharging(page)
  await tap(page, '支付管理')
  await expect(buttonWith(page, '修改支付密码')).toBeVisible()
  await expect(button(page, '重新查询')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重新查询')
  await noPasswordSwitch(page).click()
  // The agreement names the driver, which it can do only after the repeated lookup has succeeded.
  await expect(front(page)).toContainText(username)
  await tap(page, '同意协议并开通免密支付')
  await expect.poll(() => noPasswordLimit(page, username)).toBe(200)
})

test('the default limit for payments without a password exists also in a short list; without limits they stay off', async ({
  page,
}) => {
  // The default is the third limit, or else the last.
  const info = { error_code: 0, data: { user_info: {}, charge_no_secret_config: [20, 30] } }
  // [20, 30] has no third limit, so the last one, 30, is offered as 30元/笔.
  await answer(page, `${chargeServer}user/userInfo`, info)
  await openMyCharging(page)
  await tap(page, '支付管理')
  await noPasswordSwitch(page).click()
  await expect(front(page)).toContainText('30元/笔')
  await tap(page, '关闭')
  await back(page)
  await page.unrouteAll()
  // Waiting has to begin before the tabs are switched, or the response could arrive unnoticed. The
  // settings are opened only after it, so that they don't start from the earlier limits.
  const reloaded = page.waitForResponse(`${chargeServer}user/userInfo*`)
  await answer(page, `${chargeServer}user/userInfo`, { error_code: 0, data: { user_info: {} } })
  await tap(page, '首页')
  await tap(page, '我的')
  await reloaded
  await tap(page, '支付管理')
  await noPasswordSwitch(page).click()
  await expectToast(page, '暂无可选的免密金额')
  await expectSwitch(page, false)
})
