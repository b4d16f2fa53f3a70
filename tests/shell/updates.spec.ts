import type { Page } from '@playwright/test'
import { answer, button, enter, expect, follow, front, outside, row, tap, test, told } from '../city'

test.use({ serviceWorkers: 'allow' })
/** The service worker serves what was installed, and only a build has one. */
test.skip(!!process.env.LIVE)
/** Beside a full load the browser takes half a minute to keep the whole package. */
test.describe.configure({ timeout: 120_000 })

const offered = outside('phone/package')
const version = (page: Page) => page.evaluate(() => document.documentElement.dataset.version)
const about = (page: Page) => follow(page, 'hybrid/html/pages/my/seting-4.html')
const installed = (page: Page) => page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 0 })

/** Enters, and accepts the update that the server offers. */
async function update(page: Page) {
  await answer(page, 'home/Version/index', { aversion: '3.999', aurl: offered, content: '打开更快' })
  await enter(page)
  await expect(page.getByRole('dialog')).toContainText('打开更快')
  await installed(page)
  await tap(page, '确定')
}

test('after the first visit the app opens without a network', async ({ page, context }) => {
  await page.goto('/')
  await installed(page)
  await context.setOffline(true)
  await page.reload()
  await tap(page, '登录')
  await expect(page.getByText('请先阅读并同意用户协议和隐私政策')).toBeVisible()
})

test('a newer version is downloaded, runs after the restart, and goes on without a network', async ({ page, context }) => {
  await update(page)
  await expect(page.getByText('应用资源更新完成!')).toBeVisible({ timeout: 60_000 })
  const before = await version(page)
  await tap(page, '确定')
  await expect(front(page).getByRole('heading', { name: '你好，Quistel' })).toBeVisible({ timeout: 30_000 })
  const after = await version(page)
  expect(after).not.toBe(before)
  await about(page)
  await expect(front(page).getByText(`MorvaneV${after}`)).toBeVisible()

  await context.setOffline(true)
  await page.reload()
  await expect(button(page, '登录')).toBeVisible()
  expect(await version(page)).toBe(after)
})

test('a newer version that is not signed or breaks off changes nothing, and says so', async ({ page }) => {
  await page.route(offered, route => route.fulfill({ body: 'A'.repeat(4096), headers: { 'Access-Control-Allow-Origin': '*' } }))
  await update(page)
  await expect(page.getByRole('dialog')).toContainText('安装wgt文件失败[signature]:')
  await tap(page, '确定')

  await page.route(offered, route => route.abort())
  await about(page)
  await tap(page, '下载新版本')
  await told(page, '下载wgt失败！')
  const before = await version(page)
  await page.reload()
  await expect(row(page, '关闭')).toBeVisible()
  expect(await version(page)).toBe(before)
})
