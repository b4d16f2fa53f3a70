/*
 * Follows the app from its first moment to the tabs: guide, advert with countdown, renewal of the
 * session, offer of a new version. The tests first fill the store, often through `session`, and
 * then bend the network with `answer`, `holdRequests`, `failRequests` or a route. Such rules
 * usually have to be in place before `start` or `enter`, because the requests leave as soon as the
 * page loads. Waiters for a response or a failure are likewise created before the step that causes
 * it.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  closeAdvert,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  startPastAdvert,
  mainServer,
  newcomer,
  outside,
  buttonWith,
  failRequests,
  start,
  stored,
  tabBar,
  tap,
  test,
  expectTitle,
} from '../city'
import { expectSound } from '../media/sounding'
import { signIn } from '../sign-in/steps'

/**
 * These paths are relative to `mainServer`, which is put in front of them where a test needs the
 * full address.
 */
const WELCOME = 'base/home/getWelcomeInfo'
const RENEWAL = 'login/front_user/checkAccessToken'
const VERSIONS = 'home/Version/index'

/**
 * The label also holds the seconds left, as in "关闭4", so it changes while the advert shows.
 */
const countdown = (page: Page) => buttonWith(page, '关闭')
const advert = (page: Page) => button(page, '查看详情')
const advertPage = (page: Page) => page.locator('iframe[src*="/shop/"]')
const openAbout = (page: Page) => openLink(page, 'hybrid/html/pages/my/seting-4.html')

/** Entries of the store for a new resident who is signed in. */
async function session(page: Page) {
  // The store holds only strings, so the number `uid` is converted.
  const { uid, user_token } = await newcomer(page, '13800000001')
  return { jk_user_id: String(uid), jk_user_token: user_token }
}

test('a new version shows its guide once, and a resident goes on to the tabs', async ({ page }) => {
  // The stored version is an earlier one than the app's own, which makes this start the first one
  // after an update.
  await start(page, { ...(await session(page)), old_wgtVer: '3.3.9' })
  for (const title of ['你好，Quistel', '办事，像散步一样轻松', '牵挂的人，有人常相伴']) {
    // The ratio 1 asks for the whole heading. One that is still sliding in would not do, and the
    // tap would come too early.
    await expect(front(page).getByRole('heading', { name: title })).toBeInViewport({ ratio: 1 })
    await front(page).getByRole('heading', { name: title }).click()
  }
  await tap(page, '立即体验')
  await expect(tabBar(page)).toBeVisible()

  await page.reload()
  // The reload finds the new version in the store, so the advert comes instead of the guide.
  await expect(countdown(page)).toHaveText(/^关闭\d$/)
})

test('the countdown leads to the tabs, and pauses while a link has opened a page over it', async ({ page }) => {
  await page.clock.install()
  await start(page, await session(page))
  await expect(countdown(page)).toHaveText(/^关闭\d$/)
  // From here on only the test moves the clock, however busy the machine is.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
  // The last character of the label is the digit. With "关闭4" the clock runs for (4 - 1) * 1000 =
  // 3000 ms, which leaves "关闭1".
  const secondsLeft = Number((await countdown(page).textContent())!.slice(-1))
  await page.clock.runFor((secondsLeft - 1) * 1000)
  await expect(countdown(page)).toHaveText('关闭1')
  // The page opened next needs a running clock.
  await page.clock.resume()

  await openAbout(page)
  await expect(page.getByText('MorvaneV')).toBeVisible()
  // Five seconds are more than the one that is left, so a countdown that went on below the page
  // would have ended by now.
  await page.clock.runFor(5000)
  await page.goBack()
  // Now the last second may pass, and the tabs must follow.
  await page.clock.runFor(1000)
  await expect(tabBar(page)).toBeVisible()
  // The start page is gone from the browser's history.
  expect(await page.evaluate(() => history.state.layer)).toBe(0)
})

