/*
 * Covers the tab "云Quistel" with its channels and videos, and the detail pages for a video and for
 * a set of pictures. List tests go through the tab bar, whereas most detail tests open their page
 * directly with parameters, so they can also show content that no list offers. Network failures
 * are set up by routes and lifted with `unrouteAll` before the retry. Playback is judged by the
 * state of the video elements themselves.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  holdRequests,
  enter,
  expect,
  framed,
  front,
  startPastAdvert,
  mainServer,
  openLink,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'

const CHANNELS = 'channal_articles/article/cateList?pid=24376'
const LIST = 'channal_articles/article/articleList'

const openTab = (page: Page, tab = '云Quistel') => tabBar(page).getByRole('button', { name: tab }).click()
const channel = (page: Page, name: string) => front(page).getByRole('tab', { name, exact: true }).filter({ visible: true })
/**
 * Articles of hidden tabs or channels don't count, so `toHaveCount(0)` means not visible rather
 * than absent from the document.
 */
const item = (page: Page, title: string) => front(page).getByRole('article').filter({ hasText: title, visible: true })

test('the tab "云Quistel" loads its channels when first opened, and retries after a failure', async ({ page }) => {
  const requests: string[] = []
  // Listening starts before the app does, so a request made too early, before the tab is opened,
  // would be noticed.
  page.on('request', request => request.url().includes('pid=24376') && requests.push(request.url()))
  await enter(page)
  expect(requests).toEqual([])
  await failRequests(page, CHANNELS)
  await openTab(page)
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  // Leaving the tab and coming back is what triggers the new attempt, without a retry button.
  await openTab(page, '我的')
  await openTab(page)
  await expect(item(page, '湖上的雾')).toBeVisible()

  await channel(page, '人物').click()
  await expect(item(page, '末班车司机')).toBeVisible()
  await expect(item(page, '湖上的雾')).toHaveCount(0)
  await openTab(page, '我的')
  await openTab(page)
  await expect(channel(page, '人物')).toHaveAttribute('aria-selected', 'true')
  // One request failed and one succeeded. Changing the channel and reopening the tab must not have
  // asked for the channels again.
  expect(requests).toHaveLength(2)
})

test('an empty channel shows a message', async ({ page }) => {
  await enter(page)
  // Replaced after the app has started and before the tab is opened, since the address would also
  // match article lists of other tabs.
  await answer(page, LIST, { success: true, data: [] })
  await openTab(page)
  await expect(front(page).getByText('暂无相关数据~').filter({ visible: true })).toBeVisible()
})

test('a web page can be the first channel, and malformed channels and articles do not break the others', async ({ page }) => {
  const webPage = {
    channal_id: 7,
    channal_name: '邻里',
    channal_type: 2,
    channal_url: `${mainServer}static/h5/page/neighbours.html`,
  }
  // `null` and the channel without a name are skipped, which makes the web page the first channel,
  // shown without a tap.
  await answer(page, CHANNELS, {
    success: true,
    data: [null, { channal_id: 6 }, webPage, { channal_id: 8, channal_name: '影像' }],
  })
  // Entries with nothing in them, a numeric title or unreadable JSON stand before the good
  // article, so an error on them would keep it from showing.
  const malformed = [null, { articleType: 40, title: 5, extraJson: 'x' }]
  await answer(page, LIST, { success: true, data: [...malformed, { articleType: 30, title: '稻子熟了', thumbnailsJson: 'x' }] })
  await enter(page)
  await openTab(page)
  await expect(framed(page).getByText('谁家有多余的梯子')).toBeVisible()
  await channel(page, '影像').click()
  await expect(buttonWith(page, '稻子熟了')).toBeVisible()
})

