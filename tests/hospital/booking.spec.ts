/*
 * Books, pays, cancels and refunds hospital appointments while payments arrive late, answers get
 * lost and sessions expire. What the app shows is checked against the hospital's own records,
 * which `control` reads, so a second booking or refund would be noticed even if the screen looked
 * right. `chooseSlot` leads to the booking form, and 稍后到账 in the payment frame leaves the bank
 * still processing when the frame is closed. The order of the steps matters in most tests: a fault
 * is put in place before the tap that should meet it, and removed before the retry.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  holdRequests,
  endpoint,
  enter,
  expect,
  framed,
  front,
  startPastAdvert,
  loseAnswers,
  openHybrid,
  openLink,
  reachServer,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'

/**
 * The part of the hospital's records that the tests read. `refunded` is a count and not a flag, so
 * a double refund shows as 2.
 */
interface HospitalBooks {
  bookings: { status: number; refunded: number }[]
}

/** The state of each booking, the latest first, and how often it was refunded. */
const allBookings = async (page: Page, username: string) => {
  // Status 2 counts as booked and any other value as cancelled: a status of 2 without refunds
  // becomes `['booked', 0]`.
  const { bookings }: HospitalBooks = await control(page, 'hospital', { username })
  return bookings.map(({ status, refunded }) => [status === 2 ? 'booked' : 'cancelled', refunded])
}
/** Without the three bookings that the resident has from the start. */
const newBookings = async (page: Page, username: string) => (await allBookings(page, username)).slice(0, -3)

/**
 * Starts from the registration page each time, so it can be called again after a booking or a
 * cancellation. It takes the first slot on offer and ends on the form, before anything is ordered.
 */
async function chooseSlot(page: Page) {
  await openHybrid(page, 'executive_housekeeper/registration')
  await tap(page, '中医院预约挂号')
  await tap(page, '在线挂号')
  await front(page).getByRole('tab', { name: '外科' }).click()
  await tap(page, '骨伤科')
  // Matches this week as well as the next one, whichever comes first.
  await buttonWith(page, /[本下]周/)
    .first()
    .click()
  await buttonWith(page, '预约 ').first().click()
  await expectTitle(page, '挂号信息')
}

test('a late payment is not requested twice, and the booking is listed', async ({ page }) => {
  const { username } = await enter(page)
  await chooseSlot(page)
  await expect(front(page).getByText('专家号', { exact: true })).toBeVisible()
  await tap(page, '确认预约')
  await tapFramed(page, '稍后到账')
  await expect(framed(page).getByText('银行处理中')).toBeVisible()
  // The payment page has opened another one in its frame. The first press of the back key closes both, the second one nothing.
  await framed(page)
    .locator('body')
    .evaluate(() => location.assign('/hospital/cashier?order=0'))
  await expect(framed(page).getByText('没有这张账单')).toBeVisible()
  await back(page)
  await back(page)
  await expectToast(page, '支付失败，请重试')

  // The form is closed and opened again, so that only the stored order tells of the payment.
  await back(page)
  await buttonWith(page, '预约 ').first().click()
  // The payment reaches the hospital some time after the frame has closed, so the records are
  // polled. Going on earlier would test an unpaid order.
  await expect.poll(() => newBookings(page, username)).toEqual([['booked', 0]])
  // The app can't learn whether the stored order is paid. It must report the timeout and not start
  // a new payment.
  await failRequests(page, '/home/hospitalService/orderIsPay')
  await tap(page, '确认预约')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '确认预约')
  await expect(front(page).getByText('支付金额：18.00元')).toBeVisible()
  // The repeated confirmation has only found the earlier payment: there is still one booking.
  expect(await newBookings(page, username)).toEqual([['booked', 0]])

  await back(page)
  await expectTitle(page, 'Quistel市中医院')
  await back(page)
  await expectTitle(page, '在线挂号')
  await openHybrid(page, 'my/appointment_index')
  // The page opens with its other tab, the live broadcasts.
  await expect(framed(page).getByText('澄湾湖灯会现场')).toBeVisible()
  await front(page).getByRole('tab', { name: '挂号' }).click()
  // One of the bookings from the start can still be cancelled, and the new one makes two.
  await expect(button(page, '取消预约')).toHaveCount(2)
})

