/*
 * Checks the app's service worker with real downloads: opening without a network, and replacing
 * the app by a newer version. `update` brings a resident as far as accepting the offer, and the
 * tests go on with a good, an unsigned or a failing package. `workerReady` has to come before the
 * network is cut or an update is accepted, because the worker does that work.
 */
import type { Page } from '@playwright/test'
import { answer, button, enter, expect, openLink, front, outside, buttonWith, tap, test, expectToast } from '../city'

test.use({ serviceWorkers: 'allow' })
/** Only a build has a service worker, and `LIVE` tests the sources. */
test.skip(!!process.env.LIVE)
/** On a busy machine the browser takes half a minute to store all files of the app. */
test.describe.configure({ timeout: 120_000 })

const packageAddress = outside('phone/package')
/**
 * Reads the version from the page that is running, so a package that is merely downloaded doesn't
 * count.
 */
const version = (page: Page) => page.evaluate(() => document.documentElement.dataset.version)
const openAbout = (page: Page) => openLink(page, 'hybrid/html/pages/my/seting-4.html')
/**
 * The controller stays null until a worker has taken over this page. The timeout 0 removes the
 * limit of this wait, so only that of the test applies.
 */
const workerReady = (page: Page) => page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 0 })

/** Signs a resident in, and accepts the update that the server offers. */
async function update(page: Page) {
  await answer(page, 'home/Version/index', { aversion: '3.999', aurl: packageAddress, content: '打开更快' })
  await enter(page)
  await expect(page.getByRole('dialog')).toContainText('打开更快')
  await workerReady(page)
  await tap(page, '确定')
}

test('after the first visit the app opens without a network', async ({ page, context }) => {
  await page.goto('/')
  await workerReady(page)
  await context.setOffline(true)
  await page.reload()
  // A tap that gets a response shows that the scripts came from the store too, and not just the
  // page.
  await tap(page, '登录')
  await expect(page.getByText('请先阅读并同意用户协议和隐私政策')).toBeVisible()
})

test('a newer version is downloaded, runs after the restart, and opens without a network', async ({ page, context }) => {
  await update(page)
  await expect(page.getByText('应用资源更新完成!')).toBeVisible({ timeout: 60_000 })
  const versionBefore = await version(page)
  // Confirming restarts the app, and the guide appears because the version has changed.
  await tap(page, '确定')
  await expect(front(page).getByRole('heading', { name: '你好，Quistel' })).toBeVisible({ timeout: 30_000 })
  const versionAfter = await version(page)
  expect(versionAfter).not.toBe(versionBefore)
  await openAbout(page)
  await expect(front(page).getByText(`MorvaneV${versionAfter}`)).toBeVisible()

  await context.setOffline(true)
  await page.reload()
  await expect(button(page, '登录')).toBeVisible()
  expect(await version(page)).toBe(versionAfter)
})

test('an update that isn’t signed, or whose download fails, changes nothing and says why', async ({ page }) => {
  // Serves 4096 letters in place of a package, so the check of the signature has to refuse it.
  await page.route(packageAddress, route =>
    route.fulfill({ body: 'A'.repeat(4096), headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  await update(page)
  await expect(page.getByRole('dialog')).toContainText('安装wgt文件失败[signature]:')
  await tap(page, '确定')

  // Playwright asks the latest matching rule first, so this one replaces the letters above.
  await page.route(packageAddress, route => route.abort())
  await openAbout(page)
  await tap(page, '下载新版本')
  await expectToast(page, '下载wgt失败！')
  const versionBefore = await version(page)
  // Something half installed would come to light at a restart, so the version is compared across
  // one.
  await page.reload()
  // The advert shows, so the app has started.
  await expect(buttonWith(page, '关闭')).toBeVisible()
  expect(await version(page)).toBe(versionBefore)
})
