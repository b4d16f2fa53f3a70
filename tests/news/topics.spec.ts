/*
 * Checks topic pages, their channels and the list of activities. Some tests reach a page through
 * the entries of the front page, others open a topic directly with parameters of their own.
 * Failures are simulated by answering or failing the channel request, and are removed before the
 * retry that has to succeed.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  enter,
  expect,
  framed,
  front,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'

const CHANNELS = 'channal_articles/article/cateList'

const article = (page: Page, title: string) => front(page).getByRole('article').filter({ hasText: title })
const tab = (page: Page, name: string) => front(page).getByRole('tab', { name })
/**
 * The child selector leaves out pictures that lie deeper in the page, such as those within
 * articles.
 */
const cover = (page: Page) => front(page).locator('main > .picture')

const openTopic = (page: Page, param: object) =>
  page.evaluate(param => window.phone!.open('/pages/publish/Topic', { param }), param)

test('a resident reads the channels of "文明实践", and opens an activity', async ({ page }) => {
  await enter(page)
  await tap(page, '文明实践')
  await expect(article(page, '四十把剪刀')).toBeVisible()
  await expect(cover(page)).toHaveAttribute('src', /park-day/)
  await tab(page, '身边好人').click()
  await expect(article(page, '四十把剪刀')).toHaveCount(0)
  await tap(page, '菜场里的“共享雨伞”是谁放的')
  await expectTitle(page, '菜场里的“共享雨伞”是谁放的')
  await back(page)
  // Going back must return to the channel that was chosen, not to the first one.
  await expect(tab(page, '身边好人')).toHaveAttribute('aria-selected', 'true')
  await back(page)

  await buttonWith(page, '活动').first().click()
  await expectTitle(page, '活动列表')
  // An activity without a page is only listed.
  await expect(button(page, '家乡老照片征集')).toHaveCount(0)
  await tap(page, '澄湾环湖健走')
  await expectTitle(page, '澄湾环湖健走')
  await expect(framed(page).getByText('走得慢也没关系')).toBeVisible()
})

test('a topic without channels shows its own articles, and a topic that fails to load can be retried', async ({ page }) => {
  await enter(page)
  await openTopic(page, { channelId: 24103, channelName: '守护澄湖' })
  await expect(front(page).getByRole('article').first()).toBeVisible()
  await expect(cover(page)).toHaveAttribute('src', /lake-day/)
  await expect(front(page).getByRole('tab')).toHaveCount(0)

  await answer(page, CHANNELS, { success: false, error_msg: '专题正在整理' })
  // The cover is passed along with the topic, so it can show even though the channels are refused.
  await openTopic(page, { channelId: 24101, channelName: '秋茶节来了', frontCover: 'upload/news/teaHills-day.png' })
  await expectToast(page, '专题正在整理')
  await expect(cover(page)).toBeVisible()
  await page.unrouteAll()
  // The first retry meets another kind of failure: before, the server refused with its own
  // message, now the request itself fails. The page must offer a retry after both.
  await failRequests(page, CHANNELS)
  await tap(page, '重试')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '重试')
  await tab(page, '上山指南').click()
  await expect(article(page, '走这条缓坡')).toBeVisible()
})

test('a page without channels shows a message, and malformed channels are skipped', async ({ page }) => {
  await enter(page)
  for (const [data, tabs] of [
    [[], 0],
    [[null, { id: 1, channal_id: 24600, channal_name: 2026 }, { id: 2 }], 1],
  ] as const) {
    await answer(page, `${CHANNELS}?pid=31608`, { success: true, data, front_cover: null })
    await tap(page, '文明实践')
    // Message and tabs exclude each other: no tabs give 1 - 0 = 1 message, one tab gives 1 - 1 =
    // 0. In the second round `null` and the entry without a name are skipped, while the numeric
    // name 2026 still makes a tab.
    await expect(front(page).getByText('暂无相关数据~')).toHaveCount(1 - tabs)
    await expect(front(page).getByRole('tab')).toHaveCount(tabs)
    await back(page)
  }

  // An activity of the type that has a page, but without its address.
  await answer(page, `${CHANNELS}?pid=123`, {
    success: true,
    data: [{ channal_id: 7, channal_name: '灯会巡游', channal_type: 2, channal_url: null }],
  })
  await buttonWith(page, '活动').first().click()
  await expect(front(page).getByText('灯会巡游')).toBeVisible()
  // The activity is listed as text but not as a button, because there is nothing to open.
  await expect(button(page, '灯会巡游')).toHaveCount(0)
})
