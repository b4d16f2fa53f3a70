/*
 * Drives the charging section through its visible buttons, tabs and fields, and checks the station
 * lists, map markers and toasts that follow. Stations and markers are locators, so they are looked
 * up afresh at each use. The home tab, the map and the word search share one address for finding
 * stations, and the tests inject answers and failures there. Such a route serves a single request,
 * apart from the one that holds an answer back. It therefore has to be registered after earlier
 * searches are over and before the step that should meet it; the next search reaches the sandbox
 * server again.
 */
import type { Page } from '@playwright/test'
import {
  back,
  button,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  buttonWith,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { chargeServer, holdFinger, expectChargeTab } from './steps'

/** Charging stations: on the home tab, on the map, and in the search. */

const SITES = `${chargeServer}site/searchSites*`
/**
 * Without this header the browser would withhold an injected answer from a page of another origin.
 */
const headers = { 'Access-Control-Allow-Origin': '*' }

/**
 * Waits for the first station, so the home tab's own search is over when this returns. Otherwise
 * that search could use up a one-time route that a test registers next.
 */
async function enterSection(page: Page) {
  await enter(page)
  await page.evaluate(() => window.phone!.open('/pages/electric/tabbar'))
  await expectChargeTab(page, '首页')
  await expect(stations(page).first()).toBeVisible()
}

/**
 * The default pattern matches markers with this text anywhere in their names. A string also
 * matches as a part of the name.
 */
const markers = (page: Page, name: string | RegExp = /充电/) =>
  front(page).getByRole('region', { name: '地图' }).getByRole('button', { name })
/**
 * A station is recognised by the address label in its text. Hidden matches are left out, so counts
 * are of what the user sees.
 */
const stations = (page: Page) => buttonWith(page, '地址：').filter({ visible: true })

/**
 * Without `kinds` it confirms the filter as it stands, which still starts a new search.
 */
async function filter(page: Page, ...kinds: string[]) {
  await tap(page, '筛选')
  for (const kind of kinds) await front(page).getByRole('radio', { name: kind }).click()
  await tap(page, '确认')
}

/** Answers the next search for stations with `data`. */
const answerSearch = (page: Page, data: object) =>
  page.route(SITES, route => route.fulfill({ headers, json: { error_code: 0, data } }), { times: 1 })

/**
 * Filling replaces the text of an earlier search, so the words of several calls don't add up.
 */
async function search(page: Page, word: string) {
  await type(page, '请输入搜索内容', word)
  await tap(page, '搜索')
}

test('the list follows the selected marker and the filter, and an empty result clears the map', async ({ page }) => {
  await enterSection(page)
  await tap(page, '地图')
  await expect(markers(page)).toHaveCount(5)
  await expect(stations(page)).toHaveCount(5)

  // A key press goes to the focused marker, whatever lies over it on the map, while a click needs
  // the marker uncovered.
  await markers(page, '书院小区充电点').press('Enter')
  await expect(stations(page)).toHaveText([/书院小区充电点/])
  await expect(button(page, '筛选')).toHaveCount(0)
  // A click near the corner of the map, beside the markers, ends the selection and brings the full
  // list back.
  await front(page)
    .getByRole('region', { name: '地图' })
    .click({ position: { x: 8, y: 8 } })
  await expect(stations(page)).toHaveCount(5)

  await filter(page, '直流', '个人桩')
  await expect(stations(page)).toHaveText([/老周家的充电桩/])
  // Has to stand before the filter is confirmed, since that starts the search which takes this
  // answer.
  await answerSearch(page, { count: 0, data: [] })
  await filter(page)
  await expectToast(page, '暂无充电站')
  await expect(front(page).getByText('附近暂无充电站')).toBeVisible()
  await expect(markers(page)).toHaveCount(0)

  // Leaving the map and coming back searches again. The first return meets the failure, the second
  // gets all five stations, so the filter that had left only one no longer applies.
  await page.route(SITES, route => route.abort(), { times: 1 })
  await tap(page, '订单')
  await tap(page, '地图')
  await expectToast(page, '网络超时，请检查网络！')
  await tap(page, '首页')
  await tap(page, '地图')
  await expect(stations(page)).toHaveCount(5)
})

test('without a position the map shows the stations around the city centre, and offers the settings', async ({ page }) => {
  await enter(page)
  // The permission is blocked before the section opens, so that its first attempt to locate the
  // phone is already refused.
  await page.evaluate(() => {
    window.phone!.permit('location', 'blocked')
    return window.phone!.open('/pages/electric/tabbar')
  })
  const question = page.getByRole('dialog').getByText('应用定位权限未开启,请在设置中开启')
  await expect(question).toBeVisible()
  await tap(page, '取消')
  await expect(front(page).getByText('没有您的位置，无法推荐附近的充电站')).toBeVisible()

  await tap(page, '地图')
  await expect(question).toBeVisible()
  // Waiting for the popup starts before the tap, or the settings could open unnoticed.
  await Promise.all([page.waitForEvent('popup'), tap(page, '去设置')])
  await expect(stations(page)).toHaveCount(5)
  await tap(page, '首页')
  // The home tab still shows its message from before the visit to the settings, and loads stations
  // only on this retry.
  await tap(page, '重试')
  await expect(stations(page).first()).toBeVisible()
})

test('the search finds stations and places; choosing a place moves the map until the filter changes', async ({ page }) => {
  await enterSection(page)
  await tap(page, '地图')
  await expect(stations(page)).toHaveCount(5)
  await tap(page, '请输入搜索内容')
  const places = front(page).getByRole('button', { name: /km$/ })

  // The answer to an earlier search arrives last.
  const release = await holdRequests(page, 'charging/site/searchSites*address=%E5%8D%97')
  // Only the request for this first word is held. The second search gets its answer at once, and
  // its heading shows before the first is released.
  await search(page, '南')
  await search(page, '便民服务中心')
  await expectTitle(page, '便民服务中心相关目的地')
  release()
  await expect(places).toHaveCount(2)
  await tap(page, '查看全部目的地')
  // Two places are the short list beside the stations. The full list replaces both sections.
  await expect(places).not.toHaveCount(2)
  await expect(front(page).getByRole('heading', { name: '相关充电站' })).toHaveCount(0)

  // The search for places fails.
  await answerSearch(page, { count: 0, data: [] })
  // Fails once only, so the retry below gets its list from the server.
  await page.route('**/assistant/inputtips*', route => route.abort(), { times: 1 })
  await search(page, '青湖')
  await expect(front(page).getByText('加载失败')).toBeVisible()
  await tap(page, '重试')
  await expectTitle(page, '青湖相关目的地')

  await search(page, '石桥镇')
  await expectTitle(page, '石桥镇相关充电站')
  await places.first().click()
  await expect(stations(page).first()).toHaveText(/石桥镇便民充电点/)
  await expect(markers(page, '石桥镇便民充电点')).toBeVisible()

  // Changing the filter gives up the chosen place, so another station than the one near it comes
  // first.
  await filter(page, '互联互通')
  await expect(stations(page).first()).toHaveText(/南大街商场充电站/)
  // The active filter is shown, since it hides stations.
  await expect(front(page).getByText('（仅互联互通）')).toBeVisible()
})

test('after a failed search the map shows no stations of the one before, and tries the same place again', async ({ page }) => {
  await enterSection(page)
  await tap(page, '地图')
  await expect(stations(page)).toHaveCount(5)
  // A function, because each route fails one request and the test needs two failures.
  const fail = () => page.route(SITES, route => route.abort(), { times: 1 })
  await fail()
  await filter(page, '直流')
  await expect(button(page, '重试')).toBeVisible()
  // The five stations found before must not stay beside the error, as they don't belong to the new
  // filter.
  await expect(stations(page)).toHaveCount(0)
  await tap(page, '请输入搜索内容')
  await search(page, '石桥镇')
  const place = front(page).getByRole('button', { name: /km$/ }).first()
  // The word search uses the same address. Its results have to show before the next failure is
  // registered, or it could take that failure instead of the map.
  await expect(place).toBeVisible()
  await fail()
  await place.click()
  // The retry has to ask for the chosen place again, not for the phone's position, so the station
  // there comes first.
  await tap(page, '重试')
  await expect(stations(page).first()).toHaveText(/石桥镇便民充电点/)
})

test('a place chosen while the phone is being located stays on the map', async ({ page }) => {
  // Has to come before the app starts, so that the app's timers run on the controlled clock.
  await page.clock.install()
  await enterSection(page)
  // The phone's position arrives only after 3000 ms, which leaves time to choose a place first.
  await page.evaluate(() => window.phone!.place({ lng: 119.98312, lat: 31.00974 }, 3000))
  await tap(page, '地图')
  await tap(page, '请输入搜索内容')
  await search(page, '石桥镇')
  await front(page).getByRole('button', { name: /km$/ }).first().click()
  await expect(stations(page).first()).toHaveText(/石桥镇便民充电点/)
  // Lets the pending position arrive. The list must not jump to it.
  await page.clock.runFor(3000)
  await expect(stations(page).first()).toHaveText(/石桥镇便民充电点/)
})

test('a station shows its prices by time of day, the state of its terminals, and the way there', async ({ page }) => {
  await enterSection(page)
  // The two prices have different types, a number and a string. They have to be added as numbers:
  // 0.85 + 0.3 gives 1.15, not a joined text.
  const period = (start_time: string, end_time: string, electricity_price: number) => ({
    start_time,
    end_time,
    electricity_price,
    service_price: '0.3',
  })
  // The second period runs past midnight. The server time 23:30 lies in it, so the current price
  // is 0.35 + 0.3 = 0.65.
  const price_info = [period('06:00:00', '22:00:00', 0.85), period('22:00:00', '06:00:00', 0.35)]
  const pictures = 'sites/301.svg'
  const site = {
    pictures,
    site_id: 301,
    site_name: '夜电站',
    lat_lng: '31.00974,119.98312',
    distance: 1250,
    address: '市民大道1号',
  }
  // Has neither periods nor a position: its price is the flat 0 + 0, shown as 0.00 with the
  // opening time, and it gets no button for the way there.
  const freeStation = { site_id: 8, site_name: '免费站', electricity_price: 0, service_price: 0, open_time: '全天' }
  // The null entry must be skipped without losing the stations around it.
  await answerSearch(page, { count: 2, server_time: '2026-03-05 23:30:00', data: [{ ...site, price_info }, null, freeStation] })
  await tap(page, '地图')
  await expect(front(page).getByText('0.00元/度（全天）')).toBeVisible()
  await expect(button(page, '导航').filter({ visible: true })).toHaveCount(1)
  await expect(front(page).getByText('0.65元/度（22:00:00-06:00:00）').filter({ visible: true })).toHaveCount(1)

  await stations(page).first().click()
  await expectTitle(page, '充电站')
  // The distance of 1250 m is rounded to one decimal of a kilometre.
  await expect(front(page).getByText('1.3km')).toBeVisible()
  await tap(page, '查看图片')
  // A long press on the picture brings up the choice to save it.
  await holdFinger(page, front(page).getByRole('img').first(), () => page.waitForTimeout(600))
  await tap(page, '保存图片')
  await expectToast(page, '保存成功')
  await back(page)
  const [map] = await Promise.all([page.waitForEvent('popup'), tap(page, '导航')])
  await expect(map.getByRole('heading', { level: 2 })).toHaveText('夜电站')
  // Five terminals, five states: a locator that matched two elements would fail the check, so each
  // state shows exactly once.
  await front(page).getByRole('tab', { name: '终端列表(5)' }).click()
  for (const state of ['已插枪', '充电中', '故障', '维护中', '离线'])
    await expect(front(page).getByText(state, { exact: true })).toBeVisible()
  await expect(front(page).getByRole('progressbar', { name: '当前SOC' })).toHaveCount(1)

  await front(page).getByRole('tab', { name: '电站详情' }).click()
  await tap(page, '电价详情')
  await expect(front(page).getByText('当前时段')).toHaveText('0.65元/度（当前时段22:00:00-06:00:00)')
  await expect(front(page).getByText('1.15元/度')).toBeVisible()
  await back(page)
  await tap(page, '客服')
  await expectTitle(page, '客服电话')

  // No link may say what a station costs.
  await openLink(page, `pages/electric/e_map/feeDetail?siteData=${encodeURIComponent(JSON.stringify(freeStation))}`)
  // The station in the link claims a price of 0. A dialog comes up instead of a price list built
  // from it.
  await expect(page.getByRole('dialog')).toContainText('请先更新版本')
})

test('the home tab recommends stations by kind, even if its banners fail to load', async ({ page }) => {
  // Has no limit on its uses, so the banners keep failing throughout the test.
  await page.route(`${chargeServer}banner/getBanner*`, route => route.abort())
  await enterSection(page)
  // Scrolling to the last station loads more. The short timeout makes the block scroll again until
  // all twelve are there.
  await expect(async () => {
    await stations(page).last().scrollIntoViewIfNeeded()
    await expect(stations(page)).toHaveCount(12, { timeout: 500 })
  }).toPass()
  await page.route(SITES, route => route.abort(), { times: 1 })
  await front(page).getByRole('tab', { name: '居民小区' }).click()
  await expectToast(page, '获取推荐充电站接口请求异常')
  await tap(page, '重试')
  await expect(stations(page)).toHaveCount(3)
  await answerSearch(page, { count: 0, data: [] })
  await front(page).getByRole('tab', { name: '旅游景区' }).click()
  await expectToast(page, '暂无推荐充电站')
  await tap(page, '使用指南')
  await expectTitle(page, '使用指南')
})
