/*
 * Checks the care worker's pages for elders, visits and statistics in a browser. Most tests reach
 * them through `openCareHome` and read the visible list through `people`; expected names and
 * counts come from the sandbox's initial data where they aren't written out. Requests are
 * recorded, held, failed or answered by hand, so a test decides what the page receives. That has
 * to be set up before the tap or pull that sends the request.
 */
import type { Page } from '@playwright/test'
import { initialCareBook } from '../../sandbox/areas/care/book'
import {
  answer,
  back,
  button,
  enter,
  expect,
  front,
  holdRequests,
  mainServer,
  pull,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { careWorker } from './visiting'

const { elders, visits } = initialCareBook()
/**
 * Only the years are compared, so in 2026 somebody born in 1926 counts (2026 - 1926 = 100) even
 * before their birthday.
 */
const centenarians = elders.filter(({ lrcsny }) => new Date().getFullYear() - Number(lrcsny!.slice(0, 4)) >= 100)

async function openCareHome(page: Page, tab: string) {
  await enter(page, careWorker)
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/IndexMenu'))
  await tap(page, tab)
}
const people = (page: Page) => front(page).getByRole('article').getByRole('button').filter({ visible: true })
/**
 * Takes the last match of the option's text, as the same words may stand elsewhere on the page.
 * Waits until the dialog has gone, because it could catch the next tap.
 */
const choose = async (page: Page, filter: string, option: string) => {
  await buttonWith(page, filter).locator('visible=true').click()
  await front(page).getByText(option, { exact: true }).last().click()
  await tap(page, '确认')
  await expect(front(page).getByRole('dialog')).toHaveCount(0)
}

test('elders can be filtered by ability and service status, and pulling the list down keeps the filters', async ({ page }) => {
  // Each list request becomes five values in the order of `names`, with '-' for a missing
  // parameter: '1 0 - 3 1' is page 1, type 0, no region_id, shzlnl_code 3 and suspend 1.
  const requests: string[] = []
  page.on('request', request => {
    const { href, searchParams } = new URL(request.url())
    const names = ['page', 'type', 'region_id', 'shzlnl_code', 'suspend']
    if (href.startsWith(`${mainServer}zhyl/service/agedList`))
      requests.push(names.map(name => searchParams.get(name) ?? '-').join(' '))
  })
  await openCareHome(page, '长者信息')
  await choose(page, '服务状态', '暂停')
  await expect(people(page)).toHaveText(['孟春梅'])
  await choose(page, '能力筛选', '完全不能自理')
  await expect.poll(() => requests.at(-1)).toBe('1 0 - 3 1')
  // Only requests after this count are compared, so the pull itself has to send the filters again.
  const before = requests.length
  await pull(page, 400)
  await expect.poll(() => requests.slice(before)).toEqual(['1 0 - 3 1'])

  await buttonWith(page, '百岁长者').click()
  await expect(people(page)).toHaveText(centenarians.map(({ xm }) => xm))
  // The special group replaces both filters: type is now 2, and shzlnl_code and suspend are gone.
  expect(requests.at(-1)).toBe('1 2 - - -')
  await choose(page, '服务状态', '正常')
  // A pull above the list reloads the whole page, without filters.
  await pull(page, 80)
  await expect.poll(() => requests.at(-1)).toBe('1 2 - - -')
  await expect(buttonWith(page, '百岁长者')).toHaveAttribute('aria-pressed', 'true')
})

test('a retry reloads the list and the failed filters above it, and a failing new filter empties the list', async ({ page }) => {
  // This fails the counts above the list too, which then show '--' for the number. The path used
  // further down is narrowed to the list.
  await failRequests(page, 'zhyl/service/aged')
  await openCareHome(page, '长者信息')
  await tap(page, '重试')
  await expect(buttonWith(page, '--人 所有长者')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(buttonWith(page, `${elders.length}人 所有长者`)).toBeVisible()
  await expect(people(page).first()).toBeVisible()
  await failRequests(page, 'zhyl/service/agedList')
  await choose(page, '服务状态', '暂停')
  await expect(button(page, '重试')).toBeVisible()
  // Elders left over from the unfiltered list would look like results of the new filter.
  await expect(people(page)).toHaveCount(0)
})

test('an elder can be found by name, with address and earlier visits', async ({ page }) => {
  const { elder } = visits[0]
  await openCareHome(page, '长者信息')
  await tap(page, '请输入长者姓名')
  const search = async (name: string) => {
    await type(page, '请输入长者姓名', name)
    await tap(page, '搜索')
  }
  await search(elder.xm)
  await expect(people(page)).toHaveText([elder.xm])
  await search('')
  await expectToast(page, '请输入有效的搜索信息')
  await expect(people(page)).toHaveCount(0)

  // Holding the answer lets a second search start, by Enter, before the first has ended.
  const release = await holdRequests(page, 'zhyl/service/agedList')
  await search(elder.xm)
  await page.keyboard.press('Enter')
  release()
  // Playwright refuses to click a locator with several matches, so this also fails if the two
  // searches list the elder twice.
  await people(page).click()
  await expectTitle(page, '长者信息')
  await tap(page, '查看位置')
  await expect(front(page).getByAltText('服务地址')).toBeInViewport()
  await back(page)
  await tap(page, '服务历史')
  await people(page).first().click()
  await expectTitle(page, '查看服务')
  // The history is loaded again on return. A null entry has to be skipped, and a number in place
  // of a name is shown as text.
  await answer(page, 'zhyl/service/serviceLog', { error_code: 0, data: { list: [null, { id: 1, xm: 5, sj: null }] } })
  await back(page)
  await expect(people(page)).toHaveText(['5'])
})

test('an elder whom nobody has visited has no place on the map', async ({ page }) => {
  await enter(page, careWorker)
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/senior/oldInfo', { param: { id: 1, xm: '叶素芬' } }))
  await expect(front(page).getByText('年龄：', { exact: true })).toBeVisible()
  await tap(page, '查看位置')
  await expectToast(page, '暂不可查看位置')
  // Opens the map directly with coordinates that aren't numbers, which has to end in the same
  // message.
  await page.evaluate(() => window.phone!.open('/pages/oldage_care/senior/oldAddress', { latitude: 'north', longitude: '' }))
  await expectTitle(page, '查看位置')
  await expectToast(page, '暂不可查看位置')
})

test('the indicator of a slow pull-down disappears when the worker changes the tab', async ({ page }) => {
  await openCareHome(page, '工时统计')
  // The request is never released, so only the change of the tab can remove the indicator.
  await holdRequests(page, 'zhyl/service/statistics')
  await pull(page, 200)
  const indicator = page.getByRole('status', { name: '正在刷新...' })
  await expect(indicator).toBeVisible()
  await tap(page, '长者信息')
  await expect(indicator).toHaveCount(0)
})

test('the statistics stay on the screen if a reload is refused', async ({ page }) => {
  // Most figures are left out on purpose: a missing one shows its unit without a number, while a
  // real zero shows as '0次'.
  await answer(page, 'zhyl/service/statistics', { error_code: 0, data: { this_month_times: 12, last_month_times_invalid: 0 } })
  await openCareHome(page, '工时统计')
  const figures = front(page).locator('dd:visible')
  await expect(figures.first()).toHaveText('12次')
  await expect(figures.nth(1)).toHaveText('分钟')
  await expect(figures.nth(4)).toHaveText('0次')
  await answer(page, 'zhyl/service/statistics', { error_code: 40000, error_msg: '统计正在更新' })
  await pull(page, 200)
  await expectToast(page, '统计正在更新')
  await expect(figures.first()).toHaveText('12次')
})
