import type { Page } from '@playwright/test'
import { enter, expect, tap } from '../city'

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