test('a payment that arrives while another page covers the form is not called failed', async ({ page }) => {
  await enter(page)
  await chooseSlot(page)
  await tap(page, '确认预约')
  await tapFramed(page, '稍后到账')
  await back(page)
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  // The form is covered, so its text can be in the document without being visible. Waiting for it
  // here makes sure that the payment arrives before the way back.
  await expect(page.getByText('支付金额：18.00元')).toBeAttached()
  await back(page)
  await expect(front(page).getByText('支付金额：18.00元')).toBeVisible()
  // A wrong failure message might come with a delay. Without the pause the count of zero would
  // pass before it could appear.
  await page.waitForTimeout(500)
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a booking is cancelled and refunded once, whichever answer gets lost', async ({ page }) => {
  const { username, password } = await enter(page)
  await openHybrid(page, 'my/appointment_index')
  await front(page).getByRole('tab', { name: '挂号' }).click()
  await buttonWith(page, '程远志 主任医师').click()
  await expectTitle(page, '挂号信息')

  // A plain refusal: the booking stays as it is, and the server's text goes into the toast.
  await answer(page, 'home/Hospital_service/cancel', { code: 0, msg: '系统维护中' })
  await tap(page, '取消预约')
  await tap(page, '确定')
  await expectToast(page, '系统维护中,请重试！')
  await page.unrouteAll()

  // The cancellation goes through, but the app gets markup where it expects data. The refund that
  // follows gets the same, so the app has to find out that the first worked and the second is
  // still missing.
  await loseAnswers(page, 'home/Hospital_service/cancel', '<p>系统升级中</p>')
  await answer(page, '/home/hospitalService/refund', '<p>系统升级中</p>')
  await tap(page, '取消预约')
  await tap(page, '确定')
  await expect(page.getByRole('dialog')).toContainText('预约已取消，但退款还没有申请成功')
  await page.unrouteAll()
  // The second try is refused with a reason, which the dialog must show. 稍后 then leaves the refund
  // open for later.
  await answer(page, '/home/hospitalService/refund', { success: false, msg: '银行系统繁忙' })
  await tap(page, '重新申请')
  await expect(page.getByRole('dialog')).toContainText('银行系统繁忙')
  await tap(page, '稍后')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.unrouteAll()

  // The phone kills the app, and the latest stored data is lost. Then the resident signs in again.
  await page.evaluate(() => {
    // `Object.keys` returns a fixed list, so removing entries inside the loop skips none.
    for (const key of Object.keys(localStorage)) if (key.startsWith('resident.')) localStorage.removeItem(key)
  })
  await page.reload()
  await closeAdvert(page)
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await signIn(page, username, password)
  await expect(tabBar(page)).toBeVisible()
  await openHybrid(page, 'my/appointment_list')
  // The stored data is gone, so the missing refund has to be recognised from the bookings that the
  // server lists.
  await expect(buttonWith(page, '程远志 主任医师 预约取消')).toBeVisible()
  await expect(button(page, '取消预约')).toHaveCount(0)
  await tap(page, '申请退款')
  await closeAlert(page, '取消成功，预约费用将原路退回至您的付款账户')
  await expect(button(page, '申请退款')).toHaveCount(0)
  // Three requests were made for one booking, and exactly one refund is on record.
  expect((await allBookings(page, username))[0]).toEqual(['cancelled', 1])
  await buttonWith(page, '程远志 主任医师 预约取消').click()
  await tap(page, '重新预约')
  await expectTitle(page, '科室列表')
})

test('if the session expires before the refund of a cancelled booking, its resident learns after sign-in that it is missing', async ({
  page,
}) => {
  const { username, password } = await enter(page)
  await openHybrid(page, 'my/appointment_list')
  const expire = () => control(page, 'expire', { username })
  // The session ends just before the refund request goes on to the server, so the cancellation is
  // done but the refund is not. `times: 1` leaves the later retry alone.
  await page.route(endpoint('/home/hospitalService/refund'), route => expire().then(() => route.continue()), { times: 1 })
  await button(page, '取消预约').first().click()
  await tap(page, '确定')
  // The same resident signs in again, and the dialog about the missing refund must come up without
  // another visit to the list.
  await signIn(page, username, password)
  await expect(page.getByRole('dialog')).toContainText('预约已取消，但退款还没有申请成功')
  await tap(page, '重新申请')
  await closeAlert(page, '取消成功')
  expect((await allBookings(page, username))[0]).toEqual(['cancelled', 1])
})

