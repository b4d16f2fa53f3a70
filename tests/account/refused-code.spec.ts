import { cameraSees } from '../camera'
import { closeAlert, enter, expect, openLink, test } from '../city'

test.use(cameraSees('http://%'))

test('a code that leads nowhere is refused once, even if the message stays open for a while', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/address_list/scan_qr.html')
  const message = page.getByRole('dialog').getByText('二维码不正确')
  await expect(message).toBeVisible()
  // After a second without the code, the scanner would take it for a new one.
  await page.waitForTimeout(2000)
  await closeAlert(page, '二维码不正确')
  await page.waitForTimeout(1000)
  await expect(message).toHaveCount(0)
})
