/*
 * Takes residents through group buying: choosing goods, paying, sharing, joining, and what happens
 * when a team fills up, expires or is refunded. `openActivity` signs in and returns the username,
 * which is needed to read payments and orders from the server and to change an order from outside
 * through `control`. `startTeam` continues from there to a paid team, and `orderAsFriend` brings
 * another phone up to the password. Many tests compare the payments on the server with the screen,
 * because an attempt that fails or is repeated must not cost anything extra.
 */
import type { Browser, Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  enter,
  expect,
  openLink,
  front,
  loseAnswers,
  mainServer,
  openHybrid,
  buttonWith,
  failRequests,
  tap,
  tapFramed,
  tapTwice,
  test,
  expectTitle,
  type,
} from '../city'
import { answerDialog, enterPassword, expectPaid, payments, expectState } from '../orders/steps'

/** Ids of group buying activities. */
const [RICE, TEA, AFTERNOON_TEA, COURSE] = [41, 42, 43, 44]

/** Order states: refunded, and waiting for more members of the team. */
const [REFUNDED, INCOMPLETE] = [6, 10]
/** The service type of group orders. */
const GROUP_BUYING = 5

/**
 * `like` names an account whose properties the test needs, such as one without certification. The
 * title can appear before the content has loaded, so the button is awaited too.
 */
async function openActivity(page: Page, id: number, like?: string) {
  const user = await enter(page, like)
  await openLink(page, `hybrid/html/pages/group_activity/activity_index.html?activityId=${id}`)
  await expectTitle(page, '拼团活动')
  await expect(button(page, '参团历史')).toBeVisible()
  return user.username
}

/**
 * A click toggles, so ticking the same goods twice takes them out again.
 */
const tick = (page: Page, name: string) => front(page).getByRole('checkbox', { name }).click()
const openGoods = (page: Page) => buttonWith(page, '发起拼团').click()

/**
 * Expects the order form in front, with nothing left to fill in. The order is created by the first
 * tap, before any money moves.
 */
async function pay(page: Page) {
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  await enterPassword(page)
}

/** Starts and pays a team for goods that need no address. */
async function startTeam(page: Page, activity: number, ...pieces: string[]) {
  const username = await openActivity(page, activity)
  await openGoods(page)
  for (const piece of pieces) await tick(page, piece)
  await tap(page, '确定')
  await pay(page)
  await expectPaid(page)
  return username
}

/**
 * Takes the first order of the list, the newest, so it must be called before the same resident
 * orders anything else.
 */
const lastOrder = async (page: Page, username: string) => (await control(page, 'orders', { username })).orders[0]

