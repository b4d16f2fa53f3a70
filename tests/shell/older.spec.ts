/*
 * Covers the older shell, a second set of tabs that opens over the newer ones. Most tests reach it
 * by `enterOlder`, which passes the start page and its advert, or by opening `index/index_menu`
 * directly. Because both shells can be on the page at once, tabs are found through `olderTabBar`.
 * Message counts are read from the name of the message tab, and faults of the server or network
 * are set up before the step that meets them.
 */
import type { Page } from '@playwright/test'
import manifest from '../../package.json' with { type: 'json' }
import {
  answer,
  back,
  button,
  control,
  enter,
  expect,
  failRequests,
  openLink,
  framed,
  front,
  startPastAdvert,
  newcomer,
  openHybrid,
  outside,
  buttonWith,
  stored,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'

const MENU = 'base/home/getApplicationByName'
const COUNT = 'my/DealNotify/info'
/**
 * With this version stored, the start page skips its guide and goes on to the advert. The first
 * test leaves it out to see the guide.
 */
const guideShown = { older_shell_version: manifest.version }

/** The tab bar of the older shell, the page `index/index_menu`. That of the newer layer may lie below it. */
const olderTabBar = (page: Page) => page.getByRole('navigation', { name: '主导航' }).last()
const chooseTab = (page: Page, name: string) => olderTabBar(page).getByRole('button', { name }).click()
const expectText = (page: Page, text: string) => expect(front(page).getByText(text, { exact: true }).first()).toBeVisible()

/**
 * Ends on the older shell's first tab with the advert closed. A dialog about coupons then greets
 * the resident by the stored nickname, so callers close it before they go on.
 */
async function enterOlder(page: Page, like?: string) {
  const user = await enter(page, like, { ...guideShown, jk_nickname: '禾音' })
  // The app renews the session when it starts. The answer contains the coupons.
  await expect.poll(() => stored(page, 'coupons')).not.toBeNull()
  await openLink(page, 'pages/index/index.html')
  await buttonWith(page, '关闭').click()
  return user
}

test('the older start page shows its guide once, then its advert; the back key returns to the page before', async ({ page }) => {
  await enter(page, '13800000002')
  await openLink(page, 'pages/index/index.html')
  await front(page).getByText('你好，Quistel').click()
  await front(page).getByText('办事，像散步一样轻松').click()
  await tap(page, '立即体验')
  await expect(tabBar(page)).toBeVisible()

  // The second opening leads straight to the advert, since finishing the guide has been
  // remembered.
  await openLink(page, 'pages/index/index.html')
  await expect(button(page, '查看详情')).toBeVisible()
  await buttonWith(page, '关闭').click()
  await expectText(page, '主页')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await back(page)
  await expect(front(page).getByText('Morvane').first()).toBeVisible()
  // The older shell must have left the page, not just be covered.
  await expect(page.getByText('主页', { exact: true })).toHaveCount(0)
})

test('the older start page retries at the next tap after it failed without a network', async ({ page, context }) => {
  await enter(page, '13800000002', guideShown)
  await openLink(page, 'pages/index/index.html')
  await expect(buttonWith(page, '关闭')).toBeVisible()
  // The network goes only after the start page has loaded, so it is the step behind the button
  // that fails. The page has to stay, with the same button ready for another try.
  await context.setOffline(true)
  await buttonWith(page, '关闭').click()
  await expectToast(page, '网络错误！')
  await context.setOffline(false)
  await buttonWith(page, '关闭').click()
  await expectText(page, '主页')
})

test('in the older shell a resident starts a post, reads messages and moves between the tabs', async ({ page }) => {
  await enterOlder(page)
  await expect(page.getByRole('dialog')).toContainText('禾音，您有卡券待使用')
  await tap(page, '关闭')

  await chooseTab(page, '论坛')
  await expect(framed(page).getByRole('heading', { name: '论坛' })).toBeVisible()
  await chooseTab(page, '发布')
  // The album stays open, as a phone's does.
  page.on('filechooser', () => {})
  await tap(page, '视频')
  await expectTitle(page, '发布视频')
  await back(page)

  // The number of messages is part of the tab's name, so `消息 6` checks the tab and its count
  // together.
  await expect(olderTabBar(page).getByRole('button', { name: '消息 6' })).toBeVisible()
  await chooseTab(page, '消息')
  await expect(button(page, '返回')).toHaveCount(0)
  await buttonWith(page, '交易提醒').click()
  await expectTitle(page, '交易提醒')
  await back(page)
  // Reading the messages and coming back must refresh the count, as the old number would otherwise
  // remain.
  await expect(olderTabBar(page).getByRole('button', { name: '消息 6' })).toHaveCount(0)

  await chooseTab(page, '我的')
  await tap(page, '签到')
  await tap(page, '关闭')
  await tap(page, '去完成：看看今天的新闻')
  await expectText(page, '主页')
  // The tab is chosen again after the task led away from it, to see that the sign-in of the day
  // still shows.
  await chooseTab(page, '我的')
  await expect(button(page, '已签到')).toBeVisible()
  await expect(button(page, '积分 327')).toBeVisible()
})

test('a guest who signs in within the older shell stays there, and the advert doesn’t open again', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  // On iOS guests get into the app without signing in.
  await page.addInitScript(() => self === top && sessionStorage.setItem('phone', '{"system":"ios"}'))
  await startPastAdvert(page, guideShown)
  await tap(page, '政服务')
  await buttonWith(page, '经典首页').last().click()
  await tap(page, '查看详情')
  await expect(framed(page).locator('h1, h2').first()).toBeVisible()
  await back(page)
  await chooseTab(page, '我的')
  await signIn(page, username, password)
  await expect(olderTabBar(page).getByRole('button', { name: '消息 6' })).toBeVisible()
  // Gives a late advert time to open. Without the pause the next checks could pass before it
  // comes.
  await page.waitForTimeout(1000)
  await expectText(page, '主页')
  // The second entry of the shown pages is the older shell, so signing in has neither replaced it
  // nor put another page beneath it.
  expect(await page.evaluate(() => window.phone!.shown()[1])).toBe('/hybrid/html/pages/index/index_menu')
})