test('a cancellation whose answer gets lost as the session expires shows after sign-in, with its missing refund', async ({
  page,
}) => {
  const { username, password } = await enter(page)
  await openHybrid(page, 'my/appointment_list')
  await page.route(endpoint('home/Hospital_service/cancel'), async route => {
    // The order is essential. The server must cancel while the session is still valid, the session
    // ends next, and only then is the answer dropped. If the session ended first, the cancellation
    // itself would be refused.
    await reachServer(route)
    await control(page, 'expire', { username })
    await route.abort()
  })
  await button(page, '取消预约').first().click()
  await tap(page, '确定')
  await signIn(page, username, password)
  await tap(page, '申请退款')
  await closeAlert(page, '取消成功')
})

test('a repeated refund says nothing over a page that a link opens meanwhile', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'my/appointment_list')
  await answer(page, '/home/hospitalService/refund', { success: false, msg: '银行系统繁忙' })
  await button(page, '取消预约').first().click()
  await tap(page, '确定')
  await expect(page.getByRole('dialog')).toContainText('银行系统繁忙')
  await page.unrouteAll()
  // The hold begins only after the first refusal was shown, and it keeps the repeated refund open
  // while the link covers the list.
  const release = await holdRequests(page, 'hospitalService/refund')
  await tap(page, '重新申请')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  release()
  // Gives a misplaced message time to show up. The title must stay that of the covering page, and
  // the result of the refund appears only after the way back.
  await page.waitForTimeout(1000)
  await expectTitle(page, '我的收藏')
  await back(page)
  await closeAlert(page, '取消成功')
})

test('an order that was paid late counts as booked, isn’t placed twice, and can be replaced after a cancellation', async ({
  page,
}) => {
  await enter(page)
  let orders = 0
  const orderEndpoint = endpoint('home/Hospital_service/order')
  // Adds 1 for each POST to the order address and 0 for any other request. The listener is
  // attached before the first booking, so no order is missed.
  page.on('request', request => (orders += Number(orderEndpoint.test(request.url()) && request.method() === 'POST')))
  await chooseSlot(page)
  await tap(page, '确认预约')
  await tapFramed(page, '稍后到账')
  await expect(framed(page).getByText('银行处理中')).toBeVisible()
  await tap(page, '关闭')
  await expectToast(page, '支付失败，请重试')
  // A second attempt while the first payment is still being processed.
  await tap(page, '确认预约')
  await expectTitle(page, '预约挂号支付')
  // The second attempt waits for the first payment to come through, hence the long timeout. It
  // ends with the paid result and without another order.
  await expect(front(page).getByText('支付金额：18.00元')).toBeVisible({ timeout: 20_000 })
  expect(orders).toBe(1)
  await openHybrid(page, 'my/appointment_list')
  await button(page, '取消预约').first().click()
  await tap(page, '确定')
  await closeAlert(page, '取消成功')
  await chooseSlot(page)
  await tap(page, '确认预约')
  // After the cancellation the old payment no longer counts: the cashier opens again, and the
  // second order is sent.
  await expect(framed(page).getByText('挂号费 18.00 元')).toBeVisible()
  expect(orders).toBe(2)
})

test('a slot that was paid late on one phone is not paid again on another', async ({ page, browser }) => {
  const user = await enter(page)
  await chooseSlot(page)
  await tap(page, '确认预约')
  await tapFramed(page, '稍后到账')
  await expect(framed(page).getByText('银行处理中')).toBeVisible()
  // The second phone may only start once the hospital knows of the payment, or it would rightly be
  // asked to pay.
  await expect.poll(() => newBookings(page, user.username)).toEqual([['booked', 0]])

  // A new browser context shares no storage with the first one. This phone has the session but no
  // stored order, so it can learn of the payment only from the server.
  const other = await (await browser.newContext()).newPage()
  await startPastAdvert(other, { jk_user_token: user.user_token, jk_user_id: String(user.uid), jk_mobile: user.username })
  await chooseSlot(other)
  await tap(other, '确认预约')
  await expect(front(other).getByText('支付金额：18.00元')).toBeVisible()
})

