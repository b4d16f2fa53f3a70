import type { Page } from '@playwright/test'
import { enter, expect, tap } from '../city'

/** Signs in a new resident with the initial data of `like`, and opens the tab "我的". The app's store also gets `stored`. */
export async function enterMyTab(page: Page, like?: string, stored?: Record<string, string>) {
  const user = await enter(page, like, stored)
  await tap(page, '我的')
  await expect(page.getByText('加载中')).toBeHidden()
  return user
}
