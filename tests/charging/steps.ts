import type { Locator, Page } from '@playwright/test'
import { control, enter, expect, front, tap } from '../city'

/** Opens the charging section's tab "我的" for a resident with a linked account. */
export async function openChargeTab(page: Page) {
  const { username } = await enter(page, undefined, { jk_certification: '1' })
  await tap(page, '电动Quistel')
  await tabOf(page, '首页')
  await tap(page, '我的')
  return username
}

export async function enterKeys(page: Page, keys: string, then: string) {
  for (const key of keys) await tap(page, key)
  await tap(page, then)
}

/** The charging operator's data of a resident. */
export const knownOf = (page: Page, username: string) => control(page, 'chargers', { username })

export const chargeServer = `http://city.localhost:${process.env.PORT}/charging/`

export const tabOf = (page: Page, name: string) =>
  expect(front(page).getByRole('button', { name, exact: true })).toHaveAttribute('aria-current', 'page')

/** Keeps a finger on the element while `meanwhile` runs. */
export async function rest(page: Page, on: Locator, meanwhile: () => Promise<unknown>) {
  // It may still be moving.
  await on.click({ trial: true })
  const finger = await page.context().newCDPSession(page)
  const { x, y, width, height } = (await on.boundingBox())!
  const point = { x: x + width / 2, y: y + height / 2 }
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] })
  await meanwhile()
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
