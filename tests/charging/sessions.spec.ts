/*
 * Follows charging sessions from finding a charger through starting and stopping to payment, above
 * all when answers are lost or late, or when the driver leaves halfway. The tests act on the page,
 * while `control` changes or reads the operator's side directly, for example to end a session or
 * to pay from elsewhere. Most begin in `enterSection` and compare the outcome with
 * `latestSession`. Requests must be held, lost or failed before the step that sends them, and
 * released before a later step needs them.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  enter,
  expect,
  front,
  holdRequests,
  openLink,
  loseAnswers,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { chargeServer, expectChargeTab, openMyCharging } from './steps'

const endpointUrl = (path: string) => chargeServer + path

/** The driver's car charges there from the start. */
const FAST_CHARGER = '8601180101'
/**
 * A car is plugged in there but not charging, so its page offers the start.
 */
const SLOW_CHARGER = '8601180201'
/** Takes some seconds to start. */
const DELAYED_CHARGER = '8601180103'

/**
 * Opens the section by its path and ends on the home tab. The user name it returns is what
 * `control` needs to reach this driver's account.
 */
async function enterSection(page: Page) {
  const { username } = await enter(page, undefined, { jk_certification: '1' })
  await page.evaluate(() => window.phone!.open('/pages/electric/tabbar'))
  await expectChargeTab(page, '首页')
  return username
}

/** Opens a charger by its number, from any tab. */
async function findCharger(page: Page, number: string) {
  // If the number is refused, the entry stays open, so a caller can type another one and confirm
  // without calling this again.
  await tap(page, '扫码充电')
  await tap(page, '输入编号')
  await type(page, '请输入终端编号', number)
  await tap(page, '确定')
}

/**
 * Entries that are in the page but hidden don't count, which matters because the tests compare
 * exact numbers.
 */
const unpaidSessions = (page: Page) => front(page).getByText('待付款').filter({ visible: true })

/** Puts the app to the background, runs `meanwhile`, and comes back. */
async function leaveAndReturn(page: Page, meanwhile: () => Promise<unknown> = async () => {}) {
  await page.evaluate(() => window.phone!.leave())
  await meanwhile()
  await page.evaluate(() => window.phone!.comeBack())
}

interface ChargeAccount {
  /** Balance of the general account. */
  general: number
  /** `charging_status` 2: charging, 4: ended; `pay_flag` 1: paid. */
  sessions: { eq_no: string; charging_status: number; pay_flag: number; order_amount_total: string }[]
}
/**
 * Relies on the operator listing the newest session first. It asks anew on every call, so it can
 * be polled.
 */
const latestSession = async (page: Page, username: string) => {
  const { sessions }: ChargeAccount = await control(page, 'chargers', { username })
  return sessions[0]
}