test('the advert can be skipped before the scripts have loaded, and the data of the first tab is prefetched', async ({
  page,
}) => {
  // Requests without a channel are noted as empty strings, so that the counts below ignore them.
  const requestedChannels: string[] = []
  // The request being routed is already in the list. The first one for the banners thus counts 1
  // and is aborted, the second counts 2 and goes through.
  const countRequests = (channel: string) => requestedChannels.filter(id => id === channel).length
  page.on('request', request => requestedChannels.push(new URL(request.url()).searchParams.get('channal_id') ?? ''))
  // Channel 23966 has the banners, 23967 the recommended news. The first request for the banners fails, and the app retries it.
  await page.route(/channal_id=23966/, route => (countRequests('23966') > 1 ? route.continue() : route.abort()))
  // Holds back the app's scripts until `release` is called. Whatever works before that can't
  // depend on them.
  const release = await holdRequests(page, 'assets/start')
  // Not awaited yet, because the start can't complete while the scripts are held. `loaded` is
  // awaited after the release.
  const loaded = start(page, await session(page))
  await closeAdvert(page)
  // The news is requested while the scripts are still held, so this is the prefetch and not the
  // tab itself.
  await expect.poll(() => countRequests('23967')).toBe(1)
  release()
  await loaded
  await expect(tabBar(page)).toBeVisible()
  await expect(page.locator('.web-view .banner').first()).toBeVisible()
  // Still a single request: the tab has used the prefetched answer instead of asking again.
  expect(countRequests('23967')).toBe(1)
  await expect(page.getByRole('button', { name: /^关闭\d/ })).toHaveCount(0)
})

test('a link that has started the app opens even if the advert was skipped before the scripts had loaded', async ({ page }) => {
  const release = await holdRequests(page, 'assets/start')
  // The link is encoded, so that its own colon and slashes stay inside the one parameter of the
  // address.
  const loaded = start(page, await session(page), `/?link=${encodeURIComponent('morvane://pages/my/Collection')}`)
  // The advert is closed before any script could read the link, and the link must survive that.
  await closeAdvert(page)
  release()
  await loaded
  await expectTitle(page, '我的收藏')
})

test('a tab whose script failed to load works once there is a network', async ({ page }) => {
  // Matches file names such as "My-" with a suffix or "My." with an extension, so it fits a built
  // script as well as a source file.
  const file = /\/My[-.]/
  await page.route(file, route => route.abort())
  // Created before `enter`, since the script may be requested, and fail, while `enter` is still
  // running.
  const failed = page.waitForEvent('requestfailed', request => file.test(request.url()))
  await enter(page)
  await failed
  // From here on the script can load. The tap has to request it again rather than stay with the
  // earlier failure.
  await page.unroute(file)
  await tap(page, '我的')
  await expectTitle(page, '我的订单')
})

test('a resident stays signed in if the renewal of the session gets no answer', async ({ page }) => {
  const user = await session(page)
  // The renewal is first held and then aborted on release, so the tabs have to open while its
  // outcome is unknown.
  const release = await holdRequests(page, RENEWAL, route => route.abort())
  const lost = page.waitForEvent('requestfailed', request => request.url().endsWith(RENEWAL))
  await startPastAdvert(page, user)
  await expect(tabBar(page)).toBeVisible()
  release()
  // The token is only worth checking once the app has met the failure. Before that it would be
  // there in any case.
  await lost
  await tap(page, '我的')
  await expectTitle(page, '我的订单')
  expect(await stored(page, 'jk_user_token')).toBe(user.jk_user_token)
})

test('a tapped advert opens over the tabs, also when signing in comes first', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  await start(page)
  await advert(page).click()
  await signIn(page, username, password)
  await expect(advertPage(page)).toBeVisible()
  // One step back must lead to the tabs. Neither sign-in nor the start page may remain in between.
  await page.goBack()
  await expect(tabBar(page)).toBeVisible()

  // The resident is signed in now, so the tap must lead to the advert without a detour.
  await page.reload()
  await advert(page).click()
  await expect(advertPage(page)).toBeVisible()
  await page.goBack()
  await expect(tabBar(page)).toBeVisible()
  await expect(advertPage(page)).toHaveCount(0)
})

