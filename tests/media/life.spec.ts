/*
 * Plays sounds from the forum, the radio, live television and videos in turn, and checks after
 * each step which one is heard. At most one source may sound at a time, so starting one has to
 * stop the other. Many of these sit in frames, so the tests start them inside the frame and then
 * look at the player or the radio bar outside it. An empty name given to expectSound stands for
 * silence.
 */
import type { Page } from '@playwright/test'
import {
  button,
  enter,
  expect,
  openLink,
  framed,
  mainServer,
  outside,
  failRequests,
  tabBar,
  tap,
  tapFramed,
  test,
  expectToast,
} from '../city'
import { expectSound } from './sounding'

/** "Kestrun" is the tab of the news. "Pictorn", a channel of the tab "爱生活", is the forum. */
const toTab = (page: Page, name: string) => tabBar(page).getByRole('button', { name }).click()
/**
 * Posts are found by a piece of their text, inside the frame that shows the forum.
 */
const post = (page: Page, text: string) => framed(page).locator('article', { hasText: text })
/** A button of the small player above all pages. */
const playerButton = (page: Page, name: string) => page.getByRole('region', { name: '正在播放' }).getByRole('button', { name })
const radioBar = (page: Page) => page.getByRole('region', { name: '正在收听' })

test("a forum post's audio has a small player, and stops for the radio and for videos", async ({ page }) => {
  await enter(page)
  await toTab(page, '爱生活')
  await page.getByRole('tab', { name: 'Pictorn' }).click()
  await tapFramed(page, post(page, '弄弦的阿衡').getByRole('button'))
  await expectSound(page, 'lute')
  await expect(post(page, '弄弦的阿衡').getByText('正在播放')).toBeVisible()
  await playerButton(page, '暂停').click()
  // The pause was tapped outside the frame, so the post's label changes back only if the player
  // reports its state to the forum.
  await expect(post(page, '弄弦的阿衡').getByText('听一听')).toBeVisible()

  await openLink(page, 'pages/home/Broadcast')
  await expectSound(page, 'radio')
  // The radio replaces the small player altogether, whereas a video below merely pauses it and
  // leaves its button 播放.
  await expect(playerButton(page, '关闭')).toHaveCount(0)
  await page.goBack()
  await tapFramed(page, post(page, '弄弦的阿衡').getByRole('button'))
  await expectSound(page, 'lute')
  await expect(radioBar(page)).toHaveCount(0)

  await post(page, '护林员')
    .locator('video')
    .evaluate((video: HTMLVideoElement) => video.play())
  await expectSound(page, 'forest-day')
  await expect(playerButton(page, '播放')).toBeVisible()
  // Leaving the tab silences the video. The lute doesn't resume by itself; it takes a tap on the
  // player, which has kept its place.
  await toTab(page, 'Kestrun')
  await expectSound(page, '')
  await playerButton(page, '播放').click()
  await expectSound(page, 'lute')
  await playerButton(page, '关闭').click()
  await expectSound(page, '')
})

test('a tab retries its failed channels when it is opened again', async ({ page }) => {
  await enter(page)
  await failRequests(page, 'channal_articles/article/cateList')
  await toTab(page, '爱生活')
  await expectToast(page, '网络')
  await toTab(page, '我的')
  // Playwright removes a route only by the pattern it was set with. The channels then load on the
  // return to the tab, without a retry button.
  await page.unroute(`${mainServer}channal_articles/article/cateList*`)
  await toTab(page, '爱生活')
  await expect(page.getByRole('tab', { name: 'Pictorn' })).toBeVisible()
})

test('live television and the radio stop each other, and a closed page is silent', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/home/Broadcast')
  await expectSound(page, 'radio')
  await page.goBack()
  await openLink(page, 'pages/watchTv/watchTv')
  await page.getByRole('tab', { name: '电视直播' }).click()
  await expectSound(page, 'lake-dawn')
  // The bar has collapsed meanwhile.
  await radioBar(page).getByRole('button', { name: '展开' }).click()
  await radioBar(page).getByRole('button', { name: '播放' }).click()
  await expectSound(page, 'radio')
  // Starts the video from inside its frame, while the radio plays, to check the opposite
  // direction: television stops the radio as well.
  await page
    .frameLocator('iframe[src*="live.html"]')
    .locator('video')
    .evaluate((video: HTMLVideoElement) => video.play())
  await expectSound(page, 'lake-dawn')
  await page.goBack()
  // The radio was stopped by the television and must not start again when that page closes.
  await expectSound(page, '')
})

test('the radio stops for outside pages, which cannot report that they play', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/home/Broadcast')
  await expectSound(page, 'radio')
  // The radio has to stop on opening, before anything plays there, and stays silent after the
  // return until 播放广播 is tapped.
  await openLink(page, outside('shop/index.html'))
  await expectSound(page, '')
  await page.goBack()
  await tap(page, '播放广播')
  await expectSound(page, 'radio')
  await openLink(page, 'pages/live/Index')
  await button(page, '观看秋茶节开幕：跟着采茶人上山').click()
  await framed(page)
    .locator('video')
    .evaluate((video: HTMLVideoElement) => video.play())
  await expectSound(page, 'teaHills-dawn')
  await page.goBack()
  await expectSound(page, '')
})

test('only pages of the city may use the audio player of the news tab', async ({ page }) => {
  // Runs within the frame's document, so the message reaches the app with that frame as its
  // sender, just as if the page itself had asked.
  const askToPlay = (src: string) =>
    framed(page)
      .locator('body')
      .evaluate((_, src) => {
        const message = { do: 'post', message: { action: 'audio', operation: 'play', isNew: true, src } }
        parent.postMessage(message, '*')
      }, src)
  await enter(page)
  // This channel shows a shop's own site.
  await page.getByRole('tab', { name: '茶乡' }).click()
  await askToPlay(`${mainServer}static/sounds/rain.mp3`)
  // This one shows a page of the main server.
  await page.getByRole('tab', { name: '邻里' }).click()
  // The page is now an accepted one, but the sound is a data URL. No player may appear for it, nor
  // for the earlier request of the shop's site.
  await askToPlay('data:audio/mpeg;base64,')
  await expect(playerButton(page, '关闭')).toHaveCount(0)
  // The same message with a sound of the main server does play, which shows that the two before
  // were refused for sender and source, not for their form.
  await askToPlay(`${mainServer}static/sounds/lute.mp3`)
  await expectSound(page, 'lute')
  await playerButton(page, '关闭').click()
  await expectSound(page, '')
})