test('a driver types the charger’s number, charges and pays, although the answer to the payment gets lost', async ({ page }) => {
  // Installed before the app loads, so that the app's timers run on the clock that is moved
  // forward below.
  await page.clock.install()
  const username = await enterSection(page)
  await findCharger(page, '860118')
  await expectToast(page, '编号有误，请重新输入')
  // 860118 is refused for its form, whereas this number has ten digits but belongs to no charger.
  await type(page, '请输入终端编号', '8601189999')
  await tap(page, '确定')
  await expectToast(page, '未找到该充电桩')
  // The number of `SLOW_CHARGER`, in groups.
  await type(page, '请输入终端编号', '86011 80201 ')
  // The spaces are dropped, so '86011 80201 ' is looked up as 8601180201.
  await tap(page, '确定')

  await expectTitle(page, '终端详情')
  await expect(front(page)).toContainText('已插枪')
  await expect(button(page, '专用账户')).toBeVisible()
  await tap(page, '启动充电')
  await expectToast(page, '启动成功')
  await expectChargeTab(page, '首页')
  await expect(front(page).getByText(`充电终端 ${SLOW_CHARGER}`).first()).toBeVisible()

  // The app is closed while the car charges.
  await page.reload()
  // Reloading starts the app anew, with the advert in front of it again.
  await closeAdvert(page)
  await page.evaluate(() => window.phone!.open('/pages/electric/tabbar'))
  await tap(page, '订单')
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expectTitle(page, '充电详情')
  await expect(front(page)).toContainText('交流慢充')
  await expect(front(page)).toContainText(/00小时00分[0-5]\d/)
  await tap(page, '结束充电')
  await expectToast(page, '停止成功')
  await expect(button(page, '查看订单')).toBeVisible()
  // Two minutes pass on the app's clock. A duration that still ran would show at least 00小时02分, so
  // staying at 00分 proves that it stopped with the session.
  await page.clock.fastForward('02:00')
  await expect(front(page)).toContainText(/00小时00分/)

  await back(page)
  // One is the session just ended, the other was unpaid before the test. After the payment one
  // must be left.
  await expect(unpaidSessions(page)).toHaveCount(2)
  await front(page).getByRole('button', { name: '查看订单' }).first().click()
  await tap(page, '立即付款')
  await expect(front(page)).toContainText('个人用户')
  // The payment reaches the operator but the app hears nothing, so it can only say that it may
  // have succeeded. Confirming that message leads to the real state, and no second payment is
  // offered.
  await loseAnswers(page, endpointUrl('order/chargePay'))
  await front(page).getByRole('dialog').getByRole('button', { name: '立即付款' }).click()
  await expect(page.getByText('付款可能已经成功')).toBeVisible()
  await tap(page, '确定')
  await expect(front(page).getByRole('heading', { name: '已付款' })).toBeVisible()
  await expect(button(page, '立即付款')).toHaveCount(0)
  expect(await latestSession(page, username)).toMatchObject({ eq_no: SLOW_CHARGER, charging_status: 4, pay_flag: 1 })
  await back(page)
  await expect(unpaidSessions(page)).toHaveCount(1)
})

test('a failed start shows its reason and can be repeated', async ({ page }) => {
  const username = await enterSection(page)
  for (const [number, message] of [
    ['8601180104', '未插枪，请插枪后重试'],
    ['8601180105', '充电桩未响应，请稍后重试'],
  ]) {
    // Going back at the end of each round matters, because the next charger is searched from a
    // tab.
    await findCharger(page, number)
    await tap(page, '启动充电')
    await expectToast(page, message)
    await expect(button(page, '启动充电')).toBeEnabled()
    await back(page)
  }

  // Somebody else's session is running here: the page shows it as charging, but the operator
  // refuses to let this driver stop it.
  await findCharger(page, '8601180202')
  await expect(front(page)).toContainText('充电中')
  await tap(page, '结束充电')
  await expectToast(page, '这不是您本人启动的充电桩')
  await back(page)

  await control(page, 'chargers', { username, balance: '2' })
  // Without a balance in the answer the page offers a retry instead of a start. The real balance
  // was set to 2 beforehand, so the retry finds too little: 2 is below the required 5.
  await answer(page, endpointUrl('user/walletInfo'), { error_code: 0, data: { wallet_count: {} } })
  await findCharger(page, SLOW_CHARGER)
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await tap(page, '启动充电')
  await expect(page.getByRole('dialog')).toContainText('账户余额不足5元')
  await tap(page, '取消')
  await expect(button(page, '启动充电')).toBeEnabled()
})

test('drivers with a company account choose the payer, and their own balance stays', async ({ page }) => {
  const username = await enterSection(page)
  // The same call adds the company and returns the driver's own balance, which the last line
  // compares after the company has paid.
  const { general }: ChargeAccount = await control(page, 'chargers', { username, company: '云杉出行有限公司' })
  await findCharger(page, SLOW_CHARGER)
  await tap(page, '启动充电')
  // With two possible payers none is assumed, so a start without a choice is refused.
  await expectToast(page, '请选择付款方')
  await tap(page, '请选择')
  await front(page).getByText('企业支付').click()
  await tap(page, '确认')
  await tap(page, '启动充电')
  await expectChargeTab(page, '首页')
  // Ends the session from the operator's side, which saves a visit to the charger's page.
  await control(page, 'chargers', { username, end: '1' })
  await tap(page, '订单')
  await front(page).getByRole('button', { name: '查看订单' }).first().click()
  await tap(page, '立即付款')
  await expect(front(page)).toContainText('单位用户')
  await front(page).getByRole('dialog').getByRole('button', { name: '立即付款' }).click()
  await expectToast(page, '支付成功')
  expect(await latestSession(page, username)).toMatchObject({ eq_no: SLOW_CHARGER, pay_flag: 1 })
  expect(await control(page, 'chargers', { username })).toMatchObject({ general })
})

