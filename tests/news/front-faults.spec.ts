/*
 * Opens the front page while some of its answers fail, are refused, or come back empty or
 * malformed, and checks that the other parts still show and that "重试" brings in what was lacking.
 * The page asks for its content as it opens, so the tests replace the first answers before
 * `enter`. Calling `unrouteAll` before a retry lets the server answer again. The last test
 * replaces nothing and follows the back key through a page that closes itself.
 */
import { answer, back, button, enter, expect, front, pull, failRequests, tap, tapFramed, test } from '../city'

/**
 * The front page of the news with failing servers and networks. In these tests "停车" stands for its menu, which the server calls
 * "Kestrun", "Pictorn" for its adverts, and "下一个视频" for its videos.
 */

test('a retry completes the front page after a network failure', async ({ page }) => {
  for (const path of ['channal_articles/article/articleList', 'base/home/getApplicationByName']) await failRequests(page, path)
  await enter(page)
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  for (const name of ['停车', 'Pictorn', '下一个视频']) await expect(button(page, name)).toBeVisible()
})

test('the front page survives null rows, and headlines without a title', async ({ page }) => {
  // The number 2026 has to appear as text, and the rows before it must not stop the list from
  // being drawn.
  const articles = [null, {}, { globalId: 1, articleType: 20, title: 2026, href: 7 }]
  await answer(page, 'channal_articles/article/articleList', { success: true, data: articles })
  const application = [null, { name: '停车', newPath: '' }]
  await answer(page, 'base/home/getApplicationByName', { success: true, data: [null, { name: 'Kestrun', application }] })
  await enter(page)
  await expect(front(page).getByText('停车', { exact: true })).toBeVisible()
  await expect(front(page).locator('.recommended')).toContainText('2026')
  await front(page).getByRole('article').getByRole('button', { name: '2026' }).click()
  await expect(page.getByRole('dialog')).toContainText('请先更新版本')
})

test('a single advert shows, and an empty menu does not break the page', async ({ page }) => {
  const adverts = (...titles: string[]) =>
    answer(page, 'channal_articles/article/articleList?channal_id=31598', {
      success: true,
      data: titles.map(title => ({ globalId: title, articleType: 20, title })),
    })
  await answer(page, 'base/home/getApplicationByName', { success: true, data: [{ name: 'Kestrun', application: '' }] })
  await adverts('灯会', '书市')
  await enter(page)
  // The carousel changes every three seconds.
  await expect(button(page, '书市')).toBeVisible({ timeout: 15_000 })
  await adverts('茶节')
  // Pulling the page down makes it ask again, and the carousel shrinks from two adverts to one
  // while it is running.
  await pull(page, 200)
  await expect(button(page, '茶节')).toBeVisible()
})

test('a retry completes the front page after a refusal', async ({ page }) => {
  // Here the server does answer, but with `success: false`, which takes another path than the
  // failed requests of the first test.
  const refusal = { success: false, error_msg: '栏目维护中' }
  for (const action of ['cateList', 'articleList']) await answer(page, `channal_articles/article/${action}`, refusal)
  await enter(page)
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(button(page, 'Pictorn')).toBeVisible()
})

test('the front page works without channels, and its retry loads them', async ({ page }) => {
  // The query is part of the address, so only this list of channels is refused and the rest of the
  // page loads as usual.
  await answer(page, 'channal_articles/article/cateList?pid=23964', { success: false, error_msg: '栏目维护中' })
  await enter(page)
  for (const name of ['停车', 'Pictorn', '下一个视频', '重试']) await expect(button(page, name)).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(front(page).getByRole('tab', { name: '法治' })).toBeVisible()
  await expect(front(page).getByRole('article').first()).toBeVisible()
})

test('the front page works without articles, and a long organiser does not hide the title of an activity', async ({ page }) => {
  await answer(page, 'channal_articles/article/articleList?channal_id=23965', { success: true, data: [] })
  // Nine repetitions of six characters make an organiser of 54 characters, far wider than the row.
  const activity = { channal_id: 7, channal_name: '老码头灯会', articleFrom: '市文化体育局'.repeat(9), create_time: '2026-09-18' }
  await answer(page, 'channal_articles/article/cateList?pid=123', { success: true, data: [activity] })
  await enter(page)
  for (const name of ['Pictorn', '下一个视频']) await expect(button(page, name)).toBeVisible()
  // An empty list of articles shows no message here, since the adverts and videos still fill the
  // page.
  await expect(front(page).getByText('暂无相关数据~')).toHaveCount(0)
  const title = await front(page).getByText('老码头灯会', { exact: true }).boundingBox()
  // The five characters of the title need this width, so a title squeezed by the organiser would
  // fail.
  expect(title!.width).toBeGreaterThan(75)
})

test('the back key works on later pages after a channel page has closed itself', async ({ page }) => {
  await enter(page, '13800000002')
  await front(page).getByRole('tab', { name: '邻里' }).click()
  await tapFramed(page, '返回')
  // Without the token, a tap on "订阅" leads to the sign-in page, which serves as the later page
  // that the back key has to close.
  await page.evaluate(() => localStorage.removeItem('jk_user_token'))
  await button(page, '订阅').first().click()
  await expect(button(page, '新用户注册')).toBeVisible()
  await back(page)
  // An entry of the front page's menu.
  await expect(button(page, '电动Quistel')).toBeVisible()
})
