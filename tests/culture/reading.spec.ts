/*
 * Drives the pages with news, activities, videos, troupes and the library, and checks what a
 * reader sees. Each test enters the app, opens a page, and may replace single answers of the
 * server with `answer` or `failRequests`. A replacement must be in place before the request it is
 * meant for, and it stays until `page.unrouteAll()` or a newer one for the same path.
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
  openHybrid,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

/** The reading pages of culture and sports. */

const open = (page: Page, name: string, extras?: object) => openHybrid(page, `literary/${name}`, extras)

test('each failed section of the front page shows its own reason', async ({ page }) => {
  await enter(page)
  await answer(page, 'physical/news/getList', { code: 1, msg: '新闻正在整理' })
  await answer(page, 'physical/activities/getList', { code: 0, data: [] })
  await answer(page, 'physical/notice/getList', { code: 0, data: [{ id: 240, title: '老码头灯会', create_time: null }] })
  await failRequests(page, 'physical/videos/getList')
  await open(page, 'index')
  await expect(front(page).getByText('新闻正在整理')).toBeVisible()
  // Checked only after the refusal is on the screen, because a count of zero would also hold
  // before the answer has arrived.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // `toHaveText` compares the whole text, so a `create_time` of null must leave nothing behind the
  // label.
  await expect(buttonWith(page, '老码头灯会')).toHaveText('老码头灯会活动时间：')
  // Without this the retry would meet the same replaced answers again.
  await page.unrouteAll()
  await button(page, '重试').first().click()
  await expect(buttonWith(page, '市图书馆把夜读时间延长到零点')).toBeVisible()
  await buttonWith(page, '体育 动起来').click()
  await expect(front(page).getByRole('tab', { name: '体育' })).toHaveAttribute('aria-selected', 'true')
  await expect(buttonWith(page, '澄湖半程马拉松')).toBeVisible()
  await expect(buttonWith(page, '老码头灯会')).toHaveCount(0)
})

test('retrying a failed list also loads its tabs', async ({ page }) => {
  await enter(page)
  for (const action of ['gettype', 'getlist']) await failRequests(page, `physical/News/${action}`)
  await open(page, 'news')
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  // Waits until the number of tabs differs from one, so the test doesn't depend on how many types
  // the server has.
  await expect(front(page).getByRole('tab')).not.toHaveCount(1)
})