test('after lost answers the charger’s real state is found, and no session starts twice', async ({ page }) => {
  const username = await enterSection(page)
  // Allows small payments without a password, so the session is paid by itself when it ends, as
  // checked at the bottom.
  await control(page, 'chargers', { username, noPasswordLimit: '50' })
  const count = async () => ((await control(page, 'chargers', { username })) as ChargeAccount).sessions.length
  const before = await count()

  await findCharger(page, DELAYED_CHARGER)
  // The charger does get the command, so a page that took the silence for a failure would invite a
  // second start.
  await loseAnswers(page, endpointUrl('pile/startUp'))
  await tap(page, '启动充电')
  await expect(page.getByText('启动中...')).toBeVisible()
  // The network fails while the charger is starting.
  await failRequests(page, endpointUrl('record/recordDetail'))
  // The state can't be found out now. The page then offers to stop, not to start, and the count
  // has grown by exactly one.
  await closeAlert(page, '充电可能已经开始')
  await expect(button(page, '结束充电')).toBeEnabled()
  await expect(button(page, '启动充电')).toHaveCount(0)
  expect(await count()).toBe(before + 1)

  await tap(page, '结束充电')
  await expectToast(page, '网络超时')
  // The stop reached the operator although the page reported a timeout, because only the lookups
  // fail here.
  await expect.poll(async () => (await latestSession(page, username)).charging_status).toBe(4)
  await page.unrouteAll()
  // Coming back makes the page look up the charger again, and it now learns that the session is
  // over.
  await leaveAndReturn(page)
  await expect(button(page, '启动充电')).toBeEnabled()
  await back(page)
  await tap(page, '订单')
  // A small payment needs no password.
  await expect(front(page).getByText('已完成').nth(1)).toBeVisible()
  expect(await latestSession(page, username)).toMatchObject({ eq_no: DELAYED_CHARGER, pay_flag: 1 })
})

test('the start button isn’t where the stop button was, so that a double tap starts no new session', async ({ page }) => {
  await enterSection(page)
  await findCharger(page, FAST_CHARGER)
  // Measured before the tap, because the button is gone once the session has stopped.
  const end = await button(page, '结束充电').boundingBox()
  await tap(page, '结束充电')
  await expectToast(page, '停止成功')
  const start = await button(page, '启动充电').boundingBox()
  // The left edge of the start button may not lie before the right edge of the other. With a stop
  // button at 20 and 150 wide, the start button would have to begin at 170 or later.
  expect(start!.x).toBeGreaterThanOrEqual(end!.x + end!.width)
})

test('a session isn’t stopped while its state can’t be looked up', async ({ page }) => {
  const username = await enterSection(page)
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(button(page, '结束充电')).toBeEnabled()
  // Set up only after the page has loaded, so what fails is the lookup made on tapping the stop
  // button. No stop may be sent then, and the session is still charging (2) afterwards.
  await failRequests(page, endpointUrl('record/recordDetail'))
  await tap(page, '结束充电')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  await back(page)
  expect(await latestSession(page, username)).toMatchObject({ charging_status: 2 })
  await expect(front(page).getByRole('button', { name: '查看详情' }).first()).toBeVisible()
})

test('a session ends although the driver goes back while it is being looked up', async ({ page }) => {
  const username = await openMyCharging(page)
  await tap(page, '首页')
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(button(page, '结束充电')).toBeEnabled()
  // Holds the lookup that comes before the stop, which leaves time to go back while it is
  // unanswered.
  const release = await holdRequests(page, 'record/recordDetail')
  await tap(page, '结束充电')
  await expect(front(page).getByText('停止中...')).toBeVisible()
  await back(page)
  await expectChargeTab(page, '首页')
  release()
  // Nothing on the screen tells when the stop is through, so the operator is asked until the
  // status is 4.
  await expect.poll(() => latestSession(page, username)).toMatchObject({ charging_status: 4 })
})