test('the older shell counts the messages once the network is back', async ({ page }) => {
  await enter(page)
  await failRequests(page, COUNT)
  // The wait starts before the shell opens, and the test goes on only when the first count has
  // really failed.
  const lost = page.waitForEvent('requestfailed', request => request.url().includes(COUNT))
  await openHybrid(page, 'index/index_menu')
  await lost
  // The requests are let through before the network is reported, since that report triggers the
  // new count.
  await page.unrouteAll()
  await page.evaluate(() => window.phone!.network({ type: 'wifi' }))
  await expect(olderTabBar(page).getByRole('button', { name: '消息 6' })).toBeVisible()
})

test('no messages are counted once the session has ended', async ({ page }) => {
  const { username } = await enterOlder(page)
  await tap(page, '关闭')
  await expect(olderTabBar(page).getByRole('button', { name: '消息 6' })).toBeVisible()
  await control(page, 'expire', { username })
  await chooseTab(page, '消息')
  await expect(button(page, '登录')).toBeVisible()
  await back(page)
  // `exact` matters here: without it `消息` would also match `消息 6`, and a stale count would go
  // unnoticed.
  await expect(olderTabBar(page).getByRole('button', { name: '消息', exact: true })).toBeVisible()
})

// Each menu lacks usable tabs in its own way: an error, no groups, or one group with a single
// entry that has no icon. All three must give the same default pages.
for (const [fault, body] of [
  ['refused', { success: false, error_msg: '系统维护中' }],
  ['empty', { success: true, data: [] }],
  ['incomplete', { success: true, data: [{ name: '底部', application: [{ name: '首页', newPath: 'gone.html', img: null }] }] }],
] as const)
  test(`guests get the default pages in the tabs if the menu is ${fault}`, async ({ page }) => {
    // Set before the app starts, so that no request gets the real menu.
    await answer(page, MENU, body)
    await startPastAdvert(page)
    await openHybrid(page, 'index/index_menu')
    await expectText(page, '主页')
    await chooseTab(page, '论坛')
    await tapFramed(page, '全部')
    await chooseTab(page, '我的')
    await expect(button(page, '登录')).toBeVisible()
  })

test('the older shell insists on a new version', async ({ page }) => {
  await enter(page, '13800000002')
  await answer(page, 'home/Version/index', { aversion: '3.999', aurl: outside('phone/package'), content: '打开更快' })
  await openHybrid(page, 'index/index_menu')
  const offer = page.getByRole('dialog')
  await expect(offer).toContainText(`发现新版本3.999，您当使用的版本为${manifest.version}。是否立即更新？`)
  // One button means that the offer can be accepted but has none to decline it.
  await expect(offer.getByRole('button')).toHaveCount(1)
  // Declining the update closes the app.
  await back(page)
  await expect.poll(() => page.url()).toBe('about:blank')
})

test('a tab of the older shell requests nothing before it is selected', async ({ page }) => {
  const requests: string[] = []
  // Keeps the last part of the path, so `base/home/getApplicationByName` is recorded as
  // `getApplicationByName`. Listening starts before `enter` so that earlier requests are recorded
  // too.
  page.on('request', request => requests.push(new URL(request.url()).pathname.split('/').at(-1)!))
  // The second tab, "论坛", gets the page of all services.
  const application = ['main_1', 'entire', '../message/index', '../my/my'].map(name => ({ name, newPath: `${name}.html` }))
  await answer(page, MENU, { success: true, data: [{ name: '底部', application }] })
  await enter(page)
  await openHybrid(page, 'index/index_menu')
  await expectText(page, '主页')
  const countServiceRequests = () => requests.filter(action => /getAllApplication|customApplication/.test(action)).length
  // Other pages may have made the same requests already, so only the difference counts.
  const before = countServiceRequests()
  await chooseTab(page, '论坛')
  // Waits until the services can be edited, so that their requests have been recorded before they
  // are counted.
  await expect(button(page, '编辑')).toBeEnabled()
  expect(countServiceRequests() - before).toBe(2)
})

test('an incoming push message doesn’t open sign-in for a guest', async ({ page }) => {
  await startPastAdvert(page)
  await openHybrid(page, 'index/index_menu')
  await expectText(page, '主页')
  // The wait starts before the push and lasts two seconds. Running out of time is the wanted
  // result, so its error becomes `never`, while a request that does come makes the comparison
  // fail.
  const request = page.waitForRequest(/DealNotify\/info/, { timeout: 2000 }).catch(() => 'never')
  await page.evaluate(() => window.phone!.push({ type: 6, message: '有新通知' }))
  expect(await request).toBe('never')
  await expectText(page, '主页')
})
