/*
 * Taps twice in quick succession and checks that the second tap does nothing on whatever the first
 * one opened: a page, a sheet of choices or a page still loading. Several tests repeat this for
 * the pauses in intervals and go back after a round, so that the next one starts from the same
 * place. They wait before they look, because a wrongly opened page may need a moment to appear.
 * The opposite is checked too: back arrows, steppers, keypads and scrolling must not suffer from
 * the protection.
 */
import type { Page } from '@playwright/test'
import { enterMyTab, reachBackArrow } from './account/steps'
import {
  answer,
  back,
  button,
  holdRequests,
  enter,
  expect,
  openLink,
  framed,
  front,
  mainServer,
  openHybrid,
  buttonWith,
  swipe,
  tabBar,
  tap,
  tapFramed,
  tapTwice,
  test,
  expectTitle,
} from './city'
import { chargeServer } from './charging/steps'

/** The second tap of a double tap must not hit what the first one has opened. */

const intervals = [50, 150, 250, 350, 450]
/**
 * The route is handed over as an argument, because the function runs in the browser and can't see
 * the test's variables.
 */
const open = (page: Page, route: string) => page.evaluate(to => window.phone!.open(to), route)
/** Expects that this page stays in front, long enough to notice anything that the second tap has opened. */
const expectStaysInFront = async (page: Page, title: string) => {
  await expectTitle(page, title)
  await page.waitForTimeout(600)
  await expectTitle(page, title)
}

// The name serves twice, for the button and for the title of the page that it opens.
for (const name of ['个人资料', '我的收藏'])
  test(`a double tap on "${name}" opens only one page`, async ({ page }) => {
    await enterMyTab(page)
    for (const apart of intervals) {
      await tapTwice(button(page, name), apart)
      await expectStaysInFront(page, name)
      await back(page)
    }
  })

test('a double tap on "消息提示" switches nothing off on the next page', async ({ page }) => {
  await enterMyTab(page)
  await tap(page, '设置')
  for (const apart of intervals) {
    // At the right edge, where the switches of the next page are.
    await tapTwice(buttonWith(page, '消息提示'), apart, 0.93)
    await expect(front(page).getByText('震动')).toBeVisible()
    // Gives a switch hit by the second tap time to change before it is read.
    await page.waitForTimeout(300)
    for (const name of ['铃声', '震动']) await expect(front(page).getByRole('switch', { name })).toBeChecked()
    await back(page)
  }
})

test('a double tap on "支付" shows the ways to pay, and chooses none', async ({ page }) => {
  await enter(page)
  await open(page, '/pages/electric/e_my/reChange')
  for (const apart of intervals) {
    await tapTwice(button(page, '支付'), apart)
    await page.waitForTimeout(600)
    await expect(button(page, '支付宝支付')).toBeVisible()
    // One step back closes just the choice of payments, and the button for the next round is there
    // again.
    await back(page)
    await expect(button(page, '支付宝支付')).toBeHidden()
  }
})

test('a double tap on "提现" sends one request', async ({ page }) => {
  // The answer takes as long as over a phone's network. A busy browser would show no waiting indicator for a quicker one.
  await page.route(`${chargeServer}wallet/refund*`, async route => {
    // The header is needed because the page calls the charging server from another origin, and the
    // browser would otherwise withhold the answer.
    await page.waitForTimeout(300)
    await route.fulfill({ headers: { 'Access-Control-Allow-Origin': '*' }, json: { error_code: 0 } })
  })
  await enter(page)
  await open(page, '/pages/electric/e_my/wallet')
  let sent = 0
  // Counts the address with and without a query. Number turns a match into 1 and the rest into 0.
  page.on(
    'request',
    request => (sent += Number(request.url().includes('wallet/refund?') || request.url().endsWith('wallet/refund'))),
  )
  for (const apart of intervals) {
    sent = 0
    await tapTwice(button(page, '提现'), apart)
    // Longer than the 300 ms of the answer, so a second request sent only after the first was
    // answered would be counted too.
    await page.waitForTimeout(600)
    expect(sent).toBe(1)
  }
})

