/*
 * Exercises the older news pages: articles with likes, favourites, comments and shares, and the
 * lists of news, video news and tourism topics. Some tests tap their way from the front page,
 * others jump straight to a page with `open`. `collectRequests` shows what the app sent and, just
 * as important, what it didn't send. Such checks of absence come after a later visible effect or
 * request, so that an unwanted request has had time to show up.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  endpoint,
  enter,
  expect,
  front,
  startPastAdvert,
  loseAnswers,
  mainServer,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

const FIELD = '说说你的感想！140字之内'

/** Collects the fields of the requests that the app sends to an endpoint. */
function collectRequests(page: Page, path: string) {
  const requests: Record<string, string>[] = []
  page.on('request', request => {
    // The query is cut off first, so `path` is compared with the end of the bare address. Without
    // a query or a body the fields are simply empty.
    const [address, query] = request.url().split('?')
    if (address.endsWith(path)) requests.push(Object.fromEntries(new URLSearchParams(request.postData() ?? query)))
  })
  return requests
}

/** Opens a page of the news outside the news tab. */
async function open(page: Page, address: string, extras: object = {}) {
  // `link` names the page that the general frame loads, while `extras` are the parameters that
  // this page reads, such as `detail_id`.
  const link = `/hybrid/html/pages/news_list/${address}`
  await page.evaluate(params => window.phone!.open('/pages/WebviewTemplateNoHeader', params), { link, extras })
}

test('a resident likes, collects, comments on and shares an article of "新闻动态"', async ({ page }) => {
  const rewardedShares = collectRequests(page, 'addNewsShare')
  const comments = collectRequests(page, 'news/setComment')
  const shares = collectRequests(page, 'phone/share')
  // The clock has to be replaced before the app starts, so that its timers follow `fastForward`
  // below.
  await page.clock.install()
  await enter(page, '13800000002')
  await buttonWith(page, '新闻动态').click()
  await expectTitle(page, '新闻动态')
  await buttonWith(page, '公交新增三条夜间线路').click()

  const like = buttonWith(page, '点赞')
  // The first tap likes the article and the second takes the like back.
  for (const liked of [true, false]) {
    await like.click()
    await expect(like).toHaveAttribute('aria-pressed', String(liked))
    // An earlier tap would count as the second one of a double tap.
    await page.clock.fastForward(1000)
  }
  await tap(page, '收藏')
  await expectToast(page, '收藏成功，可在个人中心我的收藏查看TA')

  // Three comments are tried: a blank one, one that is refused for a sensitive word, and one that
  // is accepted.
  await type(page, FIELD, '   ')
  await tap(page, '发送')
  await type(page, FIELD, '要票的加微信')
  await tap(page, '发送')
  await expectToast(page, '敏感词')
  await type(page, FIELD, ' 周末就去 ')
  await tap(page, '发送')
  const first = front(page).locator('.comment-item').first()
  await expect(first).toContainText('周末就去')
  await expect(first).toBeInViewport()
  await expect(front(page).getByPlaceholder(FIELD)).toHaveValue('')
  // Two requests for three attempts: the blank comment wasn't sent. The spaces around the last one
  // are sent as typed.
  expect(comments.map(({ content }) => content)).toEqual(['要票的加微信', ' 周末就去 '])

  await tap(page, '分享')
  await tap(page, '取消')
  await tap(page, '分享')
  await tap(page, '微信好友')
  await expect.poll(() => rewardedShares.length).toBe(1)
  // The first sharing was cancelled, so only the second may have sent anything.
  expect(shares).toHaveLength(1)
  expect(shares[0].link).toBe(`${mainServer}share/news/detail/id/7095`)
  // The shared text is an excerpt: 5 fixed characters and 38 more make 43, followed by five dots.
  expect(shares[0].text).toMatch(/^从本周五起.{38}\.{5}$/)
})

test('a guest can share an article and isn’t led to sign-in', async ({ page }) => {
  const shares = collectRequests(page, 'phone/share')
  await startPastAdvert(page)
  await open(page, 'detail', { detail_id: 7095 })
  await tap(page, '分享')
  await tap(page, '微信好友')
  // Waiting for the share first matters, because the sign-in page would also be absent before the
  // app had reacted.
  await expect.poll(() => shares.length).toBe(1)
  await expect(button(page, '新用户注册')).toHaveCount(0)
  await expect(buttonWith(page, '点赞')).toBeVisible()
})