test('an advert never shows the picture of an earlier one', async ({ page }) => {
  // The first start shows a regular advert, so that there is an earlier picture which could
  // wrongly return.
  await start(page)
  await expect(advert(page)).toBeVisible()
  await answer(page, WELCOME, { success: true, data: { image: 'upload/none.jpg', url: '', is_other: 1 } })
  // The first reload comes with whatever the regular advert left behind, the second with what the
  // first reload left behind.
  for (let reloads = 0; reloads < 2; reloads++) {
    await page.reload()
    await page.waitForResponse(/none\.jpg/)
    // Waits until the countdown has reached 4, so that the advert is looked for while the start
    // page is in use and not before.
    await expect(countdown(page)).toHaveText('关闭4')
    await expect(advert(page)).toBeHidden()
  }
})

test('a refused renewal ends the session; an answer without a result doesn’t', async ({ page }) => {
  // Here `success` is null, neither true nor false. Such an answer says nothing about the session
  // and must not end it.
  await answer(page, RENEWAL, { success: null, user_token: null })
  const renewal = () => page.waitForResponse(`${mainServer}${RENEWAL}`)
  // The waiter comes first in the list, so it is listening before the app sends the request.
  await Promise.all([renewal(), start(page, await session(page))])
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()

  // An explicit false is a refusal, and this one must sign the resident out.
  await answer(page, RENEWAL, { success: false, error_msg: '登录已过期' })
  await Promise.all([renewal(), page.reload()])
  await closeAdvert(page)
  await expect(button(page, '登录')).toBeVisible()
  expect(await stored(page, 'jk_user_id')).toBeNull()
})

test('the tabs open even if the server is slow or down', async ({ page }) => {
  // A handler that does nothing leaves the requests open for good, like a server that never
  // answers.
  await page.route(`${mainServer}**`, () => {})
  await startPastAdvert(page, await session(page))
  await expect(tabBar(page)).toBeVisible()

  // The silent rule has to go before the failing one takes over, which now stands for a server
  // that is down.
  await page.unrouteAll()
  await page.route(`${mainServer}**`, route => route.abort())
  const failed = page.waitForEvent('requestfailed', request => request.url().endsWith(RENEWAL))
  await page.reload()
  await failed
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()
})

test('a resident who starts the app without a network is told so, and the tabs open once there is one', async ({ page }) => {
  // Tells the running app of a change of network, as the phone would.
  const report = (network: object) => page.evaluate(found => window.phone!.network(found), network)
  const user = await session(page)
  // An init script runs before the page's own scripts, so the app finds the phone without a
  // network from its first line on.
  await page.addInitScript(() => sessionStorage.setItem('phone', '{"network":{"type":"none","sim":true,"radio":"none"}}'))
  await start(page, user)
  await expect(front(page).getByText('当前没有网络')).toBeVisible()
  await expect(button(page, '登录')).toBeVisible()
  // The simulated phone exists only once the scripts have run, and `report` needs it.
  await page.waitForFunction(() => window.phone)
  // An impatient finger changes nothing.
  await front(page).getByRole('heading', { name: 'Morvane' }).click()
  // The report alone must open the tabs, without a tap. The token checked below shows that the
  // time without a network hasn't cost the session.
  await report({ type: 'wifi' })
  await expect(tabBar(page)).toBeVisible()
  expect(await stored(page, 'jk_user_token')).toBe(user.jk_user_token)
})

test('sign-in doesn’t claim that there is no network after it has returned', async ({ page }) => {
  // The system is iOS, because only there can sign-in be left with "暂不登录".
  const phone = { system: 'ios', network: { type: 'none', sim: true, radio: 'none' } }
  // Init scripts also run in embedded frames. The comparison with `top` leaves the writing to the
  // outermost page.
  await page.addInitScript(simulated => self === top && sessionStorage.setItem('phone', JSON.stringify(simulated)), phone)
  await start(page)
  await expect(front(page).getByText('当前没有网络')).toBeVisible()
  await tap(page, '暂不登录')
  await expect(tabBar(page)).toBeVisible()
  // The network returns while sign-in is closed, so the notice has to be gone when sign-in opens
  // next.
  await page.evaluate(() => window.phone!.network({ type: 'wifi' }))
  await tap(page, '我的')
  await expect(button(page, '暂不登录')).toBeVisible()
  await expect(front(page).getByText('当前没有网络')).toHaveCount(0)
})

