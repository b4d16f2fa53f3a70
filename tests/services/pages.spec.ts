/*
 * Opens pages of other companies inside the app and checks navigation, maps, disclaimers, payments
 * and the limits of the bridge. The link is opened either with `openLink` or through one of the
 * two `viewers`, and `framed` then reaches the content in the iframe. Settings of the simulated
 * phone are put into `sessionStorage` by init scripts, which must be added before the app loads.
 * Several tests hold or lose a request to catch the app in the middle of loading.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  enter,
  expect,
  openLink,
  framed,
  front,
  holdRequests,
  mainServer,
  outside,
  stored,
  tabBar,
  tap,
  tapFramed,
  test,
  expectTitle,
  expectToast,
} from '../city'

/** Outside pages: what the app does for partner companies, and what it denies to all others. */

const CARS = outside('car/#/?register=false&hasBridge=true&appKey=bkmrvn')

/** The bridge that only the city's own pages get. */
interface CityPage {
  /**
   * Describes just the one call that a test makes from within a city page.
   */
  app: { open(address: string, opening: object): void }
}

/** `life`: the text of a disclaimer. `isStorage`: the store key for its confirmation. */
type ViewerParams = { title: string; link: string; life?: string; isStorage?: string }

/** The viewer pages of both layers. */
const viewers = {
  // The callback runs in the browser and can't see variables of the test, so the parameters are
  // handed over as an argument.
  newer: (page: Page, param: ViewerParams) =>
    page.evaluate(given => window.phone!.open('/pages/WebviewTemplate', { param: given }), param),
  // Takes the same parameters as `newer` but wraps them: `link` names the hybrid page and `extras`
  // carries the partner's title and address. The equal signatures let a test run over both
  // viewers.
  hybrid: (page: Page, extras: ViewerParams) =>
    page.evaluate(
      given =>
        window.phone!.open('/pages/WebviewTemplateNoHeader', {
          link: 'hybrid/html/pages/life_housekeeper/detail',
          extras: given,
        }),
      extras,
    ),
}

for (const [system, scheme] of [
  ['android', /^geo:/],
  ['ios', /^maps:/],
] as const)
  test(`the car-share's pages show the way in the phone's map (${system})`, async ({ page }) => {
    // Init scripts run before the page's own, so the app already finds the phone's system when it
    // starts.
    await page.addInitScript(name => sessionStorage.setItem('phone', JSON.stringify({ system: name })), system)
    await enter(page)
    await openLink(page, CARS)
    await tapFramed(page, '云杉路网点 · 3辆可用')
    // The second round shows that the way can be asked for again after the first map was closed.
    for (let tapCount = 0; tapCount < 2; tapCount++) {
      const [map] = await Promise.all([page.waitForEvent('popup'), tapFramed(page, '导航过去')])
      // The popup's own URL carries the map link in its `address` parameter.
      const address = new URL(map.url()).searchParams.get('address')!
      expect(address).toMatch(scheme)
      // Accepts positions up to 0.0001 degrees on either side of 31 and 120, such as
      // 30.99995,120.00002. Latitude comes first in both schemes.
      expect(address).toMatch(/(geo:|daddr=)(31\.0000|30\.9999)\d+,(120\.0000|119\.9999)\d+/)
      await expect(map.getByRole('heading', { level: 2 })).toHaveText('Caddera省Quistel市云杉路18号')
      await expect(map.getByText('终点在云杉路18号')).toBeVisible()
      await map.close()
    }

    await tap(page, '返回')
    await tapFramed(page, '北郊临时网点 · 2辆可用')
    await tapFramed(page, '导航过去')
    await expectToast(page, '获取位置信息失败')

    // After this call without a position, even the branch that worked above can't show the way.
    await page.evaluate(() => window.phone!.place())
    await viewers.hybrid(page, { title: '共享汽车', link: CARS })
    await tapFramed(page, '云杉路网点 · 3辆可用')
    await tapFramed(page, '导航过去')
    await closeAlert(page, '获取位置信息失败')
    // The app's page is the only one left, so no map was opened despite the failure.
    expect(page.context().pages()).toHaveLength(1)
  })

