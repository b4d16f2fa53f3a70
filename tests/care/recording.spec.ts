/*
 * Drives the workbench's recording page with Chromium's fake media device instead of a real
 * microphone, then checks the type, length and playback of the recording that results.
 */
import config from '../../playwright.config'
import { expect, tap, test } from '../city'

/**
 * `test.use` replaces `launchOptions` as a whole, so the configured options and their `args` are
 * copied in.
 */
const { launchOptions } = config.use!
test.use({
  permissions: ['microphone'],
  launchOptions: { ...launchOptions, args: [...launchOptions!.args!, '--use-fake-device-for-media-stream'] },
})

test('what the microphone hears becomes an MP3 of the same length, which can be listened to', async ({ page }) => {
  await page.goto('/tests/workbench/index.html?Recording')
  await tap(page, 'Record')
  await expect(page.getByRole('status').getByText('Recording')).toBeVisible({ timeout: 20_000 })
  const startedAt = Date.now()
  await page.waitForTimeout(2500)
  await tap(page, 'Stop')
  // Measured after the stop, so it bounds the length from above: with 2.6 seconds measured, `max`
  // must lie between 1.5 and 3.6.
  const seconds = (Date.now() - startedAt) / 1000
  await expect(page.getByText('audio/mpeg')).toBeVisible({ timeout: 20_000 })
  const progress = page.getByRole('slider', { name: '播放进度' })
  await expect(progress).toBeEnabled()
  expect(Number(await progress.getAttribute('max'))).toBeGreaterThan(1.5)
  expect(Number(await progress.getAttribute('max'))).toBeLessThan(seconds + 1)

  await tap(page, '播放录音')
  await expect.poll(() => page.locator('audio').evaluate((sound: HTMLAudioElement) => sound.ended)).toBe(true)
  await expect(page.getByRole('button', { name: '播放录音' })).toBeVisible()
  await expect(progress).toHaveValue('0')
})