test('three taps on the back arrow at an ordinary pace close two pages', async ({ page }) => {
  const { arrow, x, y } = await reachBackArrow(page)
  await tapTwice(arrow, 400)
  await page.waitForTimeout(400)
  // Taps the noted point instead of the located arrow, as the page that held that arrow may have
  // closed by now.
  await page.touchscreen.tap(x, y)
  await expect(tabBar(page)).toBeVisible()
})

test('keypads and steppers accept quick taps', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'exchange/index')
  await buttonWith(page, '城市纪念雨伞').click()
  const count = front(page).getByRole('spinbutton', { name: '数量' })
  await expect(count).toHaveValue('0')
  // Here both taps must count, even 80 ms apart: 0 becomes 2.
  await tapTwice(button(page, '增加数量'), 80)
  await expect(count).toHaveValue('2')

  await page.goto('/tests/workbench/index.html?Keypad&hybrid')
  await tapTwice(button(page, '1').first(), 80)
  await expect(front(page).getByRole('img', { name: '已输入2位，共' })).toBeVisible()
})

test('a newly opened page can be scrolled at once, even from the point of the tap', async ({ page }) => {
  await enterMyTab(page)
  const entry = button(page, '我的收藏')
  // Measured before the tap, since the new page will cover the entry.
  const { x, y, width, height } = (await entry.boundingBox())!
  await tapTwice(entry)
  // The finger starts where the entry was tapped and moves up in steps to 280 px, which pushes the
  // first favourite out of view.
  await swipe(page, { x: x + width / 2, y: y + height / 2 }, [-20, -60, -120, -200, -280])
  await expect(buttonWith(page, '收藏时间：').first()).not.toBeInViewport()
})

test('a page that was opened by a tap in an iframe ignores a second tap too', async ({ page }) => {
  await enter(page)
  const button = `<button onclick="app.open('/pages/my/Collection')">Favourites</button>`
  await answer(page, 'forum.html', `<script src="static/bridge.js"></script>${button}`)
  await openLink(page, `${mainServer}forum.html`)
  await expect(framed(page).getByRole('button')).toBeVisible()
  // Not awaited yet: the observer has to be in place before the tap. It reports, at the first
  // change in the pages, whether the point in the middle of the screen already belongs to them.
  const canBeTapped = page.evaluate(
    () =>
      new Promise(resolve => {
        const pages = document.querySelector('.pages')!
        const check = () => resolve(pages.contains(document.elementFromPoint(195, 400)))
        new MutationObserver(check).observe(pages, { childList: true })
      }),
  )
  await tapFramed(page, 'Favourites')
  // At the moment of opening, a tap at that point must not reach the new page. The click below
  // waits until the page accepts it, so the block has to end by itself.
  expect(await canBeTapped).toBe(false)
  await buttonWith(page, '收藏时间：').first().click()
})

test('while a page loads slowly, a tap on another button opens no second one', async ({ page }) => {
  await enter(page)
  await tabBar(page).getByRole('button', { name: '爱生活' }).click()
  await page.getByRole('tab', { name: 'Pictorn' }).click()
  // Without its script the page can't be shown, so it stays in the state of loading until the
  // release.
  const release = await holdRequests(page, 'assets/AudioNew-')
  await tapFramed(page, '发语音')
  const { x, y } = (await framed(page).getByRole('button', { name: '拍视频' }).boundingBox())!
  await page.waitForTimeout(600)
  // A tap by coordinates hits whatever lies there, whereas a click on the located button would
  // wait until nothing covered it.
  await page.touchscreen.tap(x + 20, y + 20)
  await page.waitForTimeout(600)
  release()
  await expectStaysInFront(page, '发贴')
  // One step back reaches the tabs, so the tap during loading hasn't opened a page of its own.
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})
