/*
 * Walks through the tourism topics, the live broadcast and the services for travellers as a user
 * would. Each test begins with `enter`, opens a page and then checks what lies in front. Server
 * answers are replaced before the page that asks for them is opened, since a page already loaded
 * would keep the old data. What is shared gets checked through the request that the sharing sends.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  enter,
  expect,
  framed,
  front,
  mainServer,
  openHybrid,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
} from '../city'

/** Tourism topics and the live broadcast. */

/** Shares the page with a friend and returns the data that the messenger gets. */
async function shareWithFriend(page: Page) {
  // The wait is set up before the first tap, since a request sent earlier than the wait would be
  // missed. The second tap follows the first because its button belongs to what the first one
  // opens.
  const [request] = await Promise.all([page.waitForRequest(/phone\/share/), tap(page, '分享').then(() => tap(page, '微信好友'))])
  return Object.fromEntries(new URLSearchParams(request.postData()!))
}

test('a topic leads to its news and companies, and can be shared', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'city/topic')
  await tap(page, '茶乡南山')
  await expectTitle(page, '茶乡南山')
  // Each click waits for its label, so the loop passes only if the three labels can be clicked in
  // this order.
  for (const toggle of ['更多', '收起', '展开']) await front(page).getByText(toggle, { exact: true }).first().click()
  await buttonWith(page, '南山茶场开放夜宿').click()
  await expect(front(page).getByText('十二间木屋')).toBeVisible()
  await back(page)
  await buttonWith(page, '更多').last().click()
  await expectTitle(page, '茶企风采')
  await back(page)
  const message = await shareWithFriend(page)
  expect(message).toMatchObject({ title: '一片叶子的故乡', link: `${mainServer}static/h5/page/index/tourist_share.html?id=31` })
  // The text is cut: 4 fixed characters, 39 more and 5 dots make 48 in all.
  expect(message.text).toMatch(/^南山有茶.{39}\.{5}$/)
})

test("sharing a topic sends a thumbnail, or the app's logo if there is no picture", async ({ page }) => {
  await enter(page)
  const images = `http://localhost:${process.env.PORT}/static/images/guide/1.png`
  await answer(page, 'home/feature/detail', { content: '新城', images })
  await openHybrid(page, 'index/tourist', { topicId: 8 })
  // The source is named as a PNG, so a JPEG data URL shows that the picture was converted and not
  // passed on as its address.
  expect((await shareWithFriend(page)).picture).toMatch(/^data:image\/jpeg/)

  await answer(page, 'home/feature/detail', { content: '老街', images: 'upload/none.svg', detail: '', model2: [null] })
  await openHybrid(page, 'index/tourist', { topicId: 9, title: '老街' })
  await expect(front(page).getByRole('heading')).toHaveCount(1)
  const message = await shareWithFriend(page)
  expect(message).toMatchObject({ title: '老街', picture: '/static/logo.png' })
  // A text that is left out counts the same as an empty one.
  expect(message.text ?? '').toBe('')

  // A refusal and a success with an empty list must both end in the retry button.
  for (const failure of [
    { success: false, error_msg: '专题已下线' },
    { success: true, data: [] },
  ]) {
    await answer(page, 'home/feature/detail', failure)
    await openHybrid(page, 'index/tourist', { topicId: 9, title: '下线的专题' })
    await expect(button(page, '重试')).toBeVisible()
    // Checked after the retry button has appeared, as a page that is still loading would have no
    // share button either.
    await expect(button(page, '分享')).toHaveCount(0)
  }
  await failRequests(page, 'home/feature/getList')
  await openHybrid(page, 'city/topic')
  await expect(button(page, '重试')).toBeVisible()
})

test('the live broadcast starts by itself, even if its live room does not exist', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'city/live')
  await closeAlert(page, '直播间不存在')
  // A function, so that the poll reads the position anew at each attempt. It exceeds 0 only once
  // the video plays, and nothing here clicks on play.
  const time = () =>
    front(page)
      .locator('video')
      .evaluate((video: HTMLVideoElement) => video.currentTime)
  await expect.poll(time).toBeGreaterThan(0)
})

test('sites for travellers and the lottery open from the services', async ({ page }) => {
  await enter(page)
  await tap(page, '政服务')
  await buttonWith(page, '全域旅游').click()
  await buttonWith(page, '历史名人').click()
  await expectTitle(page, '历史名人')
  await expect(framed(page).getByText('茶圣')).toBeVisible()
  await tap(page, '返回')
  await back(page)
  await buttonWith(page, '幸运抽奖').click()
  await expect(framed(page).getByText('activity_id: 1')).toBeVisible()
  await tapFramed(page, '返回')
  await expect(tabBar(page)).toBeVisible()
})