test('a doctor can be booked while the list of bookings doesn’t load; after an earlier try the resident decides', async ({
  page,
}) => {
  const { username } = await enter(page)
  await chooseSlot(page)
  // Stays in force to the end of the test, so the app can't compare any attempt with the list of
  // bookings.
  await answer(page, 'my/Reservation/index', '', 500)
  // Only the first order is dropped, and it doesn't reach the server. To the app this looks the
  // same as a lost answer, which is why the next attempt asks before it orders again.
  await page.route(endpoint('home/Hospital_service/order'), route => route.abort(), { times: 1 })
  await tap(page, '确认预约')
  await expectToast(page, '网络超时')
  await tap(page, '确认预约')
  await expect(page.getByRole('dialog')).toContainText('预约可能已经成功')
  await tap(page, '再次预约')
  await tapFramed(page, '稍后到账')
  await expect(framed(page).getByText('银行处理中')).toBeVisible()
  await expect.poll(() => newBookings(page, username)).toEqual([['booked', 0]])

  // The phone can’t know whether this paid booking has been cancelled since.
  await chooseSlot(page)
  await tap(page, '确认预约')
  await expectToast(page, '此前的预约可能已经成功')
  // No second order has been placed: the app stopped at the warning.
  expect(await newBookings(page, username)).toHaveLength(1)
})

/**
 * `text` is what the form shows on opening, and `fault` is the toast after 确认预约. The last row is
 * certified, so only the missing phone number can stop it.
 */
const certifications = [
  { certification: 0, mobile: '13800000001', text: '你还没有进行实名认证,请先完成认证后再进行预约', fault: '请先完成实名认证' },
  { certification: 2, mobile: '13800000001', text: '正在实名认证中，请耐心等候......', fault: '请先完成实名认证' },
  { certification: 1, mobile: '未绑定', text: '你还没有进行手机号绑定,请先完成绑定后再进行预约', fault: '请先完成手机号绑定' },
]

test('booking needs certification and a phone number, and a refused payment opens no page', async ({ page }) => {
  await enter(page)
  const summary = { name: '苏禾音', price: '18.00', type: '专家号(初诊)(上午)', first: '内科', office: '1诊室', adress: '' }
  // The answer must be in place before the form opens. Playwright asks the newest matching route
  // first, so each call replaces the state set by the one before without clearing it.
  const show = async (certification: number) => {
    await answer(page, 'home/Hospital_service/registration', { code: 1, data: { ...summary, certification } })
    await openHybrid(page, 'chineseHospital/registration', { ysbm: '1011', pbbh: '1' })
  }
  for (const { certification, mobile, text, fault } of certifications) {
    await page.evaluate(number => localStorage.setItem('jk_mobile', number), mobile)
    await show(certification)
    await expect(front(page).getByText(text)).toBeVisible()
    await tap(page, '确认预约')
    await expectToast(page, fault)
  }
  await page.evaluate(() => localStorage.setItem('jk_mobile', '13800000001'))
  await show(1)
  // The type arrives as 专家号(初诊)(上午), but the form shows it without the brackets. The exact match
  // would fail on the full text.
  await expect(front(page).getByText('专家号', { exact: true })).toBeVisible()
  await answer(page, 'home/Hospital_service/order', { code: 1, data: { cyyh: 'ZY1', money: '18.00' } })
  // The order itself succeeds. The payment answer has its success flag as text and an address on
  // another host, and the app must stay on the form with 预约失败.
  await answer(page, '/home/hospitalService/alipay', { success: 'true', data: 'http://outside.localhost/' })
  await tap(page, '确认预约')
  await expectToast(page, '预约失败')
  await expectTitle(page, '挂号信息')
})

test('a booking can be deleted, and the other hospital can be called', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'chineseHospital/appointment')
  await expect(buttonWith(page, '预约成功')).toHaveCount(2)
  await button(page, '删除').first().focus()
  await button(page, '删除').first().click()
  await expectToast(page, '删除成功!')
  await expect(buttonWith(page, '预约成功')).toHaveCount(1)

  await openHybrid(page, 'executive_housekeeper/registration_hospital')
  await tap(page, '电话预约')
  // Stops at the question, so no call is started.
  await expect(page.getByRole('dialog')).toContainText('是否现在呼叫0380-5555120？')
})
