/*
 * Drives the app through linking a city resident's account to the charging operator, from the
 * first authorisation to renewal, a change of resident and a missing city sign-in. The tests act
 * on the page that is in front and read the outcome from its title, a toast or the selected tab.
 * Server-side conditions such as an expired link are set through `control`, while lost answers
 * come from routes that `unrouteAll` removes before the retry. Some tests also read browser
 * storage or record requests, to see whose token is sent.
 */
import {
  back,
  button,
  control,
  enter,
  expect,
  openLink,
  front,
  loseAnswers,
  newcomer,
  openHybrid,
  pick,
  stored,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'
import { accountOf, chargeServer, enterKeys, expectChargeTab, openMyCharging } from './steps'

test('a new driver links the account, sets a password and gets to the tabs; one step back leads home', async ({ page }) => {
  const { username } = await enter(page, '13800000003', { jk_certification: '1' })
  await tap(page, '电动Quistel')
  await expectTitle(page, '授权登录')
  await front(page).getByRole('checkbox', { name: '同意' }).click()
  // The first click clears the box, so consent is ticked by default and the button depends on it.
  await expect(button(page, '授权登录')).toBeDisabled()
  await front(page).getByRole('checkbox', { name: '同意' }).click()

  await loseAnswers(page, `${chargeServer}login/empower`)
  await tap(page, '授权登录')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // The first authorisation code is used up, so the retry needs another one.
  await tap(page, '授权登录')

  await expectTitle(page, '设置支付密码')
  // Five digits are one short. They stay in the field after the error, so the single key 3 below
  // completes 246813.
  await enterKeys(page, '24681', '确认')
  await expectToast(page, '密码输入有误，请检查')
  await enterKeys(page, '3', '确认')
  await expect(front(page)).toContainText('请再次输入密码')
  // The last two digits are swapped. The mismatch clears only this second entry; the first one
  // still counts when 246813 is entered next.
  await enterKeys(page, '246831', '确认')
  await expectToast(page, '两次密码输入不一致')
  await loseAnswers(page, `${chargeServer}wallet/setPass`)
  await enterKeys(page, '246813', '确认')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // No keys are entered again: both entries have to survive the timeout, and the account must end
  // up with 246813.
  await tap(page, '确认')

  await expectChargeTab(page, '首页')
  expect(await accountOf(page, username)).toMatchObject({ password: '246813' })
  await tap(page, '地图')
  await expectChargeTab(page, '地图')
  // A single step back reaches the city's home page, so the authorisation and password pages must
  // not remain in the history.
  await back(page)
  await expect(button(page, '电动Quistel')).toBeVisible()
})

test('a driver whose link to the charging operator has expired is asked once to renew it; a half-filled form keeps its contents', async ({
  page,
}) => {
  const username = await openMyCharging(page)
  await expect(front(page)).toContainText('禾音')
  await control(page, 'chargers', { username, expire: '1' })
  await tap(page, '首页')
  await expectTitle(page, '授权登录')
  await tap(page, '授权登录')
  await expectChargeTab(page, '首页')
  // The renewal must leave no page of its own behind either, or this step would end there.
  await back(page)
  await expect(button(page, '电动Quistel')).toBeVisible()

  // A form above the tabs keeps its contents, also if the account is linked only at the second attempt.
  await tap(page, '电动Quistel')
  await expectChargeTab(page, '首页')
  await tap(page, '我的')
  await tap(page, '意见反馈')
  const words = front(page).getByPlaceholder('请输入反馈内容')
  await words.fill('石桥站的雨棚漏水')
  // The link expires before the upload, so choosing a picture is what brings up the authorisation.
  // Afterwards the picture is in the form without being picked again.
  await control(page, 'chargers', { username, expire: '1' })
  await tap(page, '添加图片')
  await pick(
    page,
    '从手机相册选择',
    '<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"><path d="M0 0h60v60H0z"/></svg>',
  )
  await tap(page, '授权登录')
  await expect(button(page, '更换图片')).toBeVisible()
  await control(page, 'chargers', { username, expire: '1' })
  await tap(page, '提交')
  await expectTitle(page, '授权登录')
  // Declining the authorisation returns to the form. The next 提交 asks again, and once the link is
  // renewed the form still waits for the driver to submit it.
  await back(page)
  await expect(words).toHaveValue('石桥站的雨棚漏水')
  await tap(page, '提交')
  await tap(page, '授权登录')
  await expect(words).toHaveValue('石桥站的雨棚漏水')
  await tap(page, '提交')
  await expectToast(page, '提交成功')
  await expectChargeTab(page, '我的')
  await back(page)
  await expect(button(page, '电动Quistel')).toBeVisible()

  // A page opened from outside, without the tabs below it, asks for the authorisation too.
  await control(page, 'chargers', { username, expire: '1' })
  await openLink(page, 'pages/electric/e_my/index')
  await expectTitle(page, '授权登录')
})

test('a new resident on the phone has to link the account, even if the previous one never signed out', async ({ page }) => {
  const previous = await openMyCharging(page)
  const next = await newcomer(page, '13800000001')
  // Ends the previous resident's session, so the next page that needs one shows the sign-in, where
  // the new resident takes over the phone.
  await control(page, 'expire', { username: previous })
  // Any page that needs a sign-in.
  await openHybrid(page, 'message/msgset', { type: 1 })
  await expect(button(page, '登录')).toBeVisible()
  await signIn(page, next.username, next.password)
  await expect(tabBar(page)).toBeVisible()

  const requests: string[] = []
  // The listener is in place before the section opens, so that requests sent ahead of the
  // authorisation page are recorded too.
  page.on(
    'request',
    request =>
      void (request.url().includes('api_token') && request.url().startsWith(chargeServer) && requests.push(request.url())),
  )
  await page.evaluate(() => window.phone!.open('/pages/electric/tabbar'))
  await expectTitle(page, '授权登录')
  expect(requests).toEqual([])
  await tap(page, '授权登录')
  await expectChargeTab(page, '首页')
  // Requests go on after the tab shows, hence the poll. Without a minimum, the loop over the URLs
  // could pass on an empty list.
  await expect.poll(() => requests.length).toBeGreaterThan(2)
  const accounts = JSON.parse((await stored(page, 'e_user_account')) ?? '')
  // Accounts are stored by uid. The previous resident's entry stays beside the new one, which is
  // why each URL is compared with the token of `next`.
  expect(Object.keys(accounts)).toHaveLength(2)
  for (const url of requests) expect(url).toContain(accounts[next.uid].e_user_token)
})

test('without a sign-in to the city, the charging section asks for one', async ({ page }) => {
  await openMyCharging(page)
  // Only the city's token goes; the charging account stays in storage and the page isn't reloaded.
  await page.evaluate(() => localStorage.removeItem('jk_user_token'))
  const requests: string[] = []
  page.on(
    'request',
    request =>
      void (request.url().includes('api_token') && request.url().startsWith(chargeServer) && requests.push(request.url())),
  )
  await tap(page, '订单')
  await expect(button(page, '登录')).toBeVisible()
  for (const url of requests) expect(url).not.toContain('e_user_token')
})

test('a driver whose session has ended can close sign-in, and the page below doesn’t open it again', async ({ page }) => {
  await openMyCharging(page)
  await tap(page, '首页')
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(button(page, '结束充电')).toBeEnabled()
  await page.evaluate(() => localStorage.removeItem('jk_user_token'))
  await tap(page, '结束充电')
  await expect(button(page, '登录')).toBeVisible()
  // The first step back closes the sign-in and uncovers the authorisation page, the second one
  // returns to the session's details.
  await back(page)
  await expectTitle(page, '授权登录')
  // Registered before the step back, because the details page requests its data again as soon as
  // it shows.
  const reloaded = page.waitForResponse(/recordDetail/)
  await back(page)
  // Waiting for the whole body lets the page receive the refusal first. It must answer with a
  // toast and stay where it is.
  await (await reloaded).finished()
  await expectToast(page, '授权')
  await expectTitle(page, '充电详情')
})