// Two ways to leave too early: going back closes only the page, whereas a reload closes the whole
// app and loses whatever it kept in memory.
for (const [what, leave] of [
  ['page', back],
  ['app', (page: Page) => page.reload()],
] as const)
  test(`a session can be paid though its ${what} was closed before it had ended`, async ({ page }) => {
    const username = await enterSection(page)
    await findCharger(page, FAST_CHARGER)
    // Listening begins before the tap, as the answer could otherwise come first. It contains the
    // record's id, by which the order is recognized below.
    const stopping = page.waitForResponse(answer => answer.url().startsWith(endpointUrl('pile/stopCharge')))
    await tap(page, '结束充电')
    const { record_id } = (await (await stopping).json()).data
    // The list of running sessions creates missing orders too, so here it doesn't load.
    if (what === 'page') await failRequests(page, endpointUrl('record/getUserRecord'))
    // The `&` after the id keeps a longer one from matching: with id 10, `record_id=10&` isn't
    // found in `record_id=101&`. This too must listen before the driver leaves.
    const orderCreated = page.waitForResponse(
      answer => answer.url().startsWith(endpointUrl('order/newChargeOrder')) && answer.url().includes(`record_id=${record_id}&`),
    )
    await leave(page)
    if (what === 'app') {
      await closeAdvert(page)
      await page.evaluate(() => window.phone!.open('/pages/electric/tabbar'))
    } else await page.route(`${endpointUrl('record/recordDetail')}*`, route => route.abort(), { times: 1 })
    // In the case of the closed page one lookup of the session is aborted as well, so a single
    // failure must not prevent the order.
    await orderCreated
    // The list of sessions has to load again, because the order is opened from there.
    await page.unrouteAll()
    await expectChargeTab(page, '首页')
    await tap(page, '订单')
    await front(page).getByRole('button', { name: '查看订单' }).first().click()
    await tap(page, '立即付款')
    await front(page).getByRole('dialog').getByRole('button', { name: '立即付款' }).click()
    await expectToast(page, '支付成功')
    expect(await latestSession(page, username)).toMatchObject({ eq_no: FAST_CHARGER, pay_flag: 1 })
  })

test('an order that another phone has paid is not paid again, nor reported as paid now', async ({ page }) => {
  const username = await enterSection(page)
  await control(page, 'chargers', { username, end: '1' })
  const openOrder = () => front(page).getByRole('button', { name: '查看订单' }).first().click()
  await tap(page, '订单')
  await openOrder()
  await expect(front(page)).toContainText('应付金额')
  await tap(page, '立即付款')
  // A locator searches anew on each use, so the same constant finds the button now and later
  // proves that it is gone.
  const payButton = front(page).getByRole('dialog').getByRole('button', { name: '立即付款' })
  await expect(payButton).toBeVisible()
  // Paid from elsewhere while the dialog is already open, so the app's own view of the order is
  // out of date when the button is pressed.
  await control(page, 'chargers', { username, pay: '1' })
  await payButton.click()
  await expectToast(page, '该订单已支付')
  await expect(front(page).getByRole('heading', { name: '已付款' })).toBeVisible()
  await expect(payButton).toHaveCount(0)
  await expect(button(page, '立即付款')).toHaveCount(0)
})