test('a resident chooses goods, answers what the shop asks, pays, and sees when the team is full', async ({ page }) => {
  const username = await openActivity(page, TEA)
  await openGoods(page)
  await expect(front(page).getByRole('checkbox', { name: '三年老白茶' })).toBeDisabled()
  for (const name of ['云杉山明前绿茶', '桂花红茶']) await tick(page, name)
  // The activity asks for three kinds, and two are not enough to go on.
  await expect(button(page, '确定')).toBeDisabled()
  // One tick more than allowed: four are clicked in all, but only three may stay checked.
  for (const name of ['茉莉花茶', '高山乌龙茶']) await tick(page, name)
  await expect(front(page).getByRole('checkbox', { checked: true })).toHaveCount(3)
  // The choice must survive closing, because 确定 is tapped afterwards without ticking anything
  // again.
  await tap(page, '关闭')
  await openGoods(page)
  await tap(page, '确定')

  await expectTitle(page, '确认订单')
  await expect(front(page).getByText('合计：¥137.70')).toBeVisible()
  await tap(page, '提交订单')
  await closeAlert(page, '请输入收货人')
  await type(page, '请输入收货人', '苏禾音')
  await type(page, '请输入联系电话', '13800000001')
  await type(page, '请输入收货地址', '澄湾街道云杉路18号')
  await tap(page, '提交订单')
  // The order exists once its form has been submitted. Closing the payment therefore locks the
  // address, and 继续支付 goes on with the same order.
  await tap(page, '关闭')
  await expect(front(page).getByPlaceholder('请输入收货人')).not.toBeEditable()
  await tap(page, '继续支付')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  // The server counts in hundredths: 137.70 becomes 13770.
  expect(await payments(page, username)).toMatchObject([{ amount: 13770 }])
  // A team has 72 hours, so shortly after the payment the countdown stands at 71:59. The seconds
  // are left open.
  await expect(front(page).getByText(/^倒计时 71:59:\d\d$/)).toBeVisible()
  await expect(front(page).getByText('赚佣金')).toBeVisible()

  await tap(page, '完成')
  await tap(page, '参团历史')
  await expect(front(page).getByText(/^剩余时间:71:59:\d\d$/)).toBeVisible()
  await button(page, '拼团成员').first().click()
  // The leader isn't counted among those who joined.
  await expect(front(page).getByText('已有0人参团')).toBeVisible()
  await expect(front(page).getByText('获得佣金:0.00元')).toBeVisible()
  await tap(page, '关闭')
  await buttonWith(page, '茶友五人团').click()
  await expect(front(page).getByText('收货地址：澄湾街道云杉路18号')).toBeVisible()
  await expect(front(page).getByText(/倒计时 71:/)).toBeVisible()
  await tap(page, '返回')
  // The id is read while the detail page is closed. The page is then opened afresh to show the
  // full team.
  const { id } = await lastOrder(page, username)
  // Neighbours fill the team.
  await control(page, 'orders', { username, order: id })
  await buttonWith(page, '茶友五人团').click()
  await expectState(page, '拼团成功')
})

/** A friend on another phone opens the shared link, and orders up to the payment. */
async function orderAsFriend(browser: Browser, link: string) {
  // A context of its own gives the friend separate storage, so this is another resident and not a
  // second window of the leader.
  const phone = await (await browser.newContext()).newPage()
  const { username } = await enter(phone)
  await phone.goto(link)
  await phone.getByRole('link', { name: '在Morvane中打开' }).click()
  await closeAdvert(phone)
  // The link restarts the app.
  await expect(front(phone).getByText('团主')).toBeVisible({ timeout: 20_000 })
  await tap(phone, '去拼团')
  await tick(phone, '湖畔双人下午茶')
  await tap(phone, '确定')
  await tap(phone, '提交订单')
  // Stops in front of the password, so that the caller decides who pays first.
  await tap(phone, '立即付款')
  return { phone, username }
}

test('two friends follow a shared link for the last place: one pays and gets in, the other pays nothing', async ({
  page,
  browser,
}) => {
  // Runs the app on three phones.
  test.slow()
  const username = await startTeam(page, AFTERNOON_TEA, '湖畔双人下午茶')
  await tap(page, '邀请好友拼团')
  // The link is read from the request that sharing sends. The pattern ends with `$`, so an address
  // that only contains the word doesn't match.
  const shared = page.waitForRequest(request => /share$/.test(request.url()))
  await tap(page, '微信')
  const link = new URLSearchParams((await shared).postData()!).get('link')!
  expect(link).toContain(
    `${mainServer}static/h5/page/group_activity/activity_team_share.html?activityId=${AFTERNOON_TEA}&teamId=`,
  )

  // Both friends get to the payment while one place is still free. Neither order takes that place;
  // the payment does, and so the passwords are entered one after the other.
  const [first, second] = await Promise.all([orderAsFriend(browser, link), orderAsFriend(browser, link)])
  await enterPassword(first.phone)
  await expectPaid(first.phone)
  await expect(front(first.phone).getByText('赚佣金')).toHaveCount(0)
  await expect(front(first.phone).getByText('倒计时')).toHaveCount(0)
  await enterPassword(second.phone)
  await answerDialog(second.phone, '该团已满')
  // The refusal must come before any money is taken, which an empty list of payments proves.
  expect(await payments(second.phone, second.username)).toEqual([])

  await tap(page, '完成')
  await tap(page, '参团历史')
  await buttonWith(page, '两人拼湖畔下午茶').click()
  await expectState(page, '拼团成功')
  await expect(front(page).getByText(/^有效期: \d{4}-\d\d-\d\d 至 \d{4}-\d\d-\d\d$/)).toBeVisible()
  await tap(page, '点击出示二维码')
  await tap(page, '放大二维码')
  const { id } = await lastOrder(page, username)
  // The voucher is redeemed while its enlarged code is on the screen. The page must notice this by
  // itself and show 已使用 in both places.
  await control(page, 'orders', { username, order: id, redeemed: '1' })
  await tap(page, '关闭')
  await expect(front(page).getByText('已使用')).toHaveCount(2)
})