test('a comment is not duplicated after a lost answer', async ({ page }) => {
  const sent = collectRequests(page, 'news/setComment')
  const { username } = await enter(page, undefined, { jk_nickname: '禾音' })
  const text = `${username}说一次就够`
  await open(page, 'detail', { detail_id: 7094 })
  // The comment reaches the server, but the app doesn't learn of it and reports a timeout.
  await loseAnswers(page, 'news/news/setComment')
  await type(page, FIELD, text)
  await tap(page, '发送')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unroute(endpoint('news/news/setComment'))
  // The second tap has to notice that the comment is stored already: the field is emptied and the
  // comment appears once, although only the first tap sent a request.
  await tap(page, '发送')
  await expect(front(page).getByPlaceholder(FIELD)).toHaveValue('')
  await expect(front(page).locator('.comment-item').filter({ hasText: text })).toHaveCount(1)
  expect(sent).toHaveLength(1)
})

test('a list without a valid row counts as empty', async ({ page }) => {
  await enter(page)
  await answer(page, 'news/news/getNewsList', { success: true, data: [{}, null] })
  await answer(page, 'news/qs_news/getList', { success: true, data: [{}] })
  // This endpoint answers with a bare array, without the `success` and `data` around it that the
  // other two use.
  await answer(page, 'home/feature/newsList', [{}])
  for (const [address, text] of [
    ['index', '暂无相关数据~'],
    ['video_news_index', '暂无相关数据~'],
    ['tourist_news_index', '暂无新闻列表~'],
    ['tea_company_index', '暂无相关数据~'],
  ]) {
    await open(page, address, { topicId: 1, nickname: '茶企' })
    await expect(front(page).getByText(text)).toBeVisible()
  }
})

test('an article’s markup runs no scripts, its pictures load, and its links open under their names', async ({ page }) => {
  const content = `<p onclick="document.title=1">正文</p><img src="/upload/a.png">
    <img src="https://pictures.example/b?tp=webp&amp;wx=5"><a href="http://outside.localhost/paper"><b>日报</b></a>`
  const detail = 'news/news_detail/getDetailById'
  // An empty array in place of the article counts as a failure, even though `success` is true.
  await answer(page, detail, { success: true, data: [] })
  await enter(page)
  await open(page, 'detail', { detail_id: 7100 })
  await expectToast(page, '获取详情失败')

  await answer(page, detail, { success: true, data: { title: '<i>旧闻</i>', content, comments: null } })
  await answer(page, 'news/news/getComment', { success: true, data: [null, {}, { nickname: '南风', content: '<b>好</b>' }] })
  await open(page, 'detail', { detail_id: 7100 })
  await expectTitle(page, '<i>旧闻</i>')
  await expectTitle(page, '评论')
  // The expectation allows a single element, so the `null` and the empty comment must have been
  // dropped. The markup of the remaining one shows as text.
  await expect(front(page).locator('.comment-item')).toHaveText(/南风.*<b>好<\/b>/)
  const pictures = front(page).locator('.u-parse img')
  // A picture without a host is looked up on the server for pictures, whose address differs from
  // the main one in a single word.
  await expect(pictures.first()).toHaveAttribute('src', mainServer.replace('platform', 'pictures') + 'upload/a.png')
  // `tp=webp` is removed from the address, while the other parameter stays: "?tp=webp&wx=5"
  // becomes "?wx=5".
  await expect(pictures.last()).toHaveAttribute('src', 'https://pictures.example/b?wx=5')

  // The answer doesn't tell whether the reader has liked or collected the article, so a tap sends nothing.
  const likes = collectRequests(page, 'Like')
  await buttonWith(page, '点赞').click()
  // The text lies in a `<b>` within the link, so a tap on a nested element has to open the link
  // too.
  await front(page).getByText('日报').click()
  await expectTitle(page, '日报')
  expect(likes).toEqual([])
  expect(await page.title()).toBe('Morvane')
})

test('an outdated answer of one tab does not show in another', async ({ page }) => {
  const requests = collectRequests(page, 'getNewsList')
  let release = () => {}
  // The handler below waits for this promise, which keeps the answer for the second tab back until
  // `release` is called.
  const released = new Promise<void>(resolve => (release = resolve))
  await enter(page)
  await open(page, 'index')
  await page.route(/getNewsList.*&type=2/, async route => {
    await released
    await route.fallback()
  })
  await front(page).getByRole('tab', { name: '社会' }).click()
  // The request has to be on its way before the tab changes, or there would be nothing to abort.
  await expect.poll(() => requests.at(-1)?.type).toBe('2')
  // Leaving the tab must cancel its request. The waiter is set up before the tap, since the event
  // may follow at once.
  const aborted = page.waitForEvent('requestfailed', request => /getNewsList.*&type=2/.test(request.url()))
  await front(page).getByRole('tab', { name: '政策' }).click()
  await aborted
  release()
  const rows = front(page).locator('.news-row')
  await expect(rows).toHaveCount(7)

  await front(page).getByRole('tab', { name: '热点' }).click()
  await rows.last().scrollIntoViewIfNeeded()
  // The next part of the list is requested with an `update_time`, and still with the type of the
  // current tab.
  await expect.poll(() => requests.at(-1)?.update_time).toBeTruthy()
  expect(requests.at(-1)).toMatchObject({ type: '1', is_recommend: '0' })
})