test('only one video plays at a time, and all are rewound when the tab is left', async ({ page }) => {
  await enter(page)
  await openTab(page)
  const player = (title: string) => item(page, title).locator('video')
  const playing = () =>
    page.locator('video').evaluateAll(all => (all as HTMLVideoElement[]).filter(video => !video.paused).map(({ src }) => src))
  await item(page, '湖上的雾').getByRole('button', { name: '播放' }).click()
  // The video must have moved before it is stopped. Otherwise the position 0 at the end would
  // prove nothing about rewinding.
  await expect.poll(() => player('湖上的雾').evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await item(page, '四十年').getByRole('button', { name: '播放' }).click()
  // The list holds the sources of running videos, so a single entry also shows that the first
  // video was paused.
  await expect.poll(playing).toEqual([expect.stringContaining('oldTown-dusk')])
  await openTab(page, '我的')
  await expect.poll(playing).toEqual([])
  await openTab(page)
  expect(await player('湖上的雾').evaluate((video: HTMLVideoElement) => video.currentTime)).toBe(0)
})

const DETAIL = 'channal_articles/article/articleDetail'

/** Opens the page of a video or a set of pictures. */
async function openDetail(page: Page, name: string, params: object) {
  // `evaluate` passes on one argument, so name and parameters travel as a pair.
  await page.evaluate(([name, params]) => window.phone!.open(`/pages/microvideo/${name}`, params), [name, params] as const)
}

test('a video that failed to load plays after another tap, and the page works without one', async ({ page }) => {
  await enter(page)
  await openTab(page)
  await page.route(/lake-dawn\.webm/, route => route.abort())
  await tap(page, '湖上的雾，一年只有十九天')
  await expectTitle(page, '湖上的雾，一年只有十九天')
  await tap(page, '播放')
  await expect(button(page, '重试')).toBeVisible()
  // The block on the file must go before the tap, or the second attempt would fail like the first.
  await page.unrouteAll()
  await tap(page, '重试')
  const time = () =>
    front(page)
      .locator('.video-player video')
      .last()
      .evaluate((video: HTMLVideoElement) => video.currentTime)
  await expect.poll(time).toBeGreaterThan(0)

  // This detail has no video, and its comments have a count but no list. The page must still show
  // the summary, which comes from the opening parameters.
  const detail = { article_id: 5, title: '没有画面', likes: 0, content: 'x', comment_list: { count: 0 } }
  await answer(page, DETAIL, { success: true, data: detail })
  await openDetail(page, 'videoDetail', { globalId: 5, channalId: 5, articleType: 40, summary: '一段话' })
  await expectToast(page, '接口请求异常')
  await expect(front(page).getByText('一段话')).toBeVisible()
  await expect(front(page).getByText('暂无评论')).toBeVisible()
  await expect(front(page).locator('video')).toHaveCount(0)
})

test('an article says nothing over another page when its video is missing or its recording fails', async ({ page }) => {
  await enter(page)
  // Covers the article with another page before letting the held request finish, so a late message
  // would appear over a page that it doesn't concern. Since an absence can't be waited for, the
  // check follows after a second. Going back at the end leaves the article in front again.
  const expectSilence = async (release: () => void) => {
    await openLink(page, 'pages/my/Collection')
    await expectTitle(page, '我的收藏')
    release()
    await page.waitForTimeout(1000)
    await expect(page.getByRole('alert')).toHaveCount(0)
    await back(page)
  }
  const detail = { article_id: 5, title: '没有画面', likes: 0, content: 'x', audio: 'rain.mp3', comment_list: { count: 0 } }
  // Allows the app to read the made-up answer even when it asks from another origin.
  const headers = { 'Access-Control-Allow-Origin': '*' }
  const showVideo = await holdRequests(page, DETAIL, route => route.fulfill({ headers, json: { success: true, data: detail } }))
  const asked = page.waitForRequest(/articleDetail/)
  await openDetail(page, 'videoDetail', { globalId: 5, channalId: 5, articleType: 40 })
  // The request must be on its way before the page is covered, or there would be nothing to
  // release.
  await asked
  await expectSilence(showVideo)

  const param = { globalId: 5, channelId: 5, articleType: 10 }
  await page.evaluate(given => window.phone!.open('/pages/publish/NewsDetail', given), { param })
  // The sound is named by `audio` in the detail above. It is held first and aborted on release, so
  // the failure comes while the other page shows.
  const failSound = await holdRequests(page, 'rain.mp3', route => route.abort())
  const started = page.waitForRequest(/rain\.mp3/)
  await tap(page, '听文章')
  await started
  await expectSilence(failSound)
})

test('pictures can be browsed, enlarged and retried; the favourite star of the comments page stays in sync', async ({ page }) => {
  await enter(page)
  // Blocks the second picture in advance, so that browsing to it later needs a retry.
  await page.route(/newTown-night\.png/, route => route.abort())
  await openDetail(page, 'imagesDetail', { globalId: 'qs-30-9557', channalId: 24404, articleType: 30 })
  const count = front(page).locator('.turn p')
  const picture = front(page).locator('.zoom-picture img').first()
  await expect(count).toHaveText('1/3')
  // Browsing runs in a circle: back from 1 leads to 3, and forward from 3 to 1.
  await tap(page, '上一张')
  await expect(count).toHaveText('3/3')
  await expect(front(page).getByText('夜跑的人')).toBeVisible()
  await tap(page, '下一张')
  await expect(count).toHaveText('1/3')

  const width = async () => (await picture.boundingBox())!.width
  await expect.poll(width).toBe(390)
  await picture.dblclick()
  // The double click enlarges the picture 2.5 times: 390 × 2.5 = 975.
  await expect.poll(width).toBe(975)
  await tap(page, '下一张')
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(button(page, '重试')).toHaveCount(0)

  await tap(page, '欢迎发表你的观点')
  await expectTitle(page, '图集评论')
  await tap(page, '收藏')
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
  await back(page)
  await expect(count).toHaveText('2/3')
  // The star was set on the comments page. The page of pictures stayed open beneath it and must
  // show the change, still at the second picture.
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
})

test('a set of pictures without content can be retried', async ({ page }) => {
  await enter(page)
  // An empty list stands where the page needs an object, so success alone must not count as
  // content.
  await answer(page, DETAIL, { success: true, data: [] })
  await openDetail(page, 'imagesDetail', { globalId: 'qs-30-9557', channalId: 24404, articleType: 30 })
  await expectToast(page, '接口请求异常')
  await expect(button(page, '发送')).toHaveCount(0)
  // Now the article exists but its only picture is `null`. The page shows its controls and must
  // still offer a retry for the pictures.
  await answer(page, DETAIL, { success: true, data: { article_id: 9557, title: '新城的黄昏', likes: 0, content: '[null]' } })
  await tap(page, '重试')
  await expect(button(page, '发送')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(front(page).locator('.turn p')).toHaveText('1/3')
})

test('guests can open a set of pictures, and are asked to sign in for comments and favourites', async ({ page }) => {
  await startPastAdvert(page)
  await openDetail(page, 'imagesDetail', { globalId: 'qs-30-9557', channalId: 24404, articleType: 30 })
  for (const name of ['欢迎发表你的观点', '发送', '收藏']) {
    await tap(page, name)
    await expect(front(page)).toContainText('需先登录才能进行此操作')
    // The dialog is dismissed so that the next button can be tapped. Viewing the pictures has
    // asked for no account.
    await tap(page, '取消')
  }
})