test('a closed page stops polling, and shows nothing over the next one', async ({ page }) => {
  await page.clock.install()
  const username = await enterSection(page)
  await findCharger(page, DELAYED_CHARGER)
  await tap(page, '启动充电')
  await expect(page.getByText('启动中...')).toBeVisible()
  // Leaves while the page is still asking whether the charger has started.
  await tap(page, '返回')
  await expectChargeTab(page, '首页')
  await expect(page.getByText('启动中...')).toHaveCount(0)
  const requests: string[] = []
  // Attached after leaving, so it records only lookups made from then on. `void` drops the number
  // that `push` returns.
  page.on('request', request => void (request.url().includes('recordDetail') && requests.push(request.url())))
  expect(await latestSession(page, username)).toMatchObject({ eq_no: DELAYED_CHARGER })
  // The button shows soon after charging has begun. That takes real seconds, so the app's clock isn't set forward here.
  const session = front(page)
    .locator('.card', { hasText: `充电终端 ${DELAYED_CHARGER}` })
    .first()
  await expect(session.getByRole('button', { name: '查看详情' })).toBeVisible()
  // Checked only after charging has begun, which gives a forgotten poll several real seconds to
  // show itself.
  expect(requests).toEqual([])

  // The car is unplugged while the tab shows.
  await control(page, 'chargers', { username, end: '1' })
  // The tab reloads its sessions at intervals, and 31 seconds are enough for the next one, so the
  // card changes without a tap.
  await page.clock.fastForward('00:31')
  await expect(session.getByRole('button', { name: '查看订单' })).toBeVisible()
})

test('a charger that has started says so, and its page closes, only once no other page covers that', async ({ page }) => {
  await openMyCharging(page)
  await findCharger(page, SLOW_CHARGER)
  await expect(button(page, '专用账户')).toBeVisible()
  // The page learns of the successful start from this lookup, so holding it lets another page be
  // opened first.
  const release = await holdRequests(page, 'record/recordDetail')
  await tap(page, '启动充电')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  const answered = page.waitForResponse(/recordDetail/)
  release()
  // Waits for the whole body, so the answer has arrived while the other page is in front. The
  // message must still be there to see after going back.
  await (await answered).finished()
  await back(page)
  await expectTitle(page, '终端详情')
  await expectToast(page, '启动成功')
  // The charger was opened from this tab, so closing its page returns here and not to the home
  // tab.
  await expectChargeTab(page, '我的')
})