test('a team that nobody joins expires, and its leader is refunded', async ({ page }) => {
  const username = await startTeam(page, COURSE, '陶艺体验课', '亲子电影票')
  const { id } = await lastOrder(page, username)
  // Twelve seconds are enough to open the order and see the countdown running, and short enough to
  // wait for its end.
  await control(page, 'orders', { username, order: id, secondsLeft: '12' })
  await openLink(page, `hybrid/html/pages/mall/order_list.html?type=${INCOMPLETE}`)
  // Waits until the page has slid in.
  await front(page).locator('.order-card', { hasText: '四人拼体验课' }).getByText('合计').click({ trial: true })
  await buttonWith(page, '四人拼体验课').click()
  await expect(front(page).getByText(/倒计时 00:00:\d\d/)).toBeVisible()
  // Waits longer than the twelve seconds that the team had left.
  await expectState(page, '已结束', 15_000)
  await expect(button(page, '点击出示二维码')).toHaveCount(0)
  await back(page)
  // An order that stays in the list shows that the list has loaded. Without it, the absence of the
  // expired one would prove nothing.
  await expect(buttonWith(page, '三人拼新米')).toBeVisible()
  await expect(buttonWith(page, '四人拼体验课')).toHaveCount(0)
  // The order now has another state, so its page is opened with the new one instead of through the
  // list.
  await openHybrid(page, 'mall/order_coupon_detail', { orderId: id, orderStatus: REFUNDED, serviceType: GROUP_BUYING })
  await expectState(page, '已退款')
  await expect(button(page, '放大二维码')).toHaveCount(0)
  const { bills } = await control(page, 'wallet', { username })
  expect(JSON.stringify(bills)).toContain('拼团未成功')
})

test('two taps that a busy phone handles at the same time open only one page', async ({ page }) => {
  await openActivity(page, AFTERNOON_TEA)
  await openGoods(page)
  await tick(page, '书房单人下午茶')
  // Both clicks run in one script call, with no chance for the page to change in between. Two
  // clicks by Playwright would come too far apart.
  await button(page, '确定').evaluate((confirm: HTMLElement) => {
    confirm.click()
    confirm.click()
  })
  await expectTitle(page, '确认订单')
  // A single step back must reach the activity. A second form underneath would show up here.
  await back(page)
  await expect(buttonWith(page, '发起拼团')).toBeVisible()
})

test('after a lost answer the resident sees the order, and neither orders nor pays twice', async ({ page }) => {
  const username = await openActivity(page, AFTERNOON_TEA)
  // Used for both attempts. No payment button may be there before the form is submitted, so
  // nothing is left over from the earlier order.
  const order = async () => {
    await openGoods(page)
    await tapTwice(button(page, '确定'))
    await expectTitle(page, '确认订单')
    await expect(button(page, '立即付款')).toHaveCount(0)
    await tap(page, '提交订单')
  }
  // The goods are ticked once, before the first attempt. The kept choice lets `order` confirm
  // without ticking.
  await openGoods(page)
  await tick(page, '书房单人下午茶')
  await tap(page, '关闭')
  // The order is placed, but the app doesn't hear of it. It must lead to the list of orders, where
  // the unpaid order is waiting, and not offer to order again.
  await loseAnswers(page, 'h5/GroupBooking/createGroup')
  await order()
  await answerDialog(page, '下单可能已经成功')
  await expectTitle(page, '我的订单')
  await expect(front(page).locator('.order-card', { hasText: '两人拼湖畔下午茶' })).toContainText('待付款')
  await tap(page, '返回')
  await page.unrouteAll()

  await loseAnswers(page, 'h5/GroupBooking/payGroup')
  await order()
  await tap(page, '立即付款')
  await enterPassword(page)
  await answerDialog(page, '付款可能已经成功')
  // Two orders for this activity are in the list by now, the abandoned one and the paid one. The
  // newest comes first.
  await expect(front(page).locator('.order-card', { hasText: '两人拼湖畔下午茶' }).first()).toContainText('待分享，差1人')
  // The payment whose answer was lost is the only one.
  expect(await payments(page, username)).toHaveLength(1)
})

