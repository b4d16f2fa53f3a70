/*
 * Browser tests of the scanner, which reads codes from the camera or from a chosen picture. The
 * camera is set for all tests here and sees the address of a shop with words before it, so the
 * scanner finds a code as soon as it may film. Tests that need it idle block the permission first,
 * and chooseCode then supplies pictures instead.
 */
import type { Page } from '@playwright/test'
import { renderSVG } from 'uqr'
import { cameraSees, chooseCode } from '../camera'
import { closeAlert, enter, expect, openLink, framed, front, outside, tap, test, expectTitle } from '../city'

const shop = outside('shop/index.html')

test.use(cameraSees(`扫码看茶舍：${shop}`))

const openScanner = (page: Page) => openLink(page, 'pages/address_list/scan_qr.html')

const cameraView = (page: Page) => page.locator('.code-scanner video')
/**
 * True only while the video has a stream that is still running. A missing stream and a stopped one
 * both count as not filming, but the video element itself must exist.
 */
const isFilming = (page: Page) =>
  cameraView(page).evaluate((video: HTMLVideoElement) => !!(video.srcObject as MediaStream | null)?.active)

test('the camera reads a code, and pauses while the page of the code shows', async ({ page }) => {
  await enter(page)
  await openScanner(page)
  await expectTitle(page, '扫描结果')
  await expect(framed(page).getByText('桂花红茶礼盒')).toBeVisible()
  await expect.poll(() => isFilming(page)).toBe(false)

  // The camera still sees the code, but doesn't open its page again.
  await tap(page, '返回')
  await expect.poll(() => isFilming(page)).toBe(true)
  // Gives the running camera time to read the same code again. Without the wait, the title would
  // be checked before a repeated opening could happen.
  await page.waitForTimeout(2000)
  await expectTitle(page, '扫一扫')
  await tap(page, '返回')
  await expect(cameraView(page)).toHaveCount(0)
})

test('a camera that was blocked runs once it is allowed', async ({ page }) => {
  await enter(page)
  await page.evaluate(() => window.phone!.permit('camera', 'blocked'))
  await openScanner(page)
  await expect(page.getByRole('dialog')).toContainText('应用相机权限未开启')
  await tap(page, '取消')
  await expect(front(page).getByText('相机权限未开启')).toBeVisible()

  await tap(page, '重试')
  const settings = page.waitForEvent('popup')
  await tap(page, '立即开启')
  await (await settings).close()
  await page.evaluate(() => window.phone!.leave())
  // No tap follows this call, so the return to the app alone must get the scanner to try the
  // camera again.
  await page.evaluate(() => window.phone!.comeBack())
  await expectTitle(page, '扫描结果')
})

/**
 * opens marks codes that lead to the shop; the others must be refused. staysOpen marks the refusal
 * after which the scanner remains. The scripts and the markup would set the title to 1 if they
 * ran, which the end of the test checks.
 */
const codes = [
  { content: 'a web address in capitals', text: shop.replace('http', 'HTTP'), opens: true },
  { content: 'words after a web address', text: `${shop} 欢迎光临`, opens: true },
  { content: 'a script before a web address', text: `javascript:document.title=1//${shop}`, opens: true },
  { content: 'a script', text: 'javascript:document.title=1' },
  { content: 'markup', text: '<img src=x onerror="document.title=1">' },
  { content: 'a web address that leads nowhere', text: 'http://%', staysOpen: true },
  { content: 'a number', text: '13800000001' },
]

test('a code in a picture opens nothing but web pages', async ({ page }) => {
  await enter(page)
  await page.evaluate(() => window.phone!.permit('camera', 'blocked'))
  const openWithoutCamera = async () => {
    await openScanner(page)
    await tap(page, '取消')
  }

  await openWithoutCamera()
  await chooseCode(
    page,
    '<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100"><circle cx="50" cy="50" r="40"/></svg>',
  )
  await closeAlert(page, '扫描图片失败，请重试')
  for (const { content, text, opens, staysOpen } of codes)
    await test.step(content, async () => {
      await chooseCode(page, renderSVG(text))
      if (opens) {
        await expectTitle(page, '扫描结果')
        await expect(framed(page).getByText('桂花红茶礼盒')).toBeVisible()
        await tap(page, '返回')
      } else {
        await closeAlert(page, '二维码不正确')
        // Ends this step only; the next picture is chosen in the same scanner. After the other
        // refusals the scanner has closed and must be opened again.
        if (staysOpen) return expect(cameraView(page)).toHaveCount(1)
        await expect(cameraView(page)).toHaveCount(0)
        await openWithoutCamera()
      }
    })
  expect(await page.title()).not.toBe('1')
})
