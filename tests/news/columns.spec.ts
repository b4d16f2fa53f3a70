/*
 * Drives the column pages under `pages/subscribe` in a browser: reading, following and unfollowing
 * columns, the limits for guests, loading while scrolling, and answers that are late, refused or
 * malformed. The locators at the top search within `front(page)` and are resolved anew at each
 * use, so the same one finds different elements once another page is in front. `collectRequests`
 * records only what is sent after it was called, so it has to run before the steps whose requests
 * a test compares. Replaced answers are likewise set up before the step that makes the app ask for
 * them.
 */
import type { Locator, Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  startPastAdvert,
  mainServer,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'

const articlePath = 'channal_articles/article/'

const article = (page: Page, title: string) => front(page).getByRole('article').filter({ hasText: title })
/** The button of an article's column, which stands above the article. */
const columnOf = (article: Locator) => article.locator('xpath=preceding-sibling::button[1]')
const columns = (page: Page) => front(page).getByRole('listitem')
const followedColumns = (page: Page) => front(page).locator('section').filter({ hasText: '我的订阅' }).getByRole('button')
const tab = (page: Page, name: string) => front(page).getByRole('tab', { name })

/** Collects the fields of the requests that the app sends to an endpoint. */
function collectRequests(page: Page, path: string) {
  const requests: Record<string, string>[] = []
  page.on('request', request => {
    // A POST carries its fields in the body, a GET in the query. `URLSearchParams` ignores the
    // leading "?" and yields strings, which is why the tests compare with '1' and not 1.
    const fields = request.postData() ?? new URL(request.url()).search
    if (request.url().startsWith(mainServer + articlePath + path)) requests.push(Object.fromEntries(new URLSearchParams(fields)))
  })
  return requests
}

test('a resident reads their columns, unfollows one and follows another', async ({ page }) => {
  await enter(page)
  const requests = collectRequests(page, 'doSubscriber')
  await openLink(page, 'pages/subscribe/index')
  await expect(article(page, '豆浆铺')).toBeVisible()
  await expect(followedColumns(page)).toHaveCount(0)

  await tab(page, '订阅').click()
  // The section shows three followed columns between two fixed buttons, although this resident
  // follows more. An array also checks the number and order of the buttons.
  await expect(followedColumns(page)).toHaveText(['更多', '澄湾观察', '老街味道', '健康有约', '+订阅更多'])
  await expect(article(page, '云杉桥夜间养护')).toHaveCount(0)

  await tap(page, '更多')
  await columns(page).first().getByRole('button', { name: '已订阅' }).click()
  await expectToast(page, '取消订阅成功')
  // The unfollowed row stays in the list until the resident returns to it. Without it there would
  // be four, as the last list shows: four old columns and the newly followed "普法一刻钟".
  await expect(columns(page)).toHaveCount(5)
  await tap(page, '添加')
  await expect(columns(page)).toHaveCount(12)
  await tap(page, '普法一刻钟')
  await expectTitle(page, '普法一刻钟')
  await tap(page, '借给朋友的钱，没有借条怎么办')
  await expectTitle(page, '借给朋友的钱，没有借条怎么办')
  await tap(page, '订阅')
  await expectToast(page, '订阅成功')
  await back(page)
  // The follow was made on the article's page, so the column's page beneath it has to take over
  // the new state.
  await expect(button(page, '已订阅')).toBeVisible()
  // Type 2 unfollows and type 1 follows. The array must have exactly this length, so a tap that
  // sent its request twice would fail here, while further fields in a request are ignored.
  expect(requests).toMatchObject([
    { type: '2', channal_id: '52001' },
    { type: '1', channal_id: '52012' },
  ])

  await back(page)
  await back(page)
  await expectTitle(page, '我的订阅')
  await expect(columns(page)).toHaveText(['老街味道', '健康有约', '周末去哪儿', '城市影像', '普法一刻钟'])
  await back(page)
  // With the first column gone, the fourth moves up into the three places of the section.
  await expect(followedColumns(page)).toHaveText(['更多', '老街味道', '健康有约', '周末去哪儿', '+订阅更多'])
  await expect(article(page, '没有借条怎么办')).toBeVisible()
})

test('an outdated answer does not undo a follow', async ({ page }) => {
  await enter(page, '13800000002')
  const toggle = front(page).getByRole('listitem').filter({ hasText: '澄湾观察' }).getByRole('button').last()
  await tap(page, '澄湾观察')
  await expectTitle(page, '澄湾观察')
  const outdatedAnswers = [{ success: true, data: [{ channal_id: 52001, channal_name: '澄湾观察', subscriber_flag: 0 }] }]
  const headers = { 'Access-Control-Allow-Origin': '*' }
  // Only the first held request gets the outdated answer, which says that the column isn't
  // followed. `pop` then leaves the array empty, so later requests go on to the server.
  const release = await holdRequests(page, 'mySubscriber', route =>
    outdatedAnswers.length ? route.fulfill({ headers, json: outdatedAnswers.pop() }) : route.continue(),
  )
  // The waiter has to exist before the step back that triggers the request. The order matters: the
  // request leaves first, the follow comes next, and the answer arrives last, so it describes the
  // state before the follow.
  const request = page.waitForRequest(/mySubscriber/)
  await back(page)
  await request
  await toggle.click()
  await expect(toggle).toHaveText('已订阅')
  const response = page.waitForResponse(/mySubscriber/)
  release()
  await (await response).finished()
  // The button reads "已订阅" already, so the last check would pass at once. Waiting for the whole
  // body and then for a frame gives the app time to apply the outdated answer first.
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await expect(toggle).toHaveText('已订阅')
})

test('a resident without columns gets a link to all columns', async ({ page }) => {
  await enter(page, '13800000002')
  await openLink(page, 'pages/subscribe/index')
  await tab(page, '订阅').click()
  await expect(page.getByText('您暂时没有订阅栏目')).toBeVisible()
  await expect(page.getByText('暂无相关数据~')).toHaveCount(0)
  await tap(page, '+去订阅')
  await expect(columns(page)).toHaveCount(12)
})

test('guests can read columns, and have to sign in to follow them', async ({ page }) => {
  await startPastAdvert(page)
  const requests = collectRequests(page, 'getSubscriberInfo')
  await page.evaluate(() => window.phone!.open('/pages/subscribe/index'))
  await tab(page, '订阅').click()
  await expect(page.getByRole('dialog')).toContainText('需先登录才能使用订阅功能')
  await tap(page, '取消')
  // Declining to sign in leads back to the tab with the latest articles, not to an empty tab of
  // followed columns.
  await expect(tab(page, '最新')).toHaveAttribute('aria-selected', 'true')

  await tap(page, '老街味道')
  await expect(button(page, '订阅')).toBeVisible()
  expect(requests).toMatchObject([{ channal_id: '52002', type: '0' }])
  // `toMatchObject` ignores additional fields, so the absence of the token needs a check of its
  // own.
  expect(requests[0]).not.toHaveProperty('user_token')
  await back(page)

  await tab(page, '订阅').click()
  await tap(page, '去登录')
  await expect(button(page, '登录')).toBeVisible()
  await expect(page.getByRole('tab')).toHaveCount(0)
})

test('the latest articles load while scrolling, and their list keeps its scroll position on return', async ({ page }) => {
  await enter(page)
  const requests = collectRequests(page, 'subscriberList')
  await openLink(page, 'pages/subscribe/index')
  const farArticle = article(page, '修好一把二十年的伞')
  // Scrolling to the last article loads more of them, so both steps repeat until the article turns
  // up. The short timeout ends a fruitless round quickly.
  await expect(async () => {
    await front(page).getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(farArticle).toBeVisible({ timeout: 500 })
  }).toPass()
  // Only the first two requests are compared, since the number of further ones depends on the
  // scrolling.
  expect(requests.slice(0, 2)).toMatchObject([{ page: '1' }, { page: '2', orderIndex: '99990' }])
  expect(requests[0]).not.toHaveProperty('orderIndex')

  await farArticle.scrollIntoViewIfNeeded()
  await columnOf(farArticle).click()
  await expectTitle(page, '社区里的人')
  // The list reloads on return. Checking the position before that answer is complete would only
  // prove that the old list hadn't moved.
  const reload = page.waitForResponse(/subscriberList\?.*type=0/)
  await back(page)
  await (await reload).finished()
  await expect(farArticle).toBeInViewport()
})

test('unfollowing a column removes its articles, and keeps the scroll position', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/subscribe/index')
  await tab(page, '订阅').click()
  await expect(followedColumns(page)).toHaveCount(5)
  const articles = front(page).getByRole('article')
  await expect(async () => {
    await articles.last().scrollIntoViewIfNeeded()
    expect(await articles.count()).toBeGreaterThan(12)
  }).toPass()
  const current = articles.nth(11)
  await current.scrollIntoViewIfNeeded()
  // `current` means "the twelfth article" and will match another one after the removal, so the
  // title is kept to recognise this article later.
  const title = await current.getByRole('button').innerText()
  const column = (index: number) => columnOf(articles.nth(index))
  const currentColumn = await column(11).innerText()
  let index = 10
  // Walks up to the nearest article of another column. If articles 11 and 10 belong to one column
  // and 9 to another, it stops at 9. The removed articles thus include one above the reader.
  while ((await column(index).innerText()) === currentColumn) index--
  const otherColumn = await column(index).innerText()
  await column(index).click()
  await expectTitle(page, otherColumn)
  await tap(page, '已订阅')
  await expectToast(page, '取消订阅成功')
  await back(page)
  await expect(front(page).getByRole('button', { name: otherColumn, exact: true })).toHaveCount(0)
  // Articles above this one have vanished, so keeping the same distance from the top wouldn't be
  // enough to keep it in view.
  await expect(article(page, title)).toBeInViewport()
})

