/*
 * Exercises the news tab as a resident uses it: channels, entries and adverts, videos, reloading,
 * and the return on the next day. The locators at the top keep to visible elements, so lists and
 * tabs that are in the document but hidden don't count. Tests replace or hold server answers by
 * address. Waits for a request or response are created before the action that causes it, and
 * awaited afterwards, so that a quick one isn't missed.
 */
import type { Page } from '@playwright/test'
import { answer, back, button, enter, expect, framed, front, holdRequests, pull, stored, tabBar, tap, test } from '../city'

const ARTICLES = 'channal_articles/article/articleList'
const CHANNELS = 'channal_articles/article/cateList?pid=23964'

/**
 * The exact name keeps a channel from matching another whose name merely contains it.
 */
const channel = (page: Page, name: string) => front(page).getByRole('tab', { name, exact: true }).filter({ visible: true })
const articles = (page: Page) => front(page).getByRole('article').filter({ visible: true })
/** Checks which tab of the app is selected. "Kestrun" is that of the news. */
const expectTab = (page: Page, tab: string) =>
  expect(tabBar(page).getByRole('button', { name: tab, exact: true })).toHaveAttribute('aria-current', 'page')

test('channels show their articles, interviews, consultations or topics', async ({ page }) => {
  await enter(page)
  await expect(channel(page, '推荐')).toHaveAttribute('aria-selected', 'true')
  await channel(page, '政民互动').click()
  await expect(articles(page).first()).toContainText('老旧小区加装电梯，钱怎么出？')
  await channel(page, '意见征集').click()
  await expect(articles(page).first()).toContainText('公共自行车停放管理办法')
  await channel(page, '专题').click()
  await expect(front(page).getByRole('button', { name: '秋茶节来了' })).toContainText('专题')
  await channel(page, '推荐').click()
  await expect(articles(page).first()).toContainText('澄湾步道今日开放')
})

test('only pages of the city may switch the tab', async ({ page }) => {
  /** The web page that shows tries to switch to "政服务". */
  const askForTab = () =>
    framed(page)
      .locator('body')
      .evaluate(() => parent.postMessage({ do: 'post', message: { action: 'more' } }, '*'))
  await enter(page)
  await channel(page, '茶乡').click()
  await expect(framed(page).getByRole('heading', { name: '澄湾茶舍' })).toBeVisible()
  // The page of "茶乡" and that of "邻里" send the same message. The first must leave the tab alone,
  // the second must switch it, so the sender makes the difference.
  await askForTab()
  await channel(page, '邻里').click()
  await expect(framed(page).getByRole('heading', { name: '邻里' })).toBeVisible()
  await expectTab(page, 'Kestrun')
  await askForTab()
  await expectTab(page, '政服务')
})

test('the server’s first channel has the front page, even if the app puts another channel before it', async ({ page }) => {
  // Gives 法治 the `channal_id` 24002 and 要闻 24001, so the order of the answer differs from the
  // order of these numbers.
  const channels = ['法治', '要闻'].map((channal_name, index) => ({ id: index + 1, channal_id: 24002 - index, channal_name }))
  await answer(page, CHANNELS, { success: true, data: channels })
  await enter(page)
  await expect(front(page).getByRole('tab').filter({ visible: true })).toHaveText(['政民互动', '法治', '要闻'])
  // The front page with its entries belongs to 法治, the first channel of the answer, although 政民互动
  // stands before it in the row.
  await expect(front(page).getByRole('button', { name: '电动Quistel' })).toBeVisible()
  await expect(articles(page).first()).toContainText('斑马线')
})

test('after thirty quick changes the last channel’s articles show, and more of them load while scrolling', async ({ page }) => {
  await enter(page)
  await expect(articles(page).first()).toBeVisible()
  // With the answers held back, the thirty changes happen before any of them arrives, and the
  // release then lets them compete.
  const release = await holdRequests(page, ARTICLES)
  const names = ['要闻', '法治', '民生']
  // The last change has the number 29, and 29 % 3 is 2, so the list must end on 民生.
  for (let change = 0; change < 30; change++) await channel(page, names[change % 3]).click()
  // `orderIndex` marks a request for a further page. The wait starts before the release, since
  // such a request could follow at once.
  const nextPage = page.waitForRequest(request => request.url().includes(ARTICLES) && request.url().includes('orderIndex'))
  release()
  await expect(articles(page).first()).toContainText('公交新增三条夜间线路')
  await articles(page).last().scrollIntoViewIfNeeded()
  // The further page must be asked for the channel that shows, not for one of those passed on the
  // way.
  expect(new URL((await nextPage).url()).searchParams.get('channal_id')).toBe('24004')
  await expect(front(page).getByRole('button', { name: '澄湾街道新添十二处休息长椅' })).toHaveCount(0)
})

