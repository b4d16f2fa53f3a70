/*
 * Types a word into the app's search, reads the grouped results and opens them. Each test starts
 * with `openSearch`, which leaves the field focused; `search` then submits a word and can be
 * repeated on the same page. Replaced answers apply to the next search or retry, so they are set
 * just before it.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  enter,
  expect,
  framed,
  front,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

/** The search of the whole app. */

const SEARCH = 'search/SearchAll/index'
const FIELD = '搜索你关心的内容'

async function openSearch(page: Page) {
  await enter(page)
  await tap(page, '政服务')
  await buttonWith(page, '全站搜索').click()
  await expect(front(page).getByPlaceholder(FIELD)).toBeFocused()
}

async function search(page: Page, word: string) {
  await type(page, FIELD, word)
  await front(page).getByPlaceholder(FIELD).press('Enter')
}

/**
 * Matches the heading exactly, so a card whose heading merely contains the words isn't taken.
 */
const section = (page: Page, heading: string) =>
  front(page)
    .locator('.card')
    .filter({ has: page.getByRole('heading', { name: heading, exact: true }) })

test('a resident finds posts, news and videos by one word, and opens them', async ({ page }) => {
  await openSearch(page)
  await search(page, '  ')
  await closeAlert(page, '请输入检索内容！')
  await search(page, '茶')
  await expect(section(page, '相关视频').getByRole('button')).toHaveCount(2)
  await buttonWith(page, '茶山上的露营地').click()
  await expect(framed(page).getByText('营地有热水和毛毯')).toBeVisible()
  await back(page)
  await buttonWith(page, '梧桐里春茶开采').click()
  await expectTitle(page, '梧桐里春茶开采')
  await back(page)

  // Left without `await` on purpose: the wait must be running before the click that sends the
  // request.
  const request = page.waitForRequest(/AllDetail/)
  await section(page, '相关新闻').getByText('加载更多>').click()
  const fields = new URL((await request).url()).searchParams
  expect(Object.fromEntries(fields)).toMatchObject({ name: '茶', second_type: '3', page: '1', pageSize: '10' })
  await expect(front(page).getByText('没有更多数据了!')).toBeVisible()
  // Returns from the full list of news to the results, where the tabs by kind are.
  await tap(page, '取消')
  await front(page).getByRole('tab', { name: '视频' }).click()
  await buttonWith(page, '湖上的雾').click()
  await expect(framed(page).getByText('摆渡人')).toBeVisible()
})

test('search results open, malformed ones do not break the others, and a failed search can be retried', async ({ page }) => {
  // One entry is null, one has an empty path, and one names a page that doesn't exist but has a
  // usable `oldPath`. The last must still open, through that older address.
  const list = [
    null,
    { name: '<b>空</b>', path: '' },
    { name: '电话本', path: '../../pages/gone/away.html', oldPath: '../../pages/yellowPages/index.html' },
  ]
  await openSearch(page)
  // The kind comes once as a string and once as a number. A null group, a list that is an object
  // and a group without a list must leave the rest usable.
  const kinds = { one: { second_type: '1', list }, two: null, three: { second_type: 3, list: {} }, nine: { second_type: 9 } }
  await answer(page, SEARCH, { error_code: 0, data: kinds })
  await search(page, '服务')
  await expect(front(page).getByText('加载更多>')).toHaveCount(0)
  await buttonWith(page, '<b>空</b>').click()
  await expectToast(page, '暂请期待')
  await buttonWith(page, '电话本').click()
  await expectTitle(page, '民生通讯')
  await back(page)

  // Success without `data` counts as no results, unlike the refusal further down, which shows the
  // server's message.
  await answer(page, SEARCH, { error_code: 0 })
  await search(page, '无')
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  await answer(page, SEARCH, { error_code: 5, error_msg: '搜索正在维护' })
  await search(page, '茶')
  await expectToast(page, '搜索正在维护')
  await failRequests(page, SEARCH)
  // The retry repeats the last word without typing it again, first against a failing network and
  // then against the real server.
  await tap(page, '重试')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(section(page, '相关应用')).toBeVisible()

  const forum = { name: '邻里论坛', path: '../forum/forum.html' }
  await answer(page, SEARCH, { error_code: 0, data: { one: { second_type: 1, list: [forum] } } })
  await search(page, '论坛')
  await buttonWith(page, '邻里论坛').click()
  // This path leads to one of the app's own tabs, so the tab bar must show, not a page on top of
  // it.
  await expect(tabBar(page)).toBeVisible()
})