test('video news can be filtered by days or by a month, and sharing it earns no points', async ({ page }) => {
  const requests = collectRequests(page, 'qs_news/getList')
  const rewardedShares = collectRequests(page, 'addNewsShare')
  const shares = collectRequests(page, 'phone/share')
  const tiles = front(page).locator('.video-tile')
  // Confirms the date that the picker offers, without changing it.
  const pickToday = async (field: string) => {
    await tap(page, field)
    await tap(page, '确认')
  }
  await enter(page)
  await buttonWith(page, '视频新闻').click()
  await tiles.nth(7).scrollIntoViewIfNeeded()
  await expect(tiles).toHaveCount(14)
  // The first part asks for eight videos, the next for six after the last known id, which makes
  // the 14 tiles above.
  expect(requests.map(({ total, lastId }) => [total, !!lastId])).toEqual([
    ['8', false],
    ['6', true],
  ])

  await tap(page, '选择日期')
  await pickToday('开始时间')
  await tap(page, '确定')
  // A start without an end is refused, and the dialog stays open with the start kept, so only the
  // end is picked next.
  await expectToast(page, '请选择日期~')
  await pickToday('结束时间')
  await tap(page, '确定')
  await expect(tiles).toHaveCount(1)
  const today = await tiles.locator('time').innerText()
  // A range of days goes into `type1` as "start,end" and leaves `type2` empty. A month does the
  // reverse.
  expect(requests.at(-1)).toMatchObject({ type1: `${today},${today}`, type2: '' })

  await tap(page, '选择日期')
  await tap(page, '按日选择')
  await pickToday('选择月份')
  await failRequests(page, 'news/qs_news/getList')
  await tap(page, '确定')
  await expect(button(page, '重试')).toBeVisible()
  // The tiles of the previous filter must not remain when the new one fails to load.
  await expect(tiles).toHaveCount(0)
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(tiles.first()).toBeVisible()
  // The retry repeats the chosen month instead of falling back to the whole list. From a day such
  // as "2026-09-18" the first seven characters give "2026-09".
  expect(requests.at(-1)).toMatchObject({ type1: '', type2: today.slice(0, 7) })

  await tiles.first().click()
  await tap(page, '分享')
  await tap(page, '微信朋友圈')
  await expect.poll(() => shares[0]?.text).toBe('点击之后查看视频详情>>')
  expect(shares[0].link).toContain('share/news/video/id/')
  // By now the share itself has been sent, so a request for points would probably have been
  // recorded as well.
  expect(rewardedShares).toEqual([])
})

test('the news of a tourism topic load while scrolling, and its companies open with their pictures', async ({ page }) => {
  const requests = collectRequests(page, 'feature/newsList')
  const rows = front(page).locator('.news-row')
  await enter(page)
  await buttonWith(page, '茶乡新闻').click()
  await expect(async () => {
    await rows.last().scrollIntoViewIfNeeded()
    await expect(front(page).getByText('已加载全部~')).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(rows).toHaveCount(18)
  // `len`: how many rows the list has already. `uid`: the topic.
  expect(requests.map(({ len, uid }) => [len, uid])).toEqual([
    ['0', '31'],
    ['10', '31'],
    ['16', '31'],
  ])
  await rows.last().click()
  await expectTitle(page, '茶乡星空营地开始预约')
  await back(page)
  // Returning from an article loads the list from its beginning, as the fourth request.
  await expect.poll(() => requests[3]?.len).toBe('0')
  await back(page)

  // A page of HTML in place of JSON has to lead to a message and a retry.
  await answer(page, 'home/feature/newsList', '<h1>502</h1>')
  await buttonWith(page, '茶企名录').click()
  await expectToast(page, '接口请求异常')
  await page.unrouteAll()
  await tap(page, '重试')
  await expectTitle(page, '茶企名录')
  await rows.first().click()
  await expectTitle(page, '茶企风采')
  const picture = front(page).locator('.u-parse img')
  // The natural width is 0 until the picture has loaded, so this proves more than the presence of
  // the element.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
})