test('entries and adverts open their targets, or explain why not', async ({ page }) => {
  // An address within the app for which it has no page. Tapping the article must lead to the
  // dialog about updating.
  const missingPage = { articleType: 10, title: '旧页面', href: 'pages/none.html' }
  await answer(page, `${ARTICLES}?channal_id=48759`, { success: true, data: [missingPage] })
  await enter(page, '13800000002')

  await tap(page, '电动Quistel')
  await expect(page.getByRole('dialog')).toContainText('您尚未进行实名认证，无法使用')
  await tap(page, '稍后认证')

  const parkingRequest = page.waitForRequest(/park\/index\.html\?/)
  await tap(page, '停车')
  const { searchParams } = new URL((await parkingRequest).url())
  const [token, user_id] = [await stored(page, 'jk_user_token'), await stored(page, 'jk_user_id')]
  // The token goes out under two names. The comparison is exact, so an additional parameter would
  // fail the test too.
  expect(Object.fromEntries(searchParams)).toEqual({ token, user_token: token, user_id })
  await back(page)
  await tap(page, '报纸')
  await expect(framed(page).getByText('澄湾步道今日开放')).toBeVisible()
  await back(page)

  await tap(page, '旧页面')
  await expect(page.getByRole('dialog')).toContainText('请先更新版本')
  await tap(page, '暂不更新')
  // The carousel only moves while it is visible.
  const advert = ['Pictorn', '秋茶节', '我的收藏'].map(title => button(page, title)).reduce((one, other) => one.or(other))
  await advert.first().scrollIntoViewIfNeeded()
  await tap(page, 'Pictorn')
  await expectTab(page, '爱生活')
  await expect(channel(page, 'Pictorn')).toHaveAttribute('aria-selected', 'true')
  // This key has made "爱生活" open the forum, which is "Pictorn". It may do so only once.
  expect(await stored(page, 'showForum')).toBeNull()
  await tabBar(page).getByRole('button', { name: 'Kestrun' }).click()
  await button(page, '更多').first().click()
  await expectTab(page, '政服务')
})

test('only one video of the front page plays at a time, and it stops when another tab shows', async ({ page }) => {
  await enter(page)
  await expect(button(page, '下一个视频')).toBeVisible()
  // Takes the first button that still offers to play. The second call is meant to reach another
  // video, as the expectation of two started videos shows.
  const start = () => front(page).getByRole('button', { name: '播放', exact: true }).first().click()
  /** The position of each started video in seconds; 100 more for one that plays. */
  const positions = () =>
    page
      .locator('.web-view video')
      .evaluateAll((videos: HTMLVideoElement[]) => videos.map(one => one.currentTime + (one.paused ? 0 : 100)).filter(Boolean))
  await start()
  // A video playing at 2.5 seconds counts as 102.5, and one paused there as 2.5. Videos at zero
  // that don't play are filtered out, so one entry means one started video.
  await expect.poll(positions).toEqual([expect.any(Number)])
  // Exactly 100 would be a video that is set to play but hasn't moved yet.
  await expect.poll(async () => (await positions())[0]).toBeGreaterThan(100)
  await start()
  // The first video keeps its position but is paused, and the second plays, perhaps still at zero,
  // hence `>=`.
  await expect.poll(async () => (await positions()).map(position => position >= 100)).toEqual([false, true])
  await tabBar(page).getByRole('button', { name: '我的' }).click()
  // An empty list asks for more than a pause: a video that was merely paused would still appear
  // with its position.
  await expect.poll(positions).toEqual([])
})

test('a refused reload keeps the old content', async ({ page }) => {
  await enter(page)
  await expect(articles(page).first()).toBeVisible()
  // The refusals are set after the first load, so that there is old content for the reload to
  // keep.
  await answer(page, 'base/home/getApplicationByName', { success: false, error_msg: '菜单正在整理' })
  await answer(page, 'channal_articles/article/mySubscriber', { success: false, error_msg: '栏目正在整理' })
  const refused = page.waitForResponse(/getApplicationByName/)
  await pull(page, 200)
  await refused
  await expect(articles(page).first()).toBeVisible()
  for (const name of ['停车', '更多']) await expect(button(page, name).first()).toBeVisible()
  // "Veltrane" has the columns, whose reload was refused.
  await expect(front(page).getByRole('heading', { name: 'Veltrane' })).toBeVisible()
  // The refusal must also stay unmentioned, in a message as well as in a dialog.
  await expect(page.getByRole('alert')).toHaveCount(0)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

for (const isOffline of [false, true])
  test(`the next morning the list shows the news of that day where it was left${isOffline ? ', once there is a network' : ''}`, async ({
    page,
  }) => {
    // The clock must be replaced before the app starts, so that its timers and dates follow the
    // jump below.
    await page.clock.install()
    await enter(page)
    await articles(page).nth(6).scrollIntoViewIfNeeded()
    // Measures where the seventh article stands in the window. The same value next morning means
    // that the list hasn't moved under the reader.
    const topOfArticle = () =>
      articles(page)
        .nth(6)
        .evaluate(article => Math.round(article.getBoundingClientRect().top))
    const topBefore = await topOfArticle()
    const date = front(page).locator('.recommended time')
    const yesterday = await date.innerText()
    // The app is left before the day passes, so the renewal has to come from the return and not
    // from a timer that runs meanwhile in the open app.
    await page.evaluate(() => window.phone!.leave())
    await page.clock.fastForward('24:00:00')
    await page.context().setOffline(isOffline)
    // A request that fails offline brings no response, so in the offline case this wait lasts
    // until the network is back.
    const renewed = page.waitForResponse(
      response => response.url().includes(ARTICLES) && response.url().includes('channal_id=23965'),
    )
    await page.evaluate(() => window.phone!.comeBack())
    if (isOffline) {
      // Without a network the old news stays. Nothing is tapped after the connection returns, so
      // the app must renew the list by itself.
      await expect(date).toHaveText(yesterday)
      await page.context().setOffline(false)
    }
    await renewed
    await expect(date).not.toHaveText(yesterday)
    await expect.poll(topOfArticle).toBe(topBefore)
  })
