/*
 * Runs shared components on small workbench pages and checks lists, pickers, articles, photos and
 * the conditions for using a feature. Tests usually fill the store and register routes first,
 * because a page may ask for its data as it opens, and then act and compare what shows with what
 * was requested. Of several routes for one address the latest takes precedence, which lets a test
 * change the server's answer midway. The picture helpers return arrays that go on filling while
 * the test runs. Two tables near the end produce one test for each row.
 */
import type { Page } from '@playwright/test'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import {
  closeAlert,
  answer,
  fillStore,
  button,
  expect,
  mainServer,
  failRequests,
  stored,
  swipe,
  tap,
  test,
  expectTitle,
  expectToast,
} from './city'

/**
 * Tests of shared components on the pages of `tests/workbench`: in states that the app's pages hardly reach, or with faulty data
 * from the server.
 */

/** With "&hybrid" after its name, the page opens in a web view. */
const open = (page: Page, name: string) => page.goto(`/tests/workbench/index.html?${name}`)

test('a list loads more pages, retries a failed one, and ignores rows without a title and answers from before a reload', async ({
  page,
}) => {
  // The ids continue the page number: page 1 has 10 to 19, page 2 has 20 to 29. So the request for
  // page 3 has to name 29 as the last id.
  const rows = (word: string, number: number, count = 10) =>
    Array.from({ length: count }, (_, index) => ({ id: number * 10 + index, title: `${word} ${number}.${index}` }))
  const requests: string[] = []
  // The test replaces this function to change what the server says. No data stands for a failure
  // with status 500, as for page 3 here.
  let answerPage = async (number: number): Promise<unknown[] | undefined> => (number < 3 ? rows('old', number) : undefined)
  await page.route(`${mainServer}my/test/notices*`, async route => {
    const query = new URL(route.request().url()).searchParams
    requests.push(`${query.get('page')} after ${query.get('last')}`)
    // The function is looked up when the request arrives, so replacing it later doesn't change an
    // answer that is already pending.
    const data = await answerPage(Number(query.get('page')))
    await route.fulfill({ status: data ? 200 : 500, json: { data }, headers: { 'Access-Control-Allow-Origin': '*' } })
  })

  await open(page, 'List')
  await page.getByText('old 2.9').scrollIntoViewIfNeeded()
  const retryButton = page.getByRole('button', { name: '加载失败，点击重试' })
  await expect(retryButton).toBeVisible()
  // "null" means that the first request has no `last` parameter. The failed page 3 was requested
  // once only, so the list doesn't retry by itself.
  expect(requests).toEqual(['1 after null', '2 after 19', '3 after 29'])
  // Three rows instead of ten make page 3 the last one, and the list reports its end.
  answerPage = async number => rows('old', number, 3)
  await retryButton.click()
  await page.getByText('old 3.2').scrollIntoViewIfNeeded()
  await expect(page.getByText('没有更多数据了')).toBeVisible()
  await tap(page, '回到顶部')

  // Does nothing until a request comes in. Then it becomes the function that answers this request.
  let answerLate = () => {}
  answerPage = () => new Promise(resolve => (answerLate = () => resolve(rows('late', 1))))
  const reload = page.getByRole('button', { name: 'Reload' })
  await reload.click()
  // The first reload has to reach the route before `answerPage` changes, or it would get the new
  // rows itself.
  await expect.poll(() => requests.at(-1)).toBe('1 after null')
  // The null and the row with a number as its title must not show, which leaves "new 1.0" and "new
  // 1.1".
  answerPage = async () => [null, ...rows('new', 1, 2), { id: 9, title: 9 }]
  await reload.click()
  await expect(page.getByText('new 1.1')).toBeVisible()
  // Starts waiting before the answer is released. Afterwards the page has received the outdated
  // rows and could show them by mistake.
  const lateResponse = page.waitForResponse(/notices/)
  answerLate()
  await lateResponse
  // Two rows show, so removing the first leaves exactly one. Any faulty or late row would raise
  // the count.
  await page.getByRole('button', { name: 'Remove' }).first().click()
  await expect(page.getByRole('button', { name: 'Remove' })).toHaveCount(1)
  await expect(page.getByText('new 1.1')).toBeVisible()
})

