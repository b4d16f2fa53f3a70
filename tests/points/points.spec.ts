/*
 * Checks the daily sign-in, the tasks that earn points, and how the points pages cope with bad
 * answers. The sign-in happens by button or on opening a points page, and it may count once
 * however its request ends: held, lost, or failed and retried. Its request goes to
 * `exchange/exchangelist/index`, which is why the tests interfere there. The default resident has
 * 327 points after it, and that number is the sign of a sign-in done exactly once.
 */
import { enterMyTab } from '../account/steps'
import {
  back,
  button,
  holdRequests,
  enter,
  expect,
  front,
  loseAnswers,
  openHybrid,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'

test('the daily sign-in is done once, and its points show everywhere', async ({ page }) => {
  await enterMyTab(page)
  await tap(page, '签到')
  await expect(page.getByRole('dialog')).toContainText('已连续签到6天 +1明天签到可获得5积分')
  await tap(page, '关闭')
  await expect(front(page).getByText('327', { exact: true })).toBeVisible()
  await expect(front(page).getByText('连续6天')).toBeVisible()
  await back(page)
  await expect(button(page, '已签到')).toBeVisible()

  // The second way in must report that today is done already and leave the points at 327.
  await buttonWith(page, '积分 327').click()
  await expectToast(page, '今日已签到')
  await expect(front(page).getByText('327', { exact: true })).toBeVisible()
})

test('the points shop does the daily sign-in once, also if it is left before the answer comes', async ({ page }) => {
  await enter(page)
  const release = await holdRequests(page, 'exchange/exchangelist/index')
  // Registered before the page opens, as the request may go out during the opening.
  const asked = page.waitForRequest(/exchangelist/)
  await openHybrid(page, 'exchange/index', { toSign: true })
  // The page may be covered only once the request is on its way; earlier, the test could miss the
  // case of leaving before the answer.
  await asked
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await expectTitle(page, '服务通知')
  await back(page)
  await expectTitle(page, '积分商城')
  release()
  // The answer arrived after the resident had left and returned, and its result must still show.
  await expect(page.getByRole('dialog')).toContainText('签到成功，获得1积分')
})

test('the points include a daily sign-in whose answer got lost', async ({ page }) => {
  await enter(page)
  await loseAnswers(page, 'exchange/exchangelist/index')
  await openHybrid(page, 'myscore/index')
  await expectToast(page, '网络超时')
  // The timeout concerns the answer alone: the server has counted the sign-in, and the points
  // shown already include it.
  await expect(front(page).getByText('327', { exact: true })).toBeVisible()
})

test('a retry after a failed load also does the daily sign-in', async ({ page }) => {
  await enter(page)
  await failRequests(page, 'exchange/exchangelist/')
  await openHybrid(page, 'myscore/index')
  await expect(button(page, '重试')).toBeVisible()
  // Lifts the failure, so the retry can load the page and sign in. The dialog proves that the
  // sign-in was part of the retry.
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(page.getByRole('dialog')).toContainText('已连续签到6天')
})

test('tasks open their pages, one after the other, and count as done on the way back', async ({ page }) => {
  await enter(page, '13800000002')
  await openHybrid(page, 'myscore/index')
  await tap(page, '关闭')
  // This account isn't certified, so the wallet task is refused with a message and the list stays
  // open for the next task.
  await tap(page, '去完成：开通钱包')
  await expectToast(page, '请先完成实名认证')
  await tap(page, '去完成：邀请好友')
  await expectTitle(page, 'APP下载')
  await back(page)

  // The task is found by its text and not by its button, whose label changes to 已完成 once the task
  // is done.
  const task = front(page).getByRole('listitem').filter({ hasText: '填写邮箱' })
  await task.getByRole('button').click()
  await expectTitle(page, '个人资料')
  await buttonWith(page, '邮箱').click()
  await front(page).getByRole('textbox').fill('xinshimin@quistel.example')
  await tap(page, '保存')
  await expectTitle(page, '个人资料')
  await back(page)
  await expect(task.getByRole('button', { name: '已完成' })).toBeVisible()
})

/**
 * A sound row that follows a null one in the table below: the page has to skip the null and show
 * this. Where no usable row is left, 加载失败 is expected instead.
 */
const umbrella = { title: '城市纪念雨伞', price: 4, left: 2, score: 10 }
/** Answers with missing rows or fields, and what the pages show all the same. */
const malformed = [
  { page: 'myscore/index', endpoint: 'getIntegralInfo', sent: { score: 5, sign_integral: [null, { integral: 2 }] }, shows: '+2' },
  {
    page: 'exchange/commodity',
    endpoint: 'getproductinfobyid',
    sent: { success: true, data: [null, umbrella] },
    shows: '城市纪念雨伞',
  },
  {
    page: 'exchange/commodity',
    endpoint: 'getproductinfobyid',
    sent: { success: true, data: [{ title: '伞' }] },
    shows: '加载失败',
  },
  {
    page: 'exchange/index',
    endpoint: 'exchangelist/index',
    sent: { success: true, data: { now: 5, score: null } },
    shows: '5/--',
  },
  { page: 'exchange/recordmain', endpoint: 'recordinfo', sent: { success: true, data: [null] }, shows: '加载失败' },
]

test('malformed answers neither break a page nor leave it loading', async ({ page }) => {
  await enter(page)
  for (const { page: address, endpoint, sent, shows } of malformed) {
    // The header lets a page from another origin read the made-up answer; without it the browser
    // would block the answer and the test would see a network failure. The trailing `*` lets the
    // address carry a query.
    await page.route(`**/${endpoint}*`, route => route.fulfill({ json: sent, headers: { 'Access-Control-Allow-Origin': '*' } }))
    // Both ids go to each page, so that one call suits the detail page and the record page alike.
    await openHybrid(page, address, { detail_id: 1, record_id: 1 })
    await expect(front(page).getByText(shows, { exact: true })).toBeVisible()
  }
})
