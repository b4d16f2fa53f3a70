import type { Locator, Page } from '@playwright/test'
import { control, enter, expect, front, tap } from '../city'

/** Opens the tab "我的" of the charging section, for a certified resident whose charging account is linked on this phone. */
export async function openMyCharging(page: Page) {
  const { username } = await enter(page, undefined, { jk_certification: '1' })
  await tap(page, '电动Quistel')
  await expectChargeTab(page, '首页')
  await tap(page, '我的')
  return username
}

export async function enterKeys(page: Page, keys: string, confirm: string) {
  for (const key of keys) await tap(page, key)
  await tap(page, confirm)
}

/** What the charging operator has stored of a resident. */
export const accountOf = (page: Page, username: string) => control(page, 'chargers', { username })

export const chargeServer = `http://city.localhost:${process.env.PORT}/charging/`

/** Expects that this tab of the charging section is selected. */
export const expectChargeTab = (page: Page, name: string) =>
  expect(front(page).getByRole('button', { name, exact: true })).toHaveAttribute('aria-current', 'page')

/** Keeps a finger on the element while `meanwhile` runs. */
export async function holdFinger(page: Page, target: Locator, meanwhile: () => Promise<unknown>) {
  // The element may still be moving.
  await target.click({ trial: true })
  const finger = await page.context().newCDPSession(page)
  const { x, y, width, height } = (await target.boundingBox())!
  const point = { x: x + width / 2, y: y + height / 2 }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] })
  await meanwhile()
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
