/*
 * Plays the radio, whose audio element sits directly under the body, and follows it across pages,
 * sign-out and network failures. Tests usually start it by opening the Broadcast page. They
 * control it through the page's own button, the bar, or the media session handlers that the script
 * in beforeEach collects in window.notice. Server answers are held, replaced or refused before the
 * step that needs them, and expectSound then tells whether the radio can be heard.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  button,
  control,
  enter,
  expect,
  failRequests,
  holdRequests,
  front,
  startPastAdvert,
  mainServer,
  newcomer,
  openLink,
  stored,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'
import { expectSound } from './sounding'

/** A button of the radio's control bar above all pages. */
const barButton = (page: Page, name: string) => page.getByRole('region', { name: '正在收听' }).getByRole('button', { name })

declare global {
  interface Window {
    /** Handlers of the phone's media notice, which a headless browser doesn't show. */
    notice: Record<string, () => void>
  }
}
/**
 * Runs the handler that the app registered last for this action. It throws if there is none, so a
 * press also checks the registration.
 */
const press = (page: Page, name: string) => page.evaluate(action => window.notice[action](), name)
/**
 * Gives undefined when no metadata is set, which is how the first test recognises a closed radio.
 */
const noticeTitle = (page: Page) => page.evaluate(() => navigator.mediaSession.metadata?.title)

// An init script runs before the page's own scripts at every load, so no registration is missed,
// and each load starts with an empty collection.
test.beforeEach(({ page }) =>
  page.addInitScript(() => {
    window.notice = {}
    // Replaces the browser's method, so handlers land in window.notice and can be called from a
    // test.
    navigator.mediaSession.setActionHandler = (name: string, press: unknown) => void (window.notice[name] = press as () => void)
  }),
)

/**
 * Opening the page is enough to start the radio. Waiting for the sound lets the callers go on with
 * a radio that surely plays.
 */
async function listen(page: Page) {
  await enter(page)
  await openLink(page, 'pages/home/Broadcast')
  await expectSound(page, 'radio')
}

test('the radio plays on over every page, through sign-out and in the background, until it is closed', async ({ page }) => {
  await listen(page)
  await page.goBack()
  await page.getByRole('tab', { name: '要闻' }).click()
  await page.evaluate(() => window.phone!.leave())
  await page.evaluate(() => window.phone!.comeBack())
  await tabBar(page).getByRole('button', { name: '我的' }).click()
  await tap(page, '设置')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await expect(button(page, '登录')).toBeVisible()
  await expectSound(page, 'radio')

  // The bar has collapsed meanwhile.
  await barButton(page, '展开').click()
  await barButton(page, '暂停').click()
  await expectSound(page, '')
  await barButton(page, '播放').click()
  await expectSound(page, 'radio')
  await barButton(page, '关闭').click()
  await expectSound(page, '')
  // A paused radio would still offer "播放" in the bar, so zero such buttons tells closed from
  // paused.
  await expect(barButton(page, '播放')).toHaveCount(0)
  expect(await noticeTitle(page)).toBeUndefined()
})

test("the phone's notice, the page and the bar control the same player, and show its state", async ({ page }) => {
  await listen(page)
  await expect.poll(() => noticeTitle(page)).toBe('Quistel广播')
  await press(page, 'pause')
  await expectSound(page, '')
  await expect(barButton(page, '播放')).toBeVisible()
  await tap(page, '播放广播')
  await expect(barButton(page, '暂停')).toBeVisible()
  // A call comes in.
  await page.evaluate(() => document.querySelector<HTMLAudioElement>('body > audio')!.pause())
  // The element was paused directly, without any button or handler, so the label has to follow the
  // player's own state and not the last tap.
  await expect(button(page, '播放广播')).toBeVisible()
  await press(page, 'play')
  await expect(button(page, '暂停广播')).toBeVisible()
  await press(page, 'stop')
  await expect(barButton(page, '关闭')).toHaveCount(0)
  await expect(button(page, '播放广播')).toBeVisible()
})