test('a late member of a full team reads that the order was refunded', async ({ page }) => {
  await enter(page)
  // Two users fill a team of two, so by the numbers alone it would count as a success. Only the
  // order state from the other list tells of the refund.
  const order = { order_no: 'QS1', order_detail: [], users: [{}, {}], pay_channel: 1, pay_money: '9.00' }
  const extra = [{ product_code: 'voucher', extraInfo: [{ code: '1', status: 0 }] }]
  await answer(page, 'h5/GroupBooking/historyDetail', { error_code: 0, data: { ...order, extra } })
  // Without the order state the page must offer a retry instead of showing the full team as
  // successful.
  await failRequests(page, 'my/order/orderList')
  const team = { teamId: 1, expireTime: '2099-01-01 00:00:00', finishFlag: '1', teamLimitCount: '2' }
  await openHybrid(page, 'group_activity/order_detail', { ...team, title: '', content: '', thumbs: '', href: '' })
  await expect(button(page, '重试')).toBeVisible()
  // Lies over the failing route, since the newest one is asked first. Clearing all routes would
  // also remove the order details set above. The `null` row must be passed over, and the order is
  // found by its number.
  await answer(page, 'my/order/orderList', {
    error_code: 0,
    data: { list: [null, { order_no: 'QS1', order_status: String(REFUNDED) }] },
  })
  await tap(page, '重试')
  await expectState(page, '已结束')
  await expect(front(page).getByText('未能成团，已退款')).toBeVisible()
  await expect(button(page, '点击出示二维码')).toHaveCount(0)
})

test('WeChat’s payment for a team that is full by then doesn’t show as a success', async ({ page }) => {
  await openActivity(page, AFTERNOON_TEA)
  await openGoods(page)
  await tick(page, '书房单人下午茶')
  await tap(page, '确定')
  await tap(page, '提交订单')
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '微信支付').click()
  await tap(page, '立即付款')
  const data = { order_id: 1, order_status: REFUNDED, pay_channel: 4 }
  // Set before the payment is confirmed, so the first look at the order already finds it refunded.
  await answer(page, 'my/order/detail', { error_code: 0, data: { data } })
  await tapFramed(page, '确认支付')
  await expect(front(page).getByRole('heading', { name: '订单已退款' })).toBeVisible()
  await expect(button(page, '邀请好友拼团')).toHaveCount(0)
})

test('after an order has expired, a new one can be placed', async ({ page }) => {
  const username = await openActivity(page, AFTERNOON_TEA)
  await openGoods(page)
  await tick(page, '书房单人下午茶')
  await tap(page, '确定')
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  const { id } = await lastOrder(page, username)
  // Leaves a thousandth of a second, so the order has run out by the time the password is entered.
  await control(page, 'orders', { username, order: id, secondsLeft: '0.001' })
  await enterPassword(page)
  await answerDialog(page, '订单已取消，请重新下单')
  // The same form places a new order, without the goods being chosen again.
  await pay(page)
  await expectPaid(page)
  expect(await payments(page, username)).toHaveLength(1)
})

