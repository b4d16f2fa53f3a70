/*
 * Reads charger codes through a simulated camera or from pictures of the album, and checks which
 * texts count as a charger's number. Where the album is tested, the camera is blocked first and
 * the question about it cancelled. The last test delays the decoder to see where a late result is
 * shown.
 */
import { renderSVG } from 'uqr'
import { cameraSees, chooseCode } from '../camera'
import {
  back,
  holdRequests,
  enter,
  expect,
  front,
  failRequests,
  openLink,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { chargeServer, expectChargeTab } from './steps'

test.use(cameraSees('hlht://8601180101.QT7R2KX4P/'))

test('scanning opens the charger, also after an attempt without an answer', async ({ page }) => {
  await enter(page, undefined, { jk_certification: '1' })
  await page.evaluate(() => window.phone!.open('/pages/electric/tabbar'))
  await expectChargeTab(page, '首页')
  // Only the lookup of the charger fails, not the scan. Once requests work again, the charger
  // opens without another tap.
  await failRequests(page, `${chargeServer}pile/terminal`)
  await tap(page, '扫码充电')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  await expectTitle(page, '终端详情')
  await expect(front(page)).toContainText('8601180101')
  await back(page)
  await expectChargeTab(page, '首页')
})

test('a code without a charger’s number keeps the number that was typed into a fault report', async ({ page }) => {
  await enter(page)
  await page.evaluate(() => window.phone!.permit('camera', 'blocked'))
  await page.evaluate(() => window.phone!.open('/pages/electric/e_map/repair'))
  await type(page, '请输入终端号', '8601180202')
  await tap(page, '立即扫码')
  await tap(page, '取消')
  // In the address of a charger, its number is `gun`, not `id`.
  for (const text of ['https://weixin.example/r/86011802', 'https://charging.example/pile?id=8601180101']) {
    // The first text ends in only eight digits, and the second has a full number under the wrong
    // name. Both are refused and the scanner stays open for the next picture.
    await chooseCode(page, renderSVG(text))
    await expectToast(page, '充电桩编号有误，请重新上传')
  }
  await back(page)
  await expect(front(page).getByPlaceholder('请输入终端号', { exact: true })).toHaveValue('8601180202')
})

test('a code can be read from a picture of the album; a picture without one is refused', async ({ page }) => {
  await enter(page)
  await page.evaluate(() => window.phone!.permit('camera', 'blocked'))
  await page.evaluate(() => window.phone!.open('/pages/electric/e_scan/scanPage'))
  await tap(page, '取消')
  // A picture without a code and a code without a valid number give different messages. The nine
  // digits of 860118010 are read, but are one too few.
  await chooseCode(page, '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><circle cx="4" cy="4" r="3"/></svg>')
  await expectToast(page, '识别失败，请重新上传')
  await chooseCode(page, renderSVG('860118010'))
  await expectToast(page, '充电桩编号有误，请重新上传')
  await chooseCode(page, renderSVG('https://charging.example/pile?gun=8601180202'))
  await expectTitle(page, '终端详情')
})

test('a picture that is still being read when another page opens is judged once the scanner is in front again', async ({
  page,
}) => {
  await enter(page)
  await page.evaluate(() => window.phone!.permit('camera', 'blocked'))
  // The decoder is a WebAssembly file. Holding it back before the picture is chosen keeps the
  // reading unfinished until `release` is called.
  const release = await holdRequests(page, '*.wasm')
  await page.evaluate(() => window.phone!.open('/pages/electric/e_scan/scanPage'))
  await tap(page, '取消')
  await chooseCode(page, '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><circle cx="4" cy="4" r="3"/></svg>')
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  release()
  await expect(page.getByText('二维码识别中')).toHaveCount(0)
  // The reading is over by now, but its failure must not appear over a page that has nothing to do
  // with it.
  await expect(page.getByRole('alert')).toHaveCount(0)
  await back(page)
  await expectToast(page, '识别失败，请重新上传')
})