test('a newer version is offered over the tabs, but not over another page', async ({ page }) => {
  const json = { aversion: '3.999', aurl: outside('phone/package'), content: '打开更快' }
  // The answer is held until `release`. It needs the header because the page asks a server of
  // another origin.
  const release = await holdRequests(page, VERSIONS, route =>
    route.fulfill({ headers: { 'Access-Control-Allow-Origin': '*' }, json }),
  )
  await enter(page)
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  release()
  // The stored version shows that the app has dealt with the answer. Without this wait, the
  // missing dialog below would prove nothing.
  await expect.poll(() => stored(page, 'ajaxVersion')).toBe('3.999')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await back(page)
  await expect(page.getByRole('dialog')).toContainText('打开更快')
})

test('the back key closes the offer of a new version, but not the page that a message has opened below it', async ({ page }) => {
  await answer(page, VERSIONS, { aversion: '3.999', aurl: outside('phone/package'), content: '打开更快' })
  await enter(page)
  await expect(page.getByRole('dialog')).toContainText('打开更快')
  // The message opens its page while the dialog is still up, so the back key has two things that
  // it could close.
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await expect(page.getByRole('heading', { name: '服务通知' })).toBeVisible()
  await back(page)
  await expectTitle(page, '服务通知')
  // A page that closes late would still pass the first check, so the title is checked again after
  // a pause.
  await page.waitForTimeout(300)
  await expectTitle(page, '服务通知')
})

test('after a start without the version answer the radio plays once the network is back', async ({ page }) => {
  // This answer also names the radio's stream.
  await failRequests(page, VERSIONS)
  const lost = page.waitForEvent('requestfailed', request => request.url().includes(VERSIONS))
  await enter(page)
  await lost
  await page.unrouteAll()
  // There is no reload here: the report of the network must be enough to make the app ask for the
  // versions again.
  await page.evaluate(() => window.phone!.network({ type: 'wifi' }))
  // Waits until the answer has been stored, since the radio page opened next depends on it.
  await expect.poll(() => stored(page, 'jk_fm')).not.toBeNull()
  await openLink(page, 'pages/home/Broadcast')
  await expectSound(page, 'radio')
})

test('while the city mourns, the tabs turn gray at once, and so do pages opened later', async ({ page }) => {
  await answer(page, VERSIONS, { aversion: '3.4.0', app_gray: 1 })
  await enter(page)
  await expect(page.locator('.gray')).toHaveCount(1)
  await openAbout(page)
  // The page opened later lies in its own view and must have the class there too.
  await expect(page.locator('.web-view .gray')).toBeVisible()
})

test('where an icon from the server doesn’t load, the tab bar shows its own, also after an invalid one', async ({ page }) => {
  // The first entry has a number where a path belongs, and the second a path to a picture that
  // doesn't load. The invalid one must not stop the other from being handled.
  const application = [
    { name: '我的', img: 5 },
    { name: '我的选中', img: 'upload/none.png' },
  ]
  await answer(page, 'base/home/getApplicationByName', { success: true, data: [{ name: '底部', application }] })
  const icons = page.waitForResponse(/getApplicationByName/)
  await enter(page)
  await icons
  // Selecting the tab brings its icon for the selected state into play.
  await tap(page, '我的')
  await expectTitle(page, '我的订单')
  // An address below /static belongs to the app itself, so this is the app's own icon.
  await expect(tabBar(page).getByRole('button', { name: '我的' }).locator('img')).toHaveAttribute('src', /^\/static/)
})
