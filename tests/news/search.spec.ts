/*
 * Drives the article search in a real page: guest searches and their history, outdated and failed
 * answers, and the videos among the results. A shared helper fills the field and presses Enter,
 * while a request listener records what was asked, so the tests compare both the list and the
 * queries behind it. Routes that hold, replace or fail answers are set before the search they
 * affect, and removed before a retry that should succeed.
 */
import type { Page, Route } from '@playwright/test'
import {
  answer,
  back,
  button,
  enter,
  expect,
  front,
  holdRequests,
  startPastAdvert,
  mainServer,
  failRequests,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'

const LIST = 'channal_articles/article/searchList'

const articles = (page: Page) => front(page).getByRole('article')
const field = (page: Page) => front(page).getByPlaceholder('请输入搜索内容')
const earlierWords = (page: Page) => front(page).getByRole('listitem')

async function search(page: Page, word: string) {
  await field(page).fill(word)
  await field(page).press('Enter')
}

/** Collects the fields of the searches that the app sends. */
function collectSearches(page: Page) {
  // The array is returned while still empty and grows with later requests, so call this before the
  // search to be observed.
  const searches: Record<string, string>[] = []
  page.on('request', request => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.endsWith(LIST)) searches.push(Object.fromEntries(searchParams))
  })
  return searches
}

test('guests can search articles, and find their earlier words in the history', async ({ page }) => {
  await startPastAdvert(page)
  const searches = collectSearches(page)
  await page.evaluate(() => window.phone!.open('/pages/publish/Search'))
  await expect(field(page)).toBeFocused()
  await tap(page, '搜索')
  await expectToast(page, '请输入搜索关键字')
  expect(searches).toEqual([])

  await field(page).fill('志愿')
  // The answer is held back so that both clicks of the double click fall into the time when the
  // first search is still pending.
  const release = await holdRequests(page, LIST)
  await button(page, '搜索').dblclick()
  release()
  await expect(articles(page).nth(9)).toBeVisible()
  // Requests with an `orderIndex` fetch further pages and are left out. Exactly one first page may
  // remain, so the double click has searched once.
  expect(searches.filter(({ orderIndex }) => !orderIndex)).toMatchObject([{ pageSize: '10', keywords: '志愿' }])
  expect(searches[0]).not.toHaveProperty('user_token')
  await articles(page).last().scrollIntoViewIfNeeded()
  await expect.poll(() => searches[1]?.orderIndex).toBe('99990')

  // The history compares words by case, and a repeated word keeps its place: 志愿, ab, AB, ab leaves
  // 志愿, ab, AB. Moving the repeat to the end would give 志愿, AB, ab.
  for (const word of ['ab', 'AB', 'ab']) await search(page, word)
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
  await field(page).focus()
  await expect(earlierWords(page)).toHaveText(['志愿', 'ab', 'AB'])
  await tap(page, '志愿')
  await expect(articles(page).nth(9)).toBeVisible()
  await articles(page).nth(2).getByRole('button').click()
  await expectTitle(page, '详情')
  await back(page)

  await field(page).focus()
  // Cancelling comes first, because confirming leaves nothing whose survival could be checked.
  for (const [choice, count] of [
    ['取消', 3],
    ['确定', 0],
  ] as const) {
    await tap(page, '删除搜索历史')
    await expect(front(page)).toContainText('确认要删除搜索历史吗?')
    await tap(page, choice)
    await expect(earlierWords(page)).toHaveCount(count)
  }
  expect(await stored(page, 'search_history')).toBe('[]')
})

test('an outdated answer is ignored, and a failed search can be retried', async ({ page }) => {
  await enter(page)
  await tap(page, '搜索你关心的内容')
  let firstSearch: Route | undefined
  // The route is kept without being answered, so this search stays pending while the next one
  // finishes. The pattern matches the URL, where the word is percent-encoded.
  await page.route(/keywords=%E7%81%AF%E4%BC%9A/, route => void (firstSearch = route))
  await search(page, '灯会')
  await search(page, '电梯')
  await expect(articles(page).nth(9)).toBeVisible()
  // The app may have cancelled the outdated request by now, and then continuing it fails. Both
  // ways are fine here.
  await firstSearch!.continue().catch(() => {})
  await articles(page).last().scrollIntoViewIfNeeded()
  await expect(articles(page).nth(10)).toBeVisible()
  await expect(articles(page).filter({ hasText: '灯会' })).toHaveCount(0)

  await answer(page, LIST, { success: false, error_msg: '搜索正在维护' })
  await search(page, '食堂')
  await expectToast(page, '搜索正在维护')
  await expect(articles(page)).toHaveCount(0)
  await page.unrouteAll()
  await failRequests(page, LIST)
  await tap(page, '搜索')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await tap(page, '重试')
  // The retry repeats the failed word without its being typed again.
  await expect(articles(page).first()).toContainText('食堂')
})

test('only one found video plays at a time, and it stops when another page opens; malformed results are skipped', async ({
  page,
}) => {
  // The suffix `?found` lets the check below tell these videos from others in the document.
  const video = { articleType: 40, channal_id: 1, extraJson: { url: `${mainServer}upload/news/lake-dawn.webm?found` } }
  const data = [
    null,
    { ...video, globalId: 'a', title: '第一段' },
    { ...video, globalId: 'b', title: '<img src=x onerror="window.hurt = 1">' },
    { globalId: 'c', articleType: 60, title: '专题' },
    { globalId: 'd', articleType: 20, title: 2026, href: `${mainServer}static/h5/page/neighbours.html`, thumbnailsJson: 'x' },
  ]
  await answer(page, LIST, { success: true, data })
  await enter(page)
  await tap(page, '搜索你关心的内容')
  await search(page, '<b>')
  // Of the five entries just `null` is dropped. A numeric title or unreadable thumbnails don't
  // cost an entry its place.
  await expect(articles(page)).toHaveCount(4)

  const playing = () =>
    page.locator('video[src$="?found"]').evaluateAll((videos: HTMLVideoElement[]) => videos.map(({ paused }) => !paused))
  const start = (title: string) => articles(page).filter({ hasText: title }).getByRole('button', { name: '播放' }).click()
  await start('第一段')
  await expect.poll(playing).toEqual([true, false])
  await start('<img')
  await expect.poll(playing).toEqual([false, true])

  // Found topics don't open.
  await tap(page, '专题')
  await tap(page, '2026')
  await expectTitle(page, '详情')
  await expect.poll(playing).toEqual([false, false])
  // Had a title been inserted as markup, its broken image would have set `window.hurt`.
  expect(await page.evaluate(() => 'hurt' in window)).toBe(false)
})