test('each tab has a list of its own, which loads more pages only while the tab shows', async ({ page }) => {
  await open(page, 'Tabs')
  // The digit after the name keeps the tab itself, which has the same name, out of the count.
  const rows = (name: string) => page.getByText(new RegExp(`^${name} \\d`))
  await expect(rows('north').first()).toBeVisible()
  await page.getByRole('tab', { name: 'south' }).click()
  // More rows come only as the last one is scrolled into view, so the block repeats the scrolling,
  // with a short wait for the count each time.
  await expect(async () => {
    await rows('south').last().scrollIntoViewIfNeeded()
    await expect(rows('south')).toHaveCount(40, { timeout: 500 })
  }).toPass()
  // While "south" loaded its 40 rows, the hidden "north" must not have gone on to load all of its
  // own.
  expect(await rows('north').count()).toBeLessThan(40)
})

test('the back key closes a picker, and the page stays open', async ({ page }) => {
  await open(page, 'Fields')
  await tap(page, '请选择城市')
  await expect(page.getByRole('dialog', { name: '地区' })).toBeVisible()
  // The browser's step back stands for the back key. It has to use up the picker's history entry
  // and not that of the page.
  await page.goBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await tap(page, '请选择城市')
  // Confirms without turning a wheel, so the rows at which the wheels stand on opening are chosen.
  await page.getByText('确认').click()
  await expect(page.getByRole('button', { name: 'Caddera省 Brannick市' })).toBeVisible()
})

test("a picker's wheel can be turned right after a tap on it", async ({ page }) => {
  await open(page, 'Fields')
  await tap(page, '请选择月份')
  const year = page.locator('.van-picker-column').first()
  const selected = year.locator('.van-picker-column__item--selected')
  // Parsing reads only the number at the start, whatever text follows the year.
  const before = Number.parseInt(await selected.innerText())
  // While the picker slides in, Playwright's own waiting would scroll the wheel.
  await expect(page.locator('.van-popup-slide-bottom-enter-active')).toHaveCount(0)
  const { x, y } = (await selected.boundingBox())!
  // Lies 20 px above the selected row, and so on the row of the year before.
  const previousYear = { x: x + 20, y: y - 20 }
  await page.touchscreen.tap(previousYear.x, previousYear.y)
  // The swipe has to begin shortly after the tap, which is the situation under test.
  await page.waitForTimeout(300)
  await swipe(page, previousYear, [20, 60, 100])
  // The tap alone leads to the year before. Only an earlier one proves that the swipe has turned
  // the wheel as well.
  await expect.poll(async () => Number.parseInt(await selected.innerText())).toBeLessThan(before - 1)
})

test('a picker that is closed while its wheel turns selects the row at which the wheel stops', async ({ page }) => {
  await open(page, 'Fields')
  await tap(page, '请选择银行')
  const first = page.getByRole('dialog').getByRole('button', { name: '甲银行' })
  // A trial click taps nothing, but waits until the row has stopped moving. Its position would be
  // wrong while the picker slides in.
  await first.click({ trial: true })
  const { y } = (await first.boundingBox())!
  // Moves the wheel up by 45 px, from the first bank towards the second.
  await swipe(page, { x: 200, y: y + 20 }, [-15, -30, -45])
  // A tap near the top of the screen, outside the picker, closes it before the wheel has come to
  // rest.
  await page.touchscreen.tap(200, 20)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('button', { name: '乙银行' })).toBeVisible()
})

test('a tap enlarges a code, and the back key closes it again', async ({ page }) => {
  await open(page, 'Look')
  await tap(page, '放大二维码')
  const large = page.getByRole('dialog', { name: '券码' })
  await expect(large).toContainText('券号：8801-2026')
  // The enlarged code has a history entry of its own, so the step back closes it and leaves the
  // page with its button in place.
  await page.goBack()
  await expect(large).toBeHidden()
  await expect(page.getByRole('button', { name: '放大二维码' })).toBeVisible()
})

test('banners change by themselves, and invalid banners and entries are left out', async ({ page }) => {
  // Has to come before the page opens, so that the timer of the banners runs on the controlled
  // clock.
  await page.clock.install()
  await open(page, 'Look')
  const shown = (text: string) => page.getByRole('button', { name: text }).first()
  await expect(shown('没有图')).toBeVisible()
  // A ratio of 1 demands the whole banner in view. One that is partly in view or waits beside it
  // doesn't count.
  await expect(shown('澄湾步道今日开放')).toBeInViewport({ ratio: 1 })
  // Moves the clock on by 5000 ms without really waiting, enough for the next banner.
  await page.clock.fastForward(5000)
  await expect(shown('云杉山明前茶')).toBeInViewport({ ratio: 1 })
})

/**
 * The time in ms between pressing and releasing, long enough for the article to take the click as
 * a long press.
 */
