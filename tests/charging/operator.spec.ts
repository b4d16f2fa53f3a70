/*
 * Covers the parts of the charging section around the operator itself: notices, feedback, guides,
 * a company's authorisation and the hotlines. The tests start from the driver's own tab, arrange
 * server data with `control` or replaced answers, and use `window.phone` for what the device
 * contributes, such as tapped notifications and permissions. Requests are held, failed or left
 * unanswered to see that the app neither repeats an action nor shows something in the wrong place.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  expect,
  front,
  holdRequests,
  loseAnswers,
  newcomer,
  pick,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { accountOf, chargeServer, expectChargeTab, openMyCharging } from './steps'

/**
 * The colour tells two pictures apart, and the width of 60 lets a test recognise the picture once
 * it has been uploaded and loaded again.
 */
const photo = (colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="40"><rect width="60" height="40" fill="${colour}"/></svg>`

/** Taps a notification. `type` 12 is about a charging session, 13 about feedback. */
const tapNotice = (page: Page, payload: { type: number; title?: string }) =>
  page.evaluate(message => window.phone!.tap(message), payload)

test('unread notices are counted until their list opens, lead to their order, and belong to one resident', async ({ page }) => {
  const username = await openMyCharging(page)
  // One of the two groups is null here. The other must still show its count of 1.
  await answer(page, `${chargeServer}message/countMsg`, {
    error_code: 0,
    data: { trade_msg: null, service_msg: { will_read: 1 } },
  })
  await buttonWith(page, '消息').click()
  await expect(buttonWith(page, '服务通知')).toHaveText(/^1/)
  await back(page)
  await page.unrouteAll()
  // Ending the session with a limit for payments without a password produces both a payment notice
  // and a notice about the stop.
  await control(page, 'chargers', { username, noPasswordLimit: '50', end: '1' })
  await buttonWith(page, '消息').click()
  await expect(buttonWith(page, '交易提醒')).toHaveText(/^2交易提醒免密支付成功\d\d:\d\d/)
  await expect(buttonWith(page, '服务通知')).toHaveText(/^6服务通知停止充电成功/)

  // Puts a notification on the phone, so that opening the list can be seen to clear it.
  await page.evaluate(() => window.phone!.notices.push({ title: '', text: '', payload: {} }))
  await buttonWith(page, '交易提醒').click()
  // The locator is evaluated at each use, so it also serves for the service notices further down.
  const notices = front(page).getByRole('article')
  await expect(notices.first()).toContainText(/您的个人一般账户于 \S+在澄湾码头充电站，免密扣款人民币[\d.]+元。/)
  expect(await page.evaluate(() => window.phone!.notices)).toEqual([])
  // Further notices load when the last one scrolls into view, so the step is repeated until all 13
  // are there.
  await expect(async () => {
    await notices.last().scrollIntoViewIfNeeded()
    await expect(notices).toHaveCount(13, { timeout: 500 })
  }).toPass()
  await notices.first().getByRole('button', { name: '查看详情' }).click()
  await expect(front(page)).toContainText('已付款')
  await back(page)
  await back(page)
  // The leading number is gone because the list was opened. Only the name, the empty text and a
  // time remain.
  await expect(buttonWith(page, '交易提醒')).toHaveText(/^交易提醒暂无交易提醒\d\d:\d\d/)

  // The request that marks the notices as read fails, but the list shows.
  await failRequests(page, `${chargeServer}message/readServiceMsg`)
  await buttonWith(page, '服务通知').click()
  await expect(notices.first()).toContainText('停止原因：主动结束充电')
  await back(page)
  // The server still has them as unread, so the count must stay at 6 although the list was opened.
  await expect(buttonWith(page, '服务通知')).toHaveText(/^6/)

  const otherResident = await newcomer(page, '13800000002')
  // Swaps the resident directly in storage, without a sign-out, so whatever the app kept for the
  // previous one is still on the phone.
  await page.evaluate(({ uid, user_token }) => {
    localStorage.jk_user_id = String(uid)
    localStorage.jk_user_token = user_token
  }, otherResident)
  await page.reload()
  // `window.phone` is missing until the reloaded app has set it up, and `tapNotice` depends on it.
  await page.waitForFunction(() => window.phone)
  await tapNotice(page, { type: 12, title: '充电已结束' })
  await expectTitle(page, '授权登录')
  await expect(page.getByText('停止原因')).toHaveCount(0)
})

test('a tab that is still loading says and opens nothing while another one shows', async ({ page }) => {
  // Both answers are held back until the driver is on another tab. This one is replaced with an
  // empty list and needs the CORS header because the app calls a different origin.
  const showStations = await holdRequests(page, 'site/searchSites', route =>
    route.fulfill({ json: { error_code: 0, data: { count: 0, data: [] } }, headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  const showUser = await holdRequests(page, 'user/userInfo')
  await openMyCharging(page)
  await tap(page, '支付管理')
  // Leaves the tab while the tap on 支付管理 still waits for the driver's data.
  await tap(page, '订单')
  showStations()
  const answered = page.waitForResponse(/user\/userInfo/)
  showUser()
  await answered
  // The hidden tab has taken in its answer, so the missing alert below isn't just a matter of
  // being too early.
  await expect(front(page).getByText('暂无推荐充电站')).toHaveCount(1)
  expect(await page.getByRole('alert').count()).toBe(0)
  await tap(page, '我的')
  // The page asked for earlier opens only now that its tab shows again.
  await expectTitle(page, '支付管理')
})

test('feedback arrives once although its answer gets lost, and shows the reply', async ({ page }) => {
  const username = await openMyCharging(page)
  await tap(page, '意见反馈')
  await tap(page, '提交')
  await expectToast(page, '请输入反馈内容')
  // Characters with a meaning in URLs and forms. The feedback is looked up by the same text below,
  // so each has to arrive unchanged.
  const words = '5号枪&6号枪 100%插不紧#急=?'
  await type(page, '请输入反馈内容', words)

  await tap(page, '添加图片')
  await pick(page, '从手机相册选择', photo('red'))
  await expectToast(page, '图片上传成功')
  const shown = front(page).getByRole('button', { name: '更换图片' }).locator('img')
  // Remembered to show that a failed upload leaves the earlier picture in the form.
  const firstSource = await shown.getAttribute('src')
  await failRequests(page, `${chargeServer}file/upload`)
  await tap(page, '更换图片')
  await pick(page, '从手机相册选择', photo('blue'))
  await expectToast(page, '图片上传失败')
  await expect(shown).toHaveAttribute('src', firstSource!)
  await page.unrouteAll()

  await loseAnswers(page, `${chargeServer}feedback/add`)
  await tap(page, '提交')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // The first attempt was stored although its answer was lost, so this one must be recognised as
  // the same feedback.
  await tap(page, '提交')
  await expectToast(page, '提交成功!')
  await expectChargeTab(page, '我的')
  const { feedback } = await control(page, 'chargers', { username, answer: '已派人检修' })
  // The number comes from the server; a duplicate from the second tap would make it four.
  expect(feedback).toHaveLength(3)

  await tapNotice(page, { type: 13 })
  await buttonWith(page, words).click()
  await expect(front(page)).toContainText(words)
  await expect(front(page)).toContainText('已派人检修')
  await tap(page, '查看图片')
  // An image that failed to load has a natural width of 0, so 60 shows that the uploaded picture
  // came back.
  await expect(front(page).getByRole('img').first()).toHaveJSProperty('naturalWidth', 60)
})

test('guides and banners tell how to charge, with their pictures', async ({ page }) => {
  await openMyCharging(page)
  await tap(page, '首页')
  await tap(page, '使用指南')
  await tap(page, '如何扫码充电')
  await expect(front(page).getByAltText('市民广场充电站')).toHaveJSProperty('complete', true)
  // `complete` is also true for an image that failed to load; only a width other than 0 shows that
  // there is a picture.
  await expect(front(page).getByAltText('市民广场充电站')).not.toHaveJSProperty('naturalWidth', 0)
  await back(page)
  await back(page)
  await button(page, '夜间充电更省钱').first().click()
  await expect(front(page)).toContainText('电费每度0.35元')
})

test('removing a company’s authorisation succeeds although the answer gets lost', async ({ page }) => {
  const username = await openMyCharging(page)
  await tap(page, '授权管理')
  await expect(front(page)).toContainText('你已被澄湾物流有限公司授权使用95折优惠。')
  await loseAnswers(page, `${chargeServer}user/removeEmpower`)
  await tap(page, '解除授权')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  // The authorisation is already removed on the server, and the app has to treat that as success,
  // not as an error.
  await tap(page, '解除授权')
  await expectToast(page, '解除成功')
  await expectChargeTab(page, '我的')
  await tap(page, '授权管理')
  // With no authorisation left, the entry answers with a toast instead of opening the page.
  await expectToast(page, '您暂无企业授权信息')
  expect(await accountOf(page, username)).not.toHaveProperty('company')
})

test('without the permission to call, the hotlines explain why and lead to the settings', async ({ page }) => {
  await openMyCharging(page)
  await tap(page, '客服电话')
  await page.evaluate(() => window.phone!.permit('phone', 'denied'))
  await buttonWith(page, '政策咨询热线').click()
  await closeAlert(page, '未获取电话权限')
  // A refusal can be asked again and gets a plain alert. A blocked permission can only be changed
  // in the settings, so this dialog offers the way there.
  await page.evaluate(() => window.phone!.permit('phone', 'blocked'))
  await buttonWith(page, '政策咨询热线').click()
  await expect(page.getByRole('dialog')).toContainText('拨打电话权限未开启,请在设置中开启')
  await Promise.all([page.waitForEvent('popup'), tap(page, '去设置')])
})
