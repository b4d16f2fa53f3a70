import type { Page } from '@playwright/test'
import { enter, expect, tap } from '../city'

/** Signs in a new resident with the initial data of `like`, and opens the tab "我的". */
export async function openTab(page: Page, like?: string, known?: Record<string, string>) {
  const user = await enter(page, like, known)
  await tap(page, '我的')
  await expect(page.getByText('加载中')).toBeHidden()
  return user
}
