import type { Page } from '@playwright/test'
import { button, buttonWith, enter, expect, front, tap } from '../city'

/**
 * Signs in a new resident with the initial data of `like`, and opens the tab "我的". The app's store also gets `stored`.
 *
 * Without `like` the resident has a wallet, orders, messages and favourites. 13800000002 is new in the city, 13800000003 a care
 * worker, and 20260004 has no phone number.
 */
export async function enterMyTab(page: Page, like?: string, stored?: Record<string, string>) {
  const user = await enter(page, like, stored)
  await tap(page, '我的')
  await expect(page.getByText('加载中')).toBeHidden()
  return user
}

/** Opens two pages over the tab "我的". Returns the back arrow of the upper one, and a place on it. */
export async function reachBackArrow(page: Page) {
  await enterMyTab(page)
  await tap(page, '设置')
  await buttonWith(page, '消息提示').click()
  await expect(front(page).getByText('震动')).toBeVisible()
  const arrow = button(page, '返回')
  await arrow.click({ trial: true })
  const { x, y } = (await arrow.boundingBox())!
  return { arrow, x: x + 20, y: y + 20 }
}