test('a radio that a guest has closed stays silent after the sign-in', async ({ page }) => {
  // Sets the phone only if nothing is stored yet, because the script runs again at each load and
  // would otherwise overwrite what was stored since.
  await page.addInitScript(() => (sessionStorage.phone ??= '{"system":"ios"}'))
  const { username, password } = await newcomer(page)
  await startPastAdvert(page, { jk_fm: `${mainServer}static/radio.mp3` })
  await tap(page, '广播')
  await expectSound(page, 'radio')
  await barButton(page, '关闭').click()
  await front(page).getByRole('tab', { name: '看广播' }).click()
  await front(page).getByRole('article').getByRole('button').first().click()
  await tap(page, '收藏')
  await tap(page, '去登录')
  await signIn(page, username, password)
  await expect(button(page, '收藏')).toBeVisible()
  // The check for silence passes at once if nothing plays yet, so a radio that starts late after
  // the sign-in needs this second to give itself away.
  await page.waitForTimeout(1000)
  await expectSound(page, '')
})

test('an interrupted radio reconnects by itself', async ({ page }) => {
  await listen(page)
  const waiting = page.locator('.play-button.waiting')
  await expect(waiting).toHaveCount(0)
  // Must be in place before the connection is cut, or the first attempt to reconnect would succeed
  // and the waiting state might never show.
  await page.route('**/radio.mp3', route => route.abort())
  // The listener is attached before the cut and awaited after it, as the event could otherwise
  // pass unnoticed.
  const failure = page
    .locator('body > audio')
    .evaluate(audio => new Promise<void>(resolve => audio.addEventListener('error', () => resolve(), { once: true })))
  await control(page, 'tunnel')
  await failure
  await expect(waiting).toHaveCount(2)
  await page.unroute('**/radio.mp3')
  // Nothing is tapped here: the radio has to reconnect by its own effort, which may take longer
  // than the usual timeout.
  await expect(waiting).toHaveCount(0, { timeout: 20_000 })
  await expectSound(page, 'radio')
})

test('a radio that failed to start can be retried', async ({ page }) => {
  await enter(page)
  // The request succeeds but carries no audio, so the failure comes from the player and not from
  // the network.
  await page.route('**/radio.mp3', route => route.fulfill({ contentType: 'audio/mpeg', body: '' }))
  await openLink(page, 'pages/home/Broadcast')
  await expectToast(page, '网络错误！')
  await page.unrouteAll()
  await tap(page, '播放广播')
  await expectSound(page, 'radio')
})

test('a known radio plays even if the request for its address fails', async ({ page }) => {
  // This answer also names the radio's address.
  await failRequests(page, 'home/Version/index')
  // Hands in the address from the start, so the refused answer isn't needed to know it.
  await enter(page, undefined, { jk_fm: `${mainServer}static/radio.mp3` })
  await openLink(page, 'pages/home/Broadcast')
  await expectSound(page, 'radio')
})

// Both cases get the same late address. The empty sound of the second means that the address alone
// must not start the radio on that tab.
for (const [tab, sound] of [
  ['听广播', 'radio'],
  ['看广播', ''],
])
  test(`on a slow network, once the radio’s address has come, the tab "${tab}" plays ${sound || 'nothing'}`, async ({ page }) => {
    // Holds the answer before the app starts, so the tab is chosen while the address is still
    // unknown. Calling answerAddress() lets it through.
    const answerAddress = await holdRequests(page, 'home/Version/index')
    await enter(page)
    await openLink(page, 'pages/home/Broadcast')
    await page.getByRole('tab', { name: tab }).click()
    answerAddress()
    // The stored address shows that the app has handled the answer. Only from then on does half a
    // second of silence mean anything.
    await expect.poll(() => stored(page, 'jk_fm')).not.toBeNull()
    await page.waitForTimeout(500)
    await expectSound(page, sound)
  })

test('without a radio address the page says so, and still shows the programme', async ({ page }) => {
  // This answer names versions but no radio address.
  await answer(page, 'home/Version/index', { aversion: '1.0.0', iversion: '1.0.0' })
  await enter(page)
  await openLink(page, 'pages/home/Broadcast')
  await expectTitle(page, 'Quistel广播')
  await tap(page, '播放广播')
  await expectToast(page, '暂时收不到广播')
  await expect(barButton(page, '播放')).toHaveCount(0)
})