test('a slow partner page can be left at once', async ({ page }) => {
  // The fake clock has to be in place before the app starts its timers.
  await page.clock.install()
  await enter(page)
  const release = await holdRequests(page, 'shop/index.html')
  await openLink(page, outside('shop/index.html'))
  await expectTitle(page, '详情')
  // The loading indicator would disappear by itself after five seconds.
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 1000))
  await tap(page, '返回')
  await expect(button(page, '我的')).toBeVisible()
  release()
})

test('a partner page in use stays open if the check of its server gets no answer', async ({ page }) => {
  await enter(page)
  let loseCheck = () => {}
  const checkLost = new Promise<void>(resolve => (loseCheck = resolve))
  await page.route('**/shop/index.html', async route => {
    // The HEAD request is the app's check of the server. Only that one is held and lost; the page
    // itself loads normally.
    if (route.request().method() !== 'HEAD') return route.continue()
    await checkLost
    await route.abort()
  })
  await openLink(page, outside('shop/index.html'))
  await tapFramed(page, '桂花红茶礼盒')
  await expect(framed(page).getByText('窨制三遍')).toBeVisible()
  // The wait is created before the check is let go, so the failure can't slip past it.
  const failed = page.waitForEvent('requestfailed')
  loseCheck()
  await failed
  await tap(page, '返回')
  // Going back shows the shop's first page again, so the failed check has neither closed the
  // viewer nor taken its history.
  await expect(framed(page).getByText('价目表')).toBeVisible()
})

test('a page that forbids frames opens in its own window, and the tabs return afterwards', async ({ page }) => {
  await enter(page)
  const [site] = await Promise.all([
    page.waitForEvent('popup'),
    openLink(page, outside('insurance/index.html').replace('outside', 'insurance.outside')),
  ])
  await expect(site.getByText('惠民保', { exact: true })).toBeVisible()
  // The app keeps a button to open the page again while the other window is in front.
  await expect(button(page, '打开网页')).toBeVisible()
  await page.evaluate(() => window.phone!.comeBack())
  await expect(tabBar(page)).toBeVisible()
})

