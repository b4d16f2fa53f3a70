/*
 * Checks the pages with maps through the markers on them and the lists or details beside them.
 * Answers of the map service are replaced through `mapService`, those of the city's server through
 * the helpers, and permission for the location is switched on the simulated phone. A route or
 * permission has to be set before the step that relies on it, and some tests change it midway to
 * go from failure to success.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  enter,
  expect,
  front,
  openHybrid,
  outside,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
} from '../city'

/** The pages with maps: places, toilets, traffic. */

const mapService = (path: string) => outside(`map/v3/${path}*`)
/**
 * Searches inside the map's region only, so a list entry or heading with the same name can't be
 * taken for the marker.
 */
const marker = (page: Page, name: string) => front(page).getByRole('region', { name: '地图' }).getByRole('button', { name })

test('a place is found by its address, and choosing it shows it on the map', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'executive_housekeeper/map', { address: '石桥镇桥头路9号' })
  await expect(marker(page, '石桥镇桥头路9号')).toBeVisible()
  await buttonWith(page, '石桥镇桥头路9号').first().click()
  // Choosing a place empties the list, so the marker checked next is all that still shows it.
  await expect(front(page).getByRole('listitem')).toHaveCount(0)
  await expect(marker(page, '石桥镇桥头路9号')).toBeVisible()
})

test('a failed place search can be retried, and malformed places are skipped', async ({ page }) => {
  await enter(page)
  await page.evaluate(() => window.phone!.permit('location', 'denied'))
  // Each request uses up one answer: the first search is refused, and the retry gets three places.
  // Only the one with a location can be listed.
  const answers = [
    { status: '0' },
    { status: '1', pois: [null, { name: '没有地方' }, { name: '茶馆', location: '119.98,31.01' }] },
  ]
  await page.route(mapService('place/text'), route => {
    const body = answers.shift()
    // The map service has another origin than the app, and this header permits the app to read the
    // answer.
    return route.fulfill({ headers: { 'Access-Control-Allow-Origin': '*' }, json: body })
  })
  await openHybrid(page, 'executive_housekeeper/map', { address: '茶馆' })
  await expect(page.getByRole('dialog')).toContainText('应用定位权限未开启')
  await tap(page, '取消')
  await expectTitle(page, '地图')
  await tap(page, '重试')
  await expect(front(page).getByRole('listitem')).toHaveCount(1)
  await expect(button(page, '重试')).toHaveCount(0)
})

test('a resident taps a toilet on the map, reads its details and address, and is shown the way', async ({ page }) => {
  await enter(page)
  // The first toilet's address arrives after the second one has been opened.
  let release = () => {}
  // `times: 1` limits the delay to the first address request, so the second toilet's address isn't
  // held up.
  await page.route(
    mapService('geocode/regeo'),
    async route => {
      // Hands `resolve` to the outer variable. Until the request gets here, `release` is an empty
      // function and calling it would do nothing.
      await new Promise<void>(resolve => (release = resolve))
      await route.fulfill({
        headers: { 'Access-Control-Allow-Origin': '*' },
        json: { status: '1', regeocode: { formatted_address: '另一条街' } },
      })
    },
    { times: 1 },
  )
  await openHybrid(page, 'executive_housekeeper/public_toilet')
  await marker(page, '钟楼街公厕').click()
  await expect(front(page).getByText('女蹲位数：5')).toBeVisible()
  // The key press shows that markers also work without a pointer.
  await marker(page, '市民广场公厕').press('Enter')
  await expect(front(page).getByText('男蹲位数：6')).toBeVisible()
  await expect(front(page).getByText(/^地址：.*市民大道/)).toBeVisible()
  release()
  const [map] = await Promise.all([page.waitForEvent('popup'), tap(page, '去这里')])
  await expect(map.getByRole('heading', { level: 2 })).toHaveText('市民广场公厕')
  // The late address belongs to the first toilet and must not appear in the details of the second.
  await expect(front(page).getByText('另一条街')).toHaveCount(0)

  await tap(page, '查看图片')
  await expect(page.getByRole('dialog', { name: '图片' })).toBeVisible()
  // One step back closes only the picture; the details stay open and need their own button.
  await back(page)
  await tap(page, '关闭')
  await expect(button(page, '去这里')).toHaveCount(0)

  // A toilet near the upper edge. Its details grow when the address arrives.
  await page.setViewportSize({ width: 360, height: 640 })
  await marker(page, '钟楼街公厕').click()
  // The address must have arrived before the heading is measured, because the details grow at that
  // moment. A ratio of 1 demands that the whole heading is visible.
  await expect(front(page).getByText(/^地址：.*钟楼街/)).toBeVisible()
  await expect(front(page).getByRole('heading', { name: '钟楼街公厕' })).toBeInViewport({ ratio: 1 })
})

test('toilets that failed to load can be retried', async ({ page }) => {
  await enter(page)
  await failRequests(page, 'home/toilet/toiletList')
  await openHybrid(page, 'executive_housekeeper/public_toilet')
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(marker(page, '钟楼街公厕')).toBeVisible()
})

test('malformed toilets do not break the others', async ({ page }) => {
  await enter(page)
  const place = { lat: '31.0119', lng: '119.9786' }
  await answer(page, 'home/toilet/toiletList', {
    success: true,
    data: [null, { name: '没有位置' }, { name: 7, ...place, man_squat: '0', urinal: null }],
  })
  await page.route(mapService('geocode/regeo'), route => route.abort())
  await openHybrid(page, 'executive_housekeeper/public_toilet')
  // The numeric name 7 becomes the label "7". With a count of '0', a null count and no address, no
  // labelled line may remain, hence no "：" at all.
  await marker(page, '7').click()
  await expect(button(page, '去这里')).toBeVisible()
  await expect(front(page).getByText('：')).toHaveCount(0)
})

test('the traffic map finds the position once the resident permits it, and returns to it after a move', async ({ page }) => {
  await enter(page)
  await page.evaluate(() => window.phone!.permit('location', 'denied'))
  await openHybrid(page, 'traffic/real_time_traffic')
  await expectTitle(page, '实时路况')
  // A locator is looked up anew at each use, so `me` can be declared before the position is on the
  // map.
  const me = front(page).getByAltText('我的位置')
  await tap(page, '定位')
  await expect(page.getByRole('dialog')).toContainText('应用定位权限未开启')
  await tap(page, '取消')
  await expect(me).toHaveCount(0)

  await page.evaluate(() => window.phone!.permit('location', 'granted'))
  await tap(page, '定位')
  await expect(me).toHaveCount(1)
  // The back button serves only as a distant point to drag to. `force` skips Playwright's checks
  // of whether the elements can be acted on.
  await front(page).getByRole('region', { name: '地图' }).dragTo(button(page, '返回'), { force: true })
  await expect(me).not.toBeInViewport()
  await tap(page, '定位')
  await expect(me).toBeInViewport()
  // Locating again must move the map to the existing mark, not add a second one.
  await expect(me).toHaveCount(1)
})
