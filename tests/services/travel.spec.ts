/*
 * Checks the list of towns and the visitors' guide, both of which end at a place on the map. The
 * tests move between app pages, framed web pages and dialogs, so each step names where it looks:
 * `framed` for web content, `front` for the app's page, `dialog` for questions. A dialog is
 * answered before the next button is clicked, because it would lie over the page.
 */
import type { Page } from '@playwright/test'
import { button, enter, expect, framed, front, openHybrid, buttonWith, tap, tapFramed, test, expectTitle } from '../city'

/** The city's towns, and its guide for visitors. */

const dialog = (page: Page) => page.getByRole('dialog')
/**
 * Looks inside the map's region, so the same name elsewhere on the page doesn't count.
 */
const onMap = (page: Page, name: string) => front(page).getByRole('region', { name: '地图' }).getByRole('button', { name })

test('only one town is expanded at a time; its office can be called and shown on the map', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'executive_housekeeper/QSzone')
  const villages = (town: string) => button(page, `${town}的村和社区`)
  await villages('石桥镇').click()
  await expect(front(page).getByText('桥东村')).toBeVisible()
  await villages('澄湾街道').click()
  // Opening the second town has closed the first, whose villages leave the page altogether.
  await expect(front(page).getByText('桥东村')).toHaveCount(0)
  await expect(villages('石桥镇')).toHaveAttribute('aria-expanded', 'false')
  // A second click on the same town closes it, so it is possible that no town is expanded.
  await villages('澄湾街道').click()
  await expect(villages('澄湾街道')).toHaveAttribute('aria-expanded', 'false')

  await tap(page, '澄湾街道')
  await expectTitle(page, '街道详情')
  await buttonWith(page, '联系电话').click()
  await expect(dialog(page)).toContainText('确定拨打电话：0380-5553011吗？')
  await tap(page, '取消')
  await buttonWith(page, '办公地点').click()
  await expect(onMap(page, '澄湾街道')).toBeVisible()
})

test('the travel guide opens web pages, from which sights open in the app', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'travel/travel_index')
  await tap(page, '走进Quistel')
  await expect(framed(page).getByText('芦荡')).toBeVisible()
  await tap(page, '关闭')

  await tap(page, '游在Quistel')
  // The tap happens inside the web page, but the title checked next is that of an app page.
  await tapFramed(page, '松岚观星台')
  await expectTitle(page, '松岚观星台')
  await buttonWith(page, '联系方式').click()
  await expect(dialog(page)).toContainText('您是否确定要拨打电话？')
  await tap(page, '退出')
  await buttonWith(page, '地址').click()
  await expect(dialog(page)).toContainText('您是否要查看该地点？')
  await tap(page, '查看')
  await expect(onMap(page, '松岚观星台')).toBeVisible()
})