test('nothing can be bought before or after an activity, or without certification; a failed list of teams blocks nothing', async ({
  page,
}) => {
  // This account lacks certification, which stops it before the choice of goods.
  await openActivity(page, RICE, '13800000002')
  await openGoods(page)
  await expect(page.getByRole('dialog')).toContainText('您尚未进行实名认证，无法参与拼团活动')
  await tap(page, '稍后认证')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await openLink(page, 'hybrid/html/pages/group_activity/activity_list.html')
  for (const [title, refusal] of [
    ['中秋月饼团', '活动尚未开始'],
    ['夏夜菊花茶', '活动已结束'],
    ['老码头咖啡团', '活动已结束'],
  ]) {
    // Each activity still opens and can be read. The refusal comes only when a team is to be
    // started.
    await buttonWith(page, title).click()
    await openGoods(page)
    await closeAlert(page, refusal)
    await tap(page, '返回')
  }
  // Only the list of teams fails. After its message is closed, the description and the button to
  // start a team must be there.
  await answer(page, 'h5/GroupBooking/allGroup', { error_code: 1, error_msg: '拼团列表暂不可用' })
  await buttonWith(page, '三人拼新米').click()
  await closeAlert(page, '拼团列表暂不可用')
  await expect(front(page).getByText('禾下村今年的头一茬米')).toBeVisible()
  await expect(buttonWith(page, '发起拼团')).toBeVisible()
})

test('a retry of a failed activity also loads its open teams', async ({ page }) => {
  await enter(page)
  // The pattern covers the activity as well as its teams, so both have failed by the time of the
  // retry.
  await page.route('**/h5/GroupBooking/*', route => route.abort())
  await openLink(page, `hybrid/html/pages/group_activity/activity_index.html?activityId=${RICE}`)
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(front(page).getByText('人正在拼团，立即参与')).toBeVisible()
})

test('a team can be joined even if its leader has no name, or a very long one', async ({ page }) => {
  // On a small screen a long name takes several lines and could push the button out of view.
  await page.setViewportSize({ width: 360, height: 640 })
  await enter(page)
  for (const username of ['', '桥头第三家门口晒着茶叶的那位老邻居的大孙女']) {
    const data = { username, success_number: 1, expire_time: '2099-01-01 00:00:00' }
    await answer(page, 'h5/GroupBooking/getMaster', { error_code: 0, data })
    await openLink(page, `hybrid/html/pages/group_activity/activity_team.html?activityId=${RICE}&teamId=5101`)
    // A ratio of 1 asks for the whole button, so one cut off at the edge fails.
    await expect(button(page, '去拼团')).toBeInViewport({ ratio: 1 })
    await back(page)
  }
})

test('the history shows the state of each team, also beside malformed rows', async ({ page }) => {
  // The common base of both rows: they spread it and replace what differs. With nine members and
  // nine places the first team is full, though not marked as finished.
  const team = { act_id: TEA, act_title: '满员的团', min_price: 5, order_amount_total: '9.00', team_limit_count: 9, finished: 0 }
  // Joins nine pictures with commas, the form in which the history delivers them.
  const faces = Array(9).fill('upload/portraits/heyin.svg').join()
  const list = [
    { ...team, team_id: 1, expire_time: '2099-01-01 00:00:00', count_head: 9, head_imgs: faces },
    null,
    {
      ...team,
      team_id: 2,
      act_title: '早先的团',
      expire_time: '2020-01-01 00:00:00',
      count_head: 2,
      head_imgs: ',',
      finished: 1,
    },
  ]
  await enter(page)
  await answer(page, 'h5/GroupBooking/history', { error_code: 0, data: { list } })
  await openLink(page, 'hybrid/html/pages/group_activity/participate_history.html')
  const card = (text: string) => front(page).locator('.card', { hasText: text })
  await expect(card('满员的团')).toContainText('已有9人参团')
  // Nine faces are too many for the row, so the rest is cut off with an ellipsis.
  await expect(card('满员的团').getByRole('button', { name: '拼团成员' })).toContainText('…')
  // This row has only a comma for its pictures and follows a `null` row. It must still appear, as
  // ended and without an invitation.
  await expect(card('早先的团')).toContainText('已结束')
  await expect(card('早先的团').getByRole('button', { name: '邀请好友拼团' })).toHaveCount(0)
})