const longPress = { delay: 700 }

/**
 * Each scripted part calls `hit` with its own name, so a failure tells which one ran. The first
 * video is hidden behind a poster with a play icon, the second has a picture but no icon. The
 * fixed block would cover the page, yet lets taps through.
 */
const article = `
  <p>茶园开放，<a href="/notice?id=1&amp;from=2">查看详情</a></p>
  <script>hit('script')</script><img src="none" onerror="hit('handler')"><a href="javascript:hit('link')">奖品</a><a href="#">目录</a>
  <svg width="90" height="90" onload="hit('drawing')"><script>top.hit('drawing')</script></svg>
  <iframe srcdoc="<script>parent.hit('frame')</script>"></iframe><form action="https://outside.test"><button>登录</button></form>
  <div style="position:fixed;inset:0;z-index:9999;pointer-events:none">over all</div>
  <div>
    <video src="tea.mp4" style="width:90%; display: none;"></video>
    <div><img src="poster.png"><i onclick="cdbcVideoPlay(this)">▶</i></div>
  </div>
  <div><video src="hidden.mp4" style="display:none;"></video><div><img src="cover.png"></div></div>
  <img src="word.png" alt="word"><img src="bars.png" alt="bars"><img src="link.png" alt="link"><img src="icon.png" alt="icon">`

test('an article shows its pictures and videos, and none of its scripts run', async ({ page }) => {
  const hits: string[] = []
  // The function exists in all frames of the page, so calls from the drawing and the inner frame
  // would be recorded too.
  await page.exposeFunction('hit', (what: string) => hits.push(what))
  await answer(page, 'my/test/article', { data: article })
  await servePictures(page)
  const opened = await watchOutsideLinks(page)

  await open(page, 'Article')
  await page.getByRole('link', { name: '查看详情' }).click()
  // Neither link leads anywhere, so the page still names the address of the link tapped before.
  for (const nowhere of ['奖品', '目录']) await page.getByText(nowhere).click()
  // The address in the article starts with a slash, but is resolved below the main server's path,
  // and "&amp;" has become "&".
  await expect(page.getByText(`查看详情 → ${mainServer}notice?id=1&from=2`)).toBeVisible()
  // The check fails if more than one video is visible. The one that shows has taken over the
  // picture beside it as its poster.
  await expect(page.locator('video:visible')).toHaveAttribute('poster', `${mainServer}poster.png`)
  await expect(page.getByText('▶')).toHaveCount(0)

  // A long press on these two must open nothing: one holds text that only begins like an address,
  // the other an address in a barcode instead of a QR code.
  for (const name of ['word', 'bars']) await page.getByAltText(name).click(longPress)
  // Browsers open a window only within five seconds after a touch, which a busy machine may need to load the code reader.
  await expect(async () => {
    await page.getByAltText('link').click(longPress)
    // A repeated attempt may open the same address again, so duplicates are dropped before
    // comparing.
    await expect.poll(() => [...new Set(opened)], { timeout: 5000 }).toEqual(['https://outside.test/tea'])
  }).toPass()

  // The small icon doesn't open the viewer. It isn't counted either: after "bars", the fourth
  // picture, only "link" follows as the fifth.
  await page.getByAltText('icon').click()
  await page.getByAltText('bars').click()
  await expect(page.getByText('4 / 5')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('4 / 5')).toBeHidden()
  await expectTitle(page, 'Article')
  // Checked last, after the taps and the viewer have given each script its chance to run.
  expect(hits).toEqual([])
})

test('a wide table of an article stays readable and scrolls sideways', async ({ page }) => {
  // Eight columns with long texts can't fit side by side on a phone. The first column gets just
  // the digit 1.
  const heads = ['单位', '地址', '服务时间', '联系电话', '负责人', '服务项目', '收费标准', '备注说明']
  const cells = heads.map(head => `<td>${head}：云杉山社区卫生服务中心</td>`).join('')
  await answer(page, 'my/test/article', { data: `<table><tr><td>1</td>${cells}</tr></table>` })
  await open(page, 'Article')
  await expect(page.locator('td').first()).toBeVisible()
  const widths = await page.locator('td').evaluateAll(all => all.map(cell => cell.clientWidth))
  // Leaves out the first column, which may be narrow. The others must not be squeezed until their
  // text stands nearly upright.
  expect(Math.min(...widths.slice(1))).toBeGreaterThan(70)
  expect(widths[0]).toBeLessThan(60)
  // The content of the table is wider than the whole document, so the table scrolls within itself
  // and the page doesn't become wider.
  expect(await page.evaluate(() => document.querySelector('table')!.scrollWidth > document.documentElement.scrollWidth)).toBe(
    true,
  )
})