test('a disclaimer shows until it is confirmed; the power company gets a signed address', async ({ page }) => {
  const { uid, user_token } = await enter(page)
  const bill = { title: '电费查询', link: outside('grid/index.html'), life: '账单由电网公司提供。', isStorage: 'pay_df' }
  await viewers.newer(page, bill)
  await expect(page.getByRole('dialog', { name: '免责声明' })).toContainText('账单由电网公司提供。')
  await tap(page, '我知道了')
  // The confirmation is stored as the text 'false' under the key given in `isStorage`. The hybrid
  // viewer opened next must respect it, so one confirmation counts for both.
  expect(await stored(page, 'pay_df')).toBe('false')
  await viewers.hybrid(page, bill)
  await expect(framed(page).getByText('86.40')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Frame 0 is the app itself, so frame 1 is the partner's page.
  const address = page.frames()[1].url()
  expect(address).toContain(`openid=${uid}&`)
  expect(address).not.toContain(user_token)
  // Only the id is exchanged, while the rest of the address stays as it was signed for the other
  // resident. The company's page must refuse it.
  await viewers.newer(page, { title: '电费', link: address.replace(`openid=${uid}`, 'openid=1001') })
  await expect(framed(page).getByText('无法核实您的身份')).toBeVisible()
})

test('in the hybrid viewer "返回" first goes back within the page, and "关闭" closes it at once', async ({ page }) => {
  await enter(page)
  await openLink(page, `${mainServer}static/h5/page/live.html`)
  const city = framed(page).locator('body')
  // A title long enough to overlap the buttons beside it.
  const title = '云杉山茶舍的桂花红茶与今年的秋茶'
  // Opens the shop from within the city page through its bridge and goes one page deep, so that
  // "返回" and "关闭" start from the same point.
  const showShop = async () => {
    await city.evaluate((_, extras) => (window as unknown as CityPage).app.open('life_housekeeper/detail', { extras }), {
      title,
      link: outside('shop/index.html'),
    })
    await expectTitle(page, title)
    await tapFramed(page, '桂花红茶礼盒')
    await expect(framed(page).getByText('窨制三遍')).toBeVisible()
  }
  await showShop()
  await tap(page, '返回')
  await expect(framed(page).getByText('价目表')).toBeVisible()
  // The shop has no earlier page left, so this second step closes the viewer and uncovers the city
  // page.
  await tap(page, '返回')
  await expect(framed(page).getByRole('heading')).toHaveText('Quistel综合频道')
  await showShop()
  await tap(page, '关闭')
  await expect(framed(page).getByRole('heading')).toHaveText('Quistel综合频道')
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

for (const [layer, show] of Object.entries(viewers))
  test(`a company’s page cannot use the city’s bridge or open pages of the app (${layer})`, async ({ page }) => {
    await enter(page)
    await show(page, { title: '幸运大抽奖', link: outside('lottery/') })
    await tapFramed(page, '领取奖品')
    // The empty `extras` and `session` show that the company's page learns nothing through the
    // bridge.
    await expect(framed(page).getByRole('status')).toContainText('"extras":{},"session":{}')
    await expectTitle(page, '幸运大抽奖')
    await expect(page).toHaveURL('/')
    // Each start of the app writes this entry. The link leads to the app, which mustn't start in an iframe.
    await page.evaluate(() => localStorage.removeItem('jk_local_path'))
    await tapFramed(page, '到 Morvane 里领取')
    // Waits until the linked page has loaded fully. Checked sooner, the entry would be missing
    // merely because the app had not had time to start.
    await framed(page)
      .locator('#app')
      .evaluate(() => document.readyState === 'complete' || new Promise(loaded => addEventListener('load', loaded)))
    expect(await stored(page, 'jk_local_path')).toBeNull()
  })

test('an order is paid in an installed payment app or on a web page; an unclear outcome is reported', async ({ page }) => {
  // `??=` sets the installed apps only if nothing is stored yet, so later loads in the same
  // session keep what is there.
  await page.addInitScript(() => (sessionStorage.phone ??= '{"apps":["weixin","alipay"]}'))
  // The page's buttons pay an order: "App" in the payment company's app, "Web" on its web page.
  await page.goto('/tests/workbench/index.html?Payments&hybrid')
  // No order has been supplied at this point, so the payment must stop before any payment app
  // opens.
  await tap(page, 'App')
  await closeAlert(page, '获取订单信息失败，请稍后再试！')
  await answer(page, 'order', 'order=7&sum=12.50')
  for (const [choice, outcome] of [
    ['余额不足', '支付失败：4000'],
    ['取消', '支付失败：已取消'],
  ]) {
    await tap(page, 'App')
    await expect(framed(page).getByRole('heading')).toHaveText('微信支付')
    await tapFramed(page, choice)
    await expectToast(page, outcome)
  }
  await tap(page, 'App')
  await expect(framed(page).getByText('订单：order=7&sum=12.50')).toBeVisible()
  // Leaving without a choice gives no result, so the app must say that the payment may have gone
  // through instead of reporting a failure.
  await back(page)
  await closeAlert(page, '付款可能已经成功')
  await tap(page, 'App')
  await tapFramed(page, '确认支付')
  await closeAlert(page, '支付成功！')
  await expect(page.getByText('Paid [ "{\\"visit\\":7}" ]')).toBeVisible()
  await tap(page, 'Web')
  await expect(front(page).getByRole('heading')).toContainText('"data": { "visit": 7 }')
})
