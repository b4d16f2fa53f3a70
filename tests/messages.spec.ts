/*
 * Walks through the message centre, the older message page and the list of favourites, with some
 * server answers replaced on the way. Most tests open the centre, enter a category and return,
 * because the count on a category's button shows whether reading or muting had an effect. A
 * replaced answer stays in force until page.unrouteAll(), so the order of refusals, resets and
 * real requests matters in each test.
 */
import type { Page } from '@playwright/test'
import { answer, enter, expect, follow, mainServer, silence, test, told } from './city'

async function openCentre(page: Page) {
  await enter(page)
  await page.getByRole('button', { name: '消息' }).click()
  await expect(page.getByRole('heading', { name: '消息' })).toBeVisible()
}

/**
 * The name matches as a part of the button's text, so a category is found whether or not a count
 * precedes its title.
 */
const category = (page: Page, title: string) => page.getByRole('button', { name: title })
/**
 * Pages opened on top of each other can each have this button, so the last one in the document is
 * taken.
 */
const back = (page: Page) => page.getByRole('button', { name: '返回' }).last().click()

test('a resident reads the notices of a category page by page, and they no longer count as new', async ({ page }) => {
  await openCentre(page)
  // The text starts with the count, here 3, followed by the title and the latest notice. Once the
  // notices are read, the text must start with the title itself.
  await expect(category(page, '交易提醒')).toHaveText(/^3交易提醒支出成功提醒/)
  // Puts a notice into the phone's own list, so that the empty list further down proves that
  // opening the category cleared it.
  await page.evaluate(() => window.phone!.notices.push({ title: '', text: '', payload: {} }))
  await category(page, '交易提醒').click()

  const deals = page.getByRole('article')
  await expect(deals.first()).toContainText('¥68.00')
  // One scroll may load just one more page of the list, so scrolling and counting repeat until 11
  // notices are there. The short inner timeout leaves time for further rounds.
  await expect(async () => {
    await deals.last().scrollIntoViewIfNeeded()
    await expect(deals).toHaveCount(11, { timeout: 500 })
  }).toPass()
  await expect(page.getByText('没有更多数据了')).toBeVisible()
  expect(await page.evaluate(() => window.phone!.notices)).toEqual([])

  await deals.first().getByRole('button', { name: '查看详情' }).click()
  await expect(page.getByRole('dialog')).toContainText('请先更新版本')
  await page.getByRole('button', { name: '暂不更新' }).click()
  await back(page)
  await expect(category(page, '交易提醒')).toHaveText(/^交易提醒/)
})

test('do not disturb goes back where the server refuses it, and turns counts into dots', async ({ page }) => {
  await openCentre(page)
  await category(page, '物流信息').click()
  await page.getByRole('button', { name: '消息通知管理' }).click()
  const muted = page.getByRole('switch', { name: '消息免打扰' })
  // First the server refuses with a message of its own, then it doesn't answer at all. In both
  // cases the switch must return to off.
  await answer(page, 'my/DealNotify/switchNotify', { error_code: 40000, error_msg: '设置暂不可用' })
  await muted.click()
  await told(page, '设置暂不可用')
  await expect(muted).not.toBeChecked()
  await silence(page, 'my/DealNotify/switchNotify')
  await muted.click()
  await told(page, '网络超时，请检查网络！')
  await expect(muted).not.toBeChecked()

  await page.unrouteAll()
  await muted.click()
  await expect(muted).toBeChecked()
  // Leaving the settings and opening them again shows that the choice was kept and is not just the
  // position of the switch.
  await back(page)
  await page.getByRole('button', { name: '消息通知管理' }).click()
  await expect(muted).toBeChecked()
  await back(page)
  await back(page)

  // Both categories have new notices, 7 and 9, but only logistics is muted by its status of 1.
  await answer(page, 'my/DealNotify/info', { error_code: 0, data: { logistics_count: 7, logistics_status: 1, service_count: 9 } })
  // Makes the centre ask for the counts again.
  await page.evaluate(() => window.phone!.push({ type: 2, title: '新消息' }))
  // Comes before the check for 7: once the 9 shows, the new counts have arrived, and a 7 that
  // doesn't show is really hidden.
  await expect(category(page, '服务通知')).toContainText('9')
  await expect(category(page, '物流信息')).not.toContainText('7')
  await expect(category(page, '物流信息').getByAltText('消息免打扰')).toBeVisible()
})