test('a picture of an article keeps its proportions, loads when the user scrolls near it, and ignores a long press after the page has closed', async ({
  page,
}) => {
  // The first picture is a square code in a style of 200 by 900, so its right height is 200. The
  // second lies 9000 px further down, out of reach until the user scrolls.
  const data = `
    <img src="link.png" alt="link" style="width: 200px !important; height: 900px !important">
    <p style="height: 9000px"></p><img src="far.png" alt="far" style="width: 200px; height: 100px">`
  await answer(page, 'my/test/article', { data })
  const requests = await servePictures(page)
  const opened = await watchOutsideLinks(page)
  const heightOf = async (name: string) => (await page.getByAltText(name).boundingBox())?.height

  await open(page, 'Article')
  await expect.poll(() => heightOf('link')).toBe(200)
  // The second picture hasn't loaded yet, but its place of 100 px is already reserved, so the text
  // won't jump when it comes.
  expect(await heightOf('far')).toBe(100)
  expect(requests).toEqual(['link'])
  await page.getByAltText('far').scrollIntoViewIfNeeded()
  await expect.poll(() => requests).toEqual(['link', 'far'])

  await page.getByAltText('link').hover()
  // The button stays down while the page closes. The press would become a long press only after
  // that.
  await page.mouse.down()
  await page.goBack()
  // Longer than a long press takes, so a timer that outlived the page would have opened the
  // address by now.
  await page.waitForTimeout(1000)
  expect(requests).toEqual(['link', 'far'])
  expect(opened).toEqual([])
})

/** Serves pictures, and returns the names of those that were requested. */
async function servePictures(page: Page) {
  // Each code is a case of its own: text that only begins like an address, an address in a
  // barcode, an address after other text, and a code drawn very small.
  const pictures: Record<string, Buffer> = {
    word: await draw('QRCode', 'http 是一种协议'),
    bars: await draw('Code128', 'https://outside.test/bars'),
    link: await draw('QRCode', '扫码报名：https://outside.test/tea'),
    icon: await draw('QRCode', '1', 1),
  }
  const requests: string[] = []
  await page.route(`${mainServer}*.png`, route => {
    // Cuts the server's address off the front and the ending off the back, which leaves a name
    // such as "link".
    const name = route.request().url().slice(mainServer.length, -'.png'.length)
    requests.push(name)
    // Names without a code of their own, such as "far" and "poster", get the barcode, so no
    // picture fails to load.
    const body = pictures[name] ?? pictures.bars
    return route.fulfill({ body, contentType: 'image/png', headers: { 'Access-Control-Allow-Origin': '*' } })
  })
  // The array is still empty here. The route adds to it later, and the caller sees the additions.
  return requests
}

/** Returns the outside addresses that were opened. */
async function watchOutsideLinks(page: Page) {
  const opened: string[] = []
  // Set on the context, because an outside address opens in a new window, which a route of this
  // page wouldn't cover.
  await page.context().route('https://outside.test/**', route => {
    opened.push(route.request().url())
    return route.fulfill({ body: '' })
  })
  return opened
}

test('a photo is made smaller before it is sent; a message shows for one that is too large or unreadable', async ({ page }) => {
  await open(page, 'Photos')
  // The chooser is awaited before the tap that opens it, and the way is chosen anew for each
  // photo.
  const choose = async (way: string, name: string, buffer: Buffer) => {
    await tap(page, 'Photo')
    const chooser = page.waitForEvent('filechooser')
    await tap(page, way)
    await (await chooser).setFiles({ name, mimeType: 'image/png', buffer })
  }
  // One byte more than 5 × 1024², so the smallest size that is too large. The content isn't a
  // picture either, so the size has to be checked first.
  await choose('从手机相册选择', 'huge.png', Buffer.alloc(5 * 1024 ** 2 + 1))
  await expectToast(page, '图片大于5M,请重新上传')
  await choose('从手机相册选择', 'broken.png', Buffer.from('no picture'))
  await expectToast(page, '图片无法读取，请换一张')
  await choose('拍照', 'tea.png', await draw('QRCode', 'tea', 10))
  // A QR code has at least 21 modules a side, so at scale 10 the photo was 210 px wide or more. It
  // arrives as 100×100, with the name and type of its new format.
  await expect(page.getByText('tea.jpg image/jpeg 100×100')).toBeVisible()
})