test('a list without a valid article shows a message', async ({ page }) => {
  await answer(page, `${articlePath}subscriberList`, { success: true, data: [null, { globalId: 1 }] })
  await enter(page)
  await openLink(page, 'pages/subscribe/index')
  await expect(page.getByText('暂无相关数据~')).toBeVisible()
})

test('a column page survives refused, malformed and hostile answers, and its videos stop when hidden', async ({ page }) => {
  await enter(page)
  await answer(page, `${articlePath}getSubscriberInfo`, { success: false, error_msg: '栏目正在整理' })
  await answer(page, `${articlePath}subscriberList`, { success: false, error_msg: '文章正在整理' })
  await openLink(page, 'pages/subscribe/columnHome?channal_id=52002')
  await expectToast(page, '文章正在整理')
  await page.unrouteAll()
  await tap(page, '加载失败，点击重试')
  await expectTitle(page, '老街味道')

  // The suffix "?column" marks these videos, so that `states` can find them anywhere in the
  // document.
  const video = { articleType: 40, channal_id: 52002, content: { url: `${mainServer}upload/news/lake-dawn.webm?column` } }
  await answer(page, `${articlePath}subscriberList`, {
    success: true,
    data: [
      null,
      { ...video, globalId: 1, title: '第一段' },
      { ...video, globalId: 2, title: '<img src=x onerror="window.hurt = 1">' },
      { globalId: 3, articleType: 20, title: 2026, thumbnailsJson: 'x', publishTime: null },
    ],
  })
  await tap(page, '重试')
  await expect(front(page).getByRole('article')).toHaveCount(3)
  /** For each video: "plays", or where it has stopped. */
  const states = () =>
    page
      .locator('video[src$="?column"]')
      .evaluateAll((videos: HTMLVideoElement[]) => videos.map(one => (one.paused ? one.currentTime : 'plays')))
  for (const index of [0, 1])
    await front(page)
      .locator('video')
      .nth(index)
      .evaluate((one: HTMLVideoElement) => one.play())
  // Starting the second video has to pause the first. It may stop at any time, say 0.4, so any
  // number will do.
  await expect.poll(states).toEqual([expect.any(Number), 'plays'])
  await tap(page, '2026')
  await page.evaluate(() => window.phone!.link('morvane://pages/subscribe/allColumn'))
  await expectTitle(page, 'Veltrane')
  // Both videos are still in the document beneath the newer pages, but must be paused and back at
  // their beginning.
  expect(await states()).toEqual([0, 0])
  expect(await page.evaluate(() => 'hurt' in window)).toBe(false)
})