test('notices that are hostile, unreadable or refused harm nothing', async ({ page }) => {
  await openCentre(page)
  // If this were inserted as HTML, the image would fail to load and its handler would set
  // window.hurt.
  const hostile = '<img src=x onerror="window.hurt = 1">'
  await answer(page, 'my/DealNotify/getServiceMessages', { error_code: 40000, error_msg: '消息正在整理' })
  await category(page, '服务通知').click()
  await told(page, '消息正在整理')
  await page.unrouteAll()
  // Two damaged notices: one without a time, the other with a time that is no date and with
  // details that are not valid JSON. Each must still show as an entry.
  await answer(page, 'my/DealNotify/getServiceMessages', {
    error_code: 0,
    data: [
      { type: 2, create_time: null, service_info: JSON.stringify({ businessName: hostile }) },
      { type: 1, create_time: 'soon', service_info: '{' },
    ],
  })
  await page.getByRole('button', { name: '重试' }).click()
  await expect(page.getByText(`${hostile}办理成功`)).toBeVisible()
  await expect(page.getByRole('article').last()).toContainText('退款状态有误')
  expect(await page.evaluate(() => 'hurt' in window)).toBe(false)
})

test('the older message page shows lists of the city and of the app in its tabs, and closes from each', async ({ page }) => {
  await enter(page)
  await follow(page, 'pages/my/message_index.html')
  await expect(page.frameLocator('iframe:visible').getByText('还没有人评论您的帖子。')).toBeVisible()
  await page.getByRole('tab', { name: '通知' }).click()
  await expect(page.getByRole('article').first()).toContainText('欢迎来到Quistel')
  // A single step back from the second tab must close the whole page, not return to the first tab.
  await back(page)
  await expect(page.getByRole('navigation')).toBeInViewport()
  await expect(page.getByRole('tab')).toHaveCount(0)
})

test('a resident deletes favourites, and the list begins anew', async ({ page }) => {
  await enter(page)
  await follow(page, 'pages/my/Collection')
  const titles = page.getByRole('button', { name: '收藏时间：' })
  await expect(titles.first()).toContainText('澄湾步道')
  await page.getByRole('button', { name: '编辑' }).click()
  const remove = page.getByRole('button', { name: '删除' })
  await remove.click()
  await told(page, '请勾选删除数据！')

  // Ticked from the bottom up, yet the request below names 7100 before 7098, so the ids go out in
  // the order of the list.
  for (const place of [2, 0]) await page.getByRole('checkbox').nth(place).click()
  await answer(page, 'channal_articles/article/cancelCollect', { success: false, error_msg: '请稍后再试' })
  await remove.click()
  await told(page, '删除失败！')
  await page.unrouteAll()
  // Starts waiting before the tap, since the request could otherwise be gone before anyone
  // listens. Nothing is ticked again, so the selection must have survived the failed deletion.
  const sent = page.waitForRequest(`${mainServer}channal_articles/article/cancelCollect`)
  await remove.click()
  expect(new URLSearchParams((await sent).postData()!).get('article_id')).toBe('7100,7098')
  await told(page, '删除成功！')
  await expect(titles.first()).toContainText('航拍')
  // After the deletion the list starts from its first page again, and scrolling has to bring in
  // the rest, 13 entries in all.
  await expect(async () => {
    await titles.last().scrollIntoViewIfNeeded()
    await expect(titles).toHaveCount(13, { timeout: 500 })
  }).toPass()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('checkbox')).toHaveCount(0)
})