test('photos are uploaded up to the limit, and one that fails or is deleted doesn’t affect the others', async ({ page }) => {
  await open(page, 'Photos')
  const buffer = await draw('QRCode', 'tea')
  // Chooses several files at once, all with the same picture, so only their names tell them apart.
  const add = async (...names: string[]) => {
    const album = page.waitForEvent('filechooser')
    await tap(page, '添加图片')
    await (await album).setFiles(names.map(name => ({ name, mimeType: 'image/png', buffer })))
  }
  const sent = page.locator('output')

  // Four exceed the limit of three. The whole choice is refused, and none of them turns up in the
  // list of sent photos later.
  await add('a.png', 'b.png', 'c.png', 'd.png')
  await closeAlert(page, '最多只能选择3张图片')
  await answer(page, 'my/test/photo', { success: true })
  await add('a.png', 'b.png')
  await expect(sent).toHaveText('[ "a.jpg", "b.jpg" ]')
  // Takes precedence over the answer before, so only the third photo fails and the two sent ones
  // stay.
  await answer(page, 'my/test/photo', { success: false, error_msg: '图片不清晰' })
  await add('c.png')
  await expectToast(page, '图片不清晰')
  await answer(page, 'my/test/photo', { success: true })
  await add('c.png')
  // The third photo reaches the limit, so the button for adding goes.
  await expect(button(page, '添加图片')).toHaveCount(0)

  await tap(page, '删除图片2')
  // The second photo is gone and the third has moved up, so "c.jpg" is now number 2.
  await expect(sent).toHaveText('[ "a.jpg", "c.jpg" ]')
  await tap(page, '查看图片2')
  await expect(page.getByText('2 / 2')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('2 / 2')).toBeHidden()
  // With two of three photos left there is room for another, so the button is back.
  await expect(button(page, '添加图片')).toBeVisible()
})

const writer = fileURLToPath(import.meta.resolve('zxing-wasm/writer/zxing_writer.wasm'))
// Hands over the code of the writer from the installed package, so it needn't be loaded from
// elsewhere. Runs as the module loads, before a test draws its first code.
prepareZXingModule({ overrides: { wasmBinary: readFileSync(writer).buffer as ArrayBuffer } })

/**
 * `scale` is the size of a module in px. If no image can be made, the error comes up here and not
 * in the page.
 */
async function draw(format: 'QRCode' | 'Code128', text: string, scale = 4) {
  const { image } = await writeBarcode(text, { format, scale })
  return Buffer.from(await image!.arrayBuffer())
}

const NUMBER = '13800000001'
/**
 * What keeps a user from the social insurance records. The page `Gates` tries to get there as it opens, and shows whether that was
 * allowed: "records: true". Its buttons try other features.
 *
 * `state` is the server's number for the certification: -1 none, 0 under review, 1 passed, 2 refused.
 */
const obstacles = [
  { state: -1, mobile: NUMBER, message: '您尚未进行实名认证，无法进行社保查询', choice: '前往认证', nextPage: '实名认证' },
  { state: -1, mobile: '', message: '您尚未进行实名认证，无法进行社保查询', choice: '前往认证', nextPage: '手机号码绑定' },
  { state: 2, mobile: NUMBER, message: '您的实名认证未通过，请重新认证。', choice: '稍后认证', nextPage: '' },
  { state: 0, mobile: NUMBER, message: '您的实名认证正在审核中，请耐心等待。', choice: '确定', nextPage: '' },
  { state: 1, mobile: '未绑定', message: '您尚未绑定手机号，暂时无法使用该功能。', choice: '立即绑定', nextPage: '手机号码绑定' },
]

// Titles have to be unique. The first two rows share a message, so the title names the next page
// as well.
for (const { state, mobile, message, choice, nextPage } of obstacles)
  test(`a user who may not use a feature yet reads "${message}", and gets to "${nextPage || 'the page before'}"`, async ({
    page,
  }) => {
    // The user is signed in, but the store has neither certification nor phone number, so the app
    // has to ask the server.
    await fillStore(page, { jk_user_token: 'token', jk_user_id: '1' })
    await answer(page, 'personal/user_profile/getselfprofile', { success: true, certification: state, data: { mobile } })
    await open(page, 'Gates&hybrid')
    await expect(page.getByRole('dialog')).toContainText(message)
    await tap(page, choice)
    // The page is left whichever button the user taps, also where no other page follows.
    await expect(page.getByRole('heading', { name: 'Gates' })).toHaveCount(0)
    if (nextPage) await expectTitle(page, nextPage)
    // The refusal doesn't keep the server's number from being stored, as text: -1 becomes "-1".
    expect(await stored(page, 'jk_certification')).toBe(String(state))
  })