test('a list loads more while it is scrolled, marks its end, and shows one type at a tap on its tab', async ({ page }) => {
  const requests: Record<string, string>[] = []
  // Listens before the page opens, so that the first request is recorded too. The fields come from
  // the body, or from the query if there is no body.
  page.on('request', request => {
    const [address, query] = request.url().split('?')
    if (/news\/getlist$/i.test(address)) requests.push(Object.fromEntries(new URLSearchParams(request.postData() ?? query)))
  })
  await enter(page)
  await open(page, 'news')
  const rows = front(page).locator('.news-row')
  // Each pass scrolls to the row that is last at that moment, which may load further rows, and
  // gives the end mark half a second to appear.
  await expect(async () => {
    await rows.last().scrollIntoViewIfNeeded()
    await expect(front(page).getByText('没有更多数据了')).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(rows).toHaveCount(16)
  // The second request continues after the last id of the first. Answered in full, the two give 8
  // + 6 = 14 rows, so the 16 rows above need at least one more request.
  expect(requests.slice(0, 2)).toMatchObject([{ total: '8' }, { type: '0', lastId: '353', total: '6' }])
  await front(page).getByRole('tab', { name: '非遗' }).click()
  await expect(rows).toHaveCount(5)
  // Another tab has to start from the top again, with `lastId` 0 and 8 rows, not from where the
  // previous tab stopped.
  expect(requests.some(({ type, lastId, total }) => type === '3' && lastId === '0' && total === '8')).toBe(true)

  await answer(page, 'physical/News/getlist', { code: 0, data: [] })
  await front(page).getByRole('tab', { name: '体育' }).click()
  await expect(front(page).getByText('暂无相关数据~')).toBeVisible()
})

test('an article can be loaded again after a refusal, and be shared; its links open under their names', async ({ page }) => {
  await enter(page)
  const content = `<style>p{}</style><p onclick="document.title=1">正文</p><script>document.title = 'hostile'</script>
    <a href="http://outside.localhost:${process.env.PORT}/paper/index.html">日报</a>`
  await answer(page, 'physical/News/getdetail', { code: 1, msg: '内容已下架' })
  await open(page, 'news_detail', { detail_id: 7 })
  await expectToast(page, '内容已下架')
  await answer(page, 'physical/News/getdetail', { code: 0, data: { title: '<b>灯</b>', content, source: '文体局' } })
  await tap(page, '重试')
  await expectTitle(page, '<b>灯</b>')
  const shareRequest = page.waitForRequest(/phone\/share/)
  await tap(page, '分享')
  await tap(page, '微信好友')
  const fields = Object.fromEntries(
    new URLSearchParams((await shareRequest).postData() ?? (await shareRequest).url().split('?')[1]),
  )
  // The shared text is the plain text of the content: tags, style, script and the white space
  // between the elements are gone.
  expect(fields.text).toBe('正文日报')
  expect(fields.link).toMatch(/share\/literary\/news\/id\/7$/)
  await front(page).getByRole('link', { name: '日报' }).click()
  await expectTitle(page, '日报')
  expect(await page.title()).not.toMatch(/1|hostile/)
})

test('videos play from a file or in another site’s player', async ({ page }) => {
  await enter(page)
  await open(page, 'video_list')
  await buttonWith(page, '跟着护林员跑一段山路').click()
  await expect(front(page).locator('.player iframe')).toBeVisible()
  await back(page)
  await buttonWith(page, '龙舟决赛').click()
  await expect(button(page, '播放')).toBeVisible()
})

test('a troupe is found while typing, and its page opens', async ({ page }) => {
  await enter(page)
  await open(page, 'venue')
  await expect(buttonWith(page, '澄湾越剧团')).toBeVisible()
  await type(page, '搜索', '皮影')
  await buttonWith(page, '茶山皮影班').click()
  // The troupe's name is a heading below the page's title.
  await expectTitle(page, '茶山皮影班')
  await expectTitle(page, '文体剧团')
  await back(page)
  await type(page, '搜索', '<i>')
  await expect(front(page).getByText('没有查询到“<i>”的相关内容')).toBeVisible()
  // An empty entry in the list must not keep the troupe behind it from showing.
  await answer(page, 'physical/Venues/getlist', { code: 0, data: [null, { id: 9, name: '晚风合唱团' }] })
  await type(page, '搜索', '晚风')
  await expect(buttonWith(page, '晚风合唱团')).toBeVisible()
  await answer(page, 'physical/Venues/getlist', { code: 1, msg: '查询太频繁' })
  await type(page, '搜索', '合唱')
  await expect(front(page).getByText('网络错误，请重新尝试')).toBeVisible()
  // The refusal still stands for this path, so the full list has to return without a new
  // successful answer from it.
  await tap(page, '取消')
  await expect(buttonWith(page, '澄湾越剧团')).toBeVisible()
})

test('the library’s page opens its catalogue, which forbids frames, and calls the library', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'library/library')
  await tap(page, '数字资源')
  await expect(framed(page).getByText('有声书三千部')).toBeVisible()
  await tap(page, '关闭')
  // The wait for the popup starts together with the tap, as a popup that opens before anybody
  // waits would be missed.
  const [catalogue] = await Promise.all([page.waitForEvent('popup'), tap(page, '续借图书')])
  await expect(catalogue.getByText('可以续借一次')).toBeVisible()
  await catalogue.close()
  await page.evaluate(() => window.phone!.comeBack())
  await expectTitle(page, '图书馆')
  const [dialler] = await Promise.all([page.waitForEvent('popup'), tap(page, '致电图书馆')])
  expect(new URL(dialler.url()).searchParams.get('address')).toBe('tel:03805550188')
})
