/*
 * Checks that a single online visit lets the app reload and respond offline.
 */
import { expect, test } from '@playwright/test'

test.use({ serviceWorkers: 'allow' })

test('after the first visit the app opens without a network', async ({ page, context }) => {
  await page.goto('/')
  // Until a service worker controls the page, an offline reload would find nothing.
  await page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 20_000 })
  await context.setOffline(true)
  await page.reload()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('请先阅读并同意用户协议和隐私政策')).toBeVisible()
})
