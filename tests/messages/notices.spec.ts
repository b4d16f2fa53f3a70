/*
 * Reads notices in the message centre, including with an expired session, refused requests and
 * unreadable data. Tests go from the centre into a category and back, and compare the count at the
 * start of the category's button before and after. Replaced answers hold until page.unrouteAll(),
 * so each refusal is lifted before the step that must succeed.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  control,
  enter,
  expect,
  openLink,
  front,
  buttonWith,
  failRequests,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'

/**
 * Returns the user, because the test with the expired session needs the name and password to sign
 * in again.
 */
async function openCentre(page: Page) {
  const user = await enter(page)
  await tap(page, '消息')
  await expectTitle(page, '消息')
  return user
}

test('a resident reads the notices of a category page by page, and they no longer count as unread', async ({ page }) => {
  await openCentre(page)
  await expect(buttonWith(page, '交易提醒')).toHaveText(/^3交易提醒支出成功提醒/)
  // A notice on the phone itself, which must be gone once the category has been opened.
  await page.evaluate(() => window.phone!.notices.push({ title: '', text: '', payload: {} }))
  await buttonWith(page, '交易提醒').click()

  const deals = front(page).getByRole('article')
  await expect(deals.first()).toContainText('¥68.00')
  // Scrolls again and again, as each pass may load only one more page, until all 11 notices are
  // there.
  await expect(async () => {
    await deals.last().scrollIntoViewIfNeeded()
    await expect(deals).toHaveCount(11, { timeout: 500 })
  }).toPass()
  await expect(front(page).getByText('没有更多数据了')).toBeVisible()
  expect(await page.evaluate(() => window.phone!.notices)).toEqual([])

  await deals.first().getByRole('button', { name: '查看详情' }).click()
  await expectTitle(page, '账单详情')
  // The notice names the amount as ¥68.00, while the bill shows it as an expense with a minus
  // sign.
  await expect(front(page).getByText('-68.00')).toBeVisible()
  // The first step back leaves the bill, the second leaves the list and reaches the centre.
  await tap(page, '返回')
  await tap(page, '返回')
  await expect(buttonWith(page, '交易提醒')).toHaveText(/^交易提醒/)
})

test('notices that were opened with an expired session are marked as read after sign-in', async ({ page }) => {
  const { username, password } = await openCentre(page)
  await expect(buttonWith(page, '交易提醒')).toHaveText(/^3/)
  // The session expires only after the centre has shown its 3 unread notices, so opening the
  // category is what runs into it.
  await control(page, 'expire', { username })
  await buttonWith(page, '交易提醒').click()
  await signIn(page, username, password)
  await expect(front(page).getByRole('article').first()).toBeVisible()
  await tap(page, '返回')
  // The attempt to mark the notices as read with the expired session can't count, so it has to be
  // made up for after the sign-in.
  await expect(buttonWith(page, '交易提醒')).toHaveText(/^交易提醒/)
})

test('"消息免打扰" stays off if the server refuses it, and hides the count of its category', async ({ page }) => {
  await openCentre(page)
  await buttonWith(page, '物流信息').click()
  await tap(page, '消息通知管理')
  const muteSwitch = front(page).getByRole('switch', { name: '消息免打扰' })
  // A refusal with a message and a failed request take different paths to the toast, but both must
  // leave the switch off.
  await answer(page, 'my/DealNotify/switchNotify', { error_code: 40000, error_msg: '设置暂不可用' })
  await muteSwitch.click()
  await expectToast(page, '设置暂不可用')
  await expect(muteSwitch).not.toBeChecked()
  await failRequests(page, 'my/DealNotify/switchNotify')
  await muteSwitch.click()
  await expectToast(page, '网络超时，请检查网络！')
  await expect(muteSwitch).not.toBeChecked()

  await page.unrouteAll()
  await muteSwitch.click()
  // Waits until the switch is on before leaving the settings. Opening them again then shows that
  // the choice was kept.
  await expect(muteSwitch).toBeChecked()
  await tap(page, '返回')
  await tap(page, '消息通知管理')
  await expect(muteSwitch).toBeChecked()
  await tap(page, '返回')
  await tap(page, '返回')

  await answer(page, 'my/DealNotify/info', { error_code: 0, data: { logistics_count: 7, logistics_status: 1, service_count: 9 } })
  // The pushed notice makes the centre fetch the counts replaced just above.
  await page.evaluate(() => window.phone!.push({ type: 2, title: '新消息' }))
  // Seeing the 9 first proves that the new counts have arrived. Only then does the absence of the
  // 7 show that muting hides it.
  await expect(buttonWith(page, '服务通知')).toContainText('9')
  await expect(buttonWith(page, '物流信息')).not.toContainText('7')
  await expect(buttonWith(page, '物流信息').getByAltText('消息免打扰')).toBeVisible()
})

test('markup and unreadable data in notices do no harm, and a refused list can be retried', async ({ page }) => {
  await openCentre(page)
  // Sets window.hurt if it is ever treated as HTML, which the last line checks.
  const markup = '<img src=x onerror="window.hurt = 1">'
  await answer(page, 'my/DealNotify/getServiceMessages', { error_code: 40000, error_msg: '消息正在整理' })
  await buttonWith(page, '服务通知').click()
  await expectToast(page, '消息正在整理')
  await page.unrouteAll()
  // The first notice has no time; the second has a time that can't be read and details that break
  // off after one brace. Neither may keep the other from showing.
  await answer(page, 'my/DealNotify/getServiceMessages', {
    error_code: 0,
    data: [
      { type: 2, create_time: null, service_info: JSON.stringify({ businessName: markup }) },
      { type: 1, create_time: 'soon', service_info: '{' },
    ],
  })
  // The refused list offers this button, so the page need not be left to try again.
  await tap(page, '重试')
  await expect(front(page).getByText(`${markup}办理成功`)).toBeVisible()
  await expect(front(page).getByRole('article').last()).toContainText('退款状态有误')
  expect(await page.evaluate(() => 'hurt' in window)).toBe(false)
})

test('the older message page shows pages of the city and of the app in its tabs, and closes at once', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/my/message_index.html')
  // This tab shows a page of the city in an iframe, while the articles of the next tab are found
  // in the app's own document.
  await expect(front(page).frameLocator('iframe:visible').getByText('还没有人评论您的帖子。')).toBeVisible()
  await front(page).getByRole('tab', { name: '通知' }).click()
  await expect(front(page).getByRole('article').first()).toContainText('欢迎来到Quistel')
  // One step back has to close the page, whichever tabs were visited before.
  await tap(page, '返回')
  await expect(tabBar(page)).toBeInViewport()
  await expect(front(page).getByRole('tab', { name: '通知' })).toHaveCount(0)
})