test('the home tab polls running sessions silently when the network fails', async ({ page }) => {
  await page.clock.install()
  await enterSection(page)
  const running = front(page).getByRole('button', { name: '查看详情' }).first()
  await expect(running).toBeVisible()
  await failRequests(page, endpointUrl('record/getUserRecord'))
  // Created before the clock moves, or the failed request could pass unnoticed.
  const failed = page.waitForEvent('requestfailed', request => request.url().startsWith(endpointUrl('record/getUserRecord')))
  await page.clock.fastForward('00:31')
  await failed
  // Gives the app half a second of its own time to show an alert, without which the check for none
  // would prove little.
  await page.clock.runFor(500)
  await expect(running).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('a fast charger shows its charts, and a session that has ended by itself counts as stopped', async ({ page }) => {
  const username = await enterSection(page)
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(front(page)).toContainText(/已充\s*\d\d%/)
  await front(page).getByRole('tab', { name: '充电参数' }).click()
  await expect(
    front(page)
      .getByRole('img', { name: /^SOC \d/ })
      .locator('canvas'),
  ).toBeVisible()
  // The session is over before the tap, but the page doesn't know yet. The driver wanted it
  // stopped and it is, so success is reported.
  await control(page, 'chargers', { username, end: '1' })
  await tap(page, '结束充电')
  await expectToast(page, '停止成功')
  await tap(page, '查看订单')
  await expectTitle(page, '订单详情')
})

test('the charging pages reload when the app resumes', async ({ page }) => {
  const username = await enterSection(page)
  // The session ends while the app is in the background, so whatever the page shows next comes
  // from its reload on resuming.
  const endInBackground = () => leaveAndReturn(page, () => control(page, 'chargers', { username, end: '1' }))
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(button(page, '结束充电')).toBeEnabled()
  await endInBackground()
  await expect(button(page, '查看订单')).toBeVisible()
  await back(page)

  await findCharger(page, FAST_CHARGER)
  await tap(page, '启动充电')
  await expectChargeTab(page, '首页')
  // Opened a second time because a successful start closes the charger's page.
  await findCharger(page, FAST_CHARGER)
  await expect(button(page, '结束充电')).toBeEnabled()
  await endInBackground()
  await tap(page, '启动充电')
  await expectChargeTab(page, '首页')
  // Counts visible buttons only and is evaluated on each use, so it serves both before and after
  // the session has ended.
  const running = front(page).getByRole('button', { name: '查看详情' }).filter({ visible: true })
  await expect(running.first()).toBeVisible()
  await endInBackground()
  await expect(running).toHaveCount(0)
})

test('a session that ends and an order that is paid under another page show so afterwards', async ({ page }) => {
  const username = await enterSection(page)
  // Changes the session or order while another page covers the current one. `[change]` becomes the
  // key, so 'end' sends { username, end: '1' }.
  async function coverDuring(change: 'end' | 'pay') {
    await openLink(page, 'pages/my/Collection')
    await expectTitle(page, '我的收藏')
    await control(page, 'chargers', { username, [change]: '1' })
    await back(page)
  }
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(button(page, '结束充电')).toBeEnabled()
  await coverDuring('end')
  await tap(page, '查看订单')
  await expect(button(page, '立即付款')).toBeEnabled()
  // Goes on from the order that the ended session has just led to, so one session passes through
  // both cases.
  await coverDuring('pay')
  await expect(front(page).getByRole('heading', { name: '已付款' })).toBeVisible()
})

test('a session and an order with missing fields can be ended and paid', async ({ page }) => {
  await enterSection(page)
  // Spread into both answers below, so that the session and the order lack the same details.
  const emptyFields = { site_name: null, eq_no: null, start_time: null, end_time: null, total_power: null }
  await answer(page, endpointUrl('record/recordDetail'), {
    error_code: 0,
    data: { ...emptyFields, record_id: 102, charging_status: 2, pile_id: 101, pile_type: 1, pile_data: null },
  })
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(button(page, '结束充电')).toBeEnabled()
  await back(page)

  await answer(page, endpointUrl('order/detail'), {
    error_code: 0,
    data: {
      order_info: { ...emptyFields, record_id: 101, pay_flag: 0, discount_amount_total: null },
      pay_info: null,
      pay_fee: null,
    },
  })
  await tap(page, '订单')
  await front(page).getByRole('button', { name: '查看订单' }).first().click()
  await expect(button(page, '立即付款')).toBeEnabled()
  // A missing value may leave a gap, but must not be printed as the word null.
  await expect(front(page)).not.toContainText('null')
})

test('drivers learn of a failed stop although they have gone back', async ({ page }) => {
  const username = await openMyCharging(page)
  await tap(page, '首页')
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  await expect(button(page, '结束充电')).toBeEnabled()
  // The stop is held and then aborted on release, so it fails only after the driver has gone back
  // to the tab.
  const release = await holdRequests(page, 'pile/stopCharge', route => route.abort())
  await tap(page, '结束充电')
  await expect(front(page).getByText('停止中...')).toBeVisible()
  await back(page)
  await expectChargeTab(page, '首页')
  release()
  await closeAlert(page, '充电可能仍在继续')
  // The command never arrived, so the session is still charging and the tab must go on listing it.
  expect(await latestSession(page, username)).toMatchObject({ charging_status: 2 })
  await expect(front(page).getByRole('button', { name: '查看详情' }).first()).toBeVisible()
})

test('a driver who comes back to the app reads why a session wasn’t stopped meanwhile', async ({ page }) => {
  await openMyCharging(page)
  await tap(page, '首页')
  await front(page).getByRole('button', { name: '查看详情' }).first().click()
  const refusal = { error_code: 1, error_msg: '终端离线，停止失败' }
  // The header lets the app read this answer even from another origin. Without it the browser
  // would withhold the body, and the refusal would look like a network failure.
  const answerStop = await holdRequests(page, 'pile/stopCharge', route =>
    route.fulfill({ json: refusal, headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  await tap(page, '结束充电')
  await leaveAndReturn(page, async () => {
    answerStop()
    await expectToast(page, refusal.error_msg)
    // Long enough for the message to run out while the app is in the background, so the one
    // expected after the return must be shown anew.
    await page.waitForTimeout(2500)
  })
  await expectToast(page, refusal.error_msg)
  // The repeated message must disappear too, instead of staying or coming back again.
  await expect(page.getByRole('alert')).toHaveCount(0)
})