test('a user with certification and phone number gets in, and once the app knows both, it doesn’t ask the server again', async ({
  page,
}) => {
  // The stored certification 0 is out of date. The server says 1, and its word has to count.
  await fillStore(page, { jk_user_token: 'token', jk_user_id: '1', jk_certification: '0', jk_mobile: NUMBER })
  await answer(page, 'personal/user_profile/getselfprofile', { success: true, certification: 1, data: { mobile: NUMBER } })
  await open(page, 'Gates&hybrid')
  await expect(page.getByText('records: true')).toBeVisible()
  // From here on a question to the server would fail, so access has to rest on what the app has
  // stored.
  await answer(page, 'personal/user_profile/getselfprofile', { success: false, error_msg: '查无此人' })
  await tap(page, 'records')
  await expect(page.getByText('records: true')).toBeVisible()
})

test('nobody is refused before the server has answered, and a refusal leaves a page alone that has opened meanwhile', async ({
  page,
}) => {
  const profile = 'personal/user_profile/getselfprofile'
  // The store has both the certification and the number, so the records open without a prepared
  // answer from the server.
  await fillStore(page, { jk_user_token: 'token', jk_user_id: '1', jk_certification: '1', jk_mobile: NUMBER })
  await open(page, 'Gates&hybrid')
  await expect(page.getByText('records: true')).toBeVisible()
  // The wallet needs the server's answer. Without one the user gets a network message and no
  // dialog, since nothing is known that would justify a refusal.
  await failRequests(page, profile)
  await tap(page, 'wallet')
  await expectToast(page, '网络超时，请检查网络！')
  await expect(page.getByText('wallet: false')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await page.unrouteAll()
  // This answer lets the user into the wallet, but also brings the certification back to 0.
  await answer(page, profile, { success: true, certification: 0, data: { mobile: NUMBER, wallet: 5001 } })
  await tap(page, 'wallet')
  await expect(page.getByText('wallet: true')).toBeVisible()

  // The records were open at the start of the test. The certification that came with the wallet's
  // answer now closes them.
  await tap(page, 'records')
  await expect(page.getByRole('dialog')).toContainText('您的实名认证正在审核中，请耐心等待。')
  // Another page opens while the refusal still shows. The dialog has to go without taking a step
  // back, which would close the new page.
  await page.evaluate(() => window.phone!.open('/List'))
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Gives a belated step back the time to happen before the page is checked.
  await page.waitForTimeout(300)
  await expect(page.getByRole('heading', { name: 'List' })).toBeVisible()
})

// Title and text of the dialog differ between the systems. `as const` keeps the system names as
// literal types instead of plain strings.
for (const [system, title, text] of [
  ['android', '温馨提示', '应用相机权限未开启,请在设置中开启'],
  ['ios', 'MorvaneAPP想访问你的相机', '相机权限未开启，请进入系统[设置]>[隐私]开启相机权限'],
] as const)
  test(`on ${system} a refused permission leads to the settings, and back in the app the camera opens`, async ({ page }) => {
    await page.goto('/tests/workbench/index.html?Photos')
    await page.waitForFunction(() => window.phone)
    await page.evaluate(name => window.phone!.system(name), system)
    // The app has to start anew to run with the chosen system, and the phone has to be ready again
    // before the permission is set.
    await page.reload()
    await page.waitForFunction(() => window.phone)
    await page.evaluate(() => window.phone!.permit('camera', 'blocked'))

    const takePhoto = async () => {
      await tap(page, 'Photo')
      await tap(page, '拍照')
    }
    await takePhoto()
    await expect(page.getByRole('dialog', { name: title })).toContainText(text)
    await tap(page, '取消')
    // Cancelling only closes the dialog. The next attempt asks again.
    await expect(page.getByRole('dialog')).toHaveCount(0)

    await takePhoto()
    const settings = page.waitForEvent('popup')
    await tap(page, '立即开启')
    // Closing the settings brings the user back to the app, and the next attempt is no longer
    // refused.
    await (await settings).close()
    // The camera shows itself as a file chooser. Waiting for it starts before the taps, so that it
    // can't be missed.
    const camera = page.waitForEvent('filechooser')
    await takePhoto()
    await camera
  })
