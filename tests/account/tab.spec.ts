/*
 * Checks the tab "我的" in a browser: what it shows to different residents, where its entries lead,
 * which requests a visit makes, and how it copes with failed or odd answers. Most tests sign in
 * through `enterMyTab`, tap entries by their visible names and judge by what shows. Faked, failing
 * or held answers have to be in place before the step that sends the request, so those for loading
 * the tab come before the sign-in. `page.unrouteAll()` lifts them where a test goes on with real
 * answers.
 */
import type { Page } from '@playwright/test'
import manifest from '../../package.json' with { type: 'json' }
import {
  answer,
  button,
  enter,
  expect,
  front,
  holdRequests,
  mainServer,
  failRequests,
  stored,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { enterMyTab } from './steps'

/**
 * The path as it follows the server's address, used both to fake answers and to recognise
 * requests.
 */
const PROFILE = 'personal/user_profile/getselfprofile'
const ORDERS = 'my/order/orderList'
/** The resident's accounts for water, gas and the housing fund. */
const ACCOUNTS = 'home/water/info_new'
const WALLET = 'my/wallet/getWallet'

const dialog = (page: Page, text: string) => page.getByRole('dialog').filter({ hasText: text })

const residents = [
  { like: '13800000001', user: '禾音 已实名', points: '积分 326', unpaid: '待付款 4', isCareWorker: false },
  { like: '13800000002', user: '新市民0002 未实名', points: '积分 0', unpaid: '待付款', isCareWorker: false },
  { like: '13800000003', user: '暖舟 已实名', points: '积分 88', unpaid: '待付款', isCareWorker: true },
]
// The user's text is part of the title, and Playwright demands that titles in a file differ.
for (const { like, user, points, unpaid, isCareWorker } of residents)
  test(`the tab "我的" shows what belongs to ${user}`, async ({ page }) => {
    // The identity number is put into the store on purpose. Otherwise the last check would pass
    // even if nothing removed it.
    const { username } = await enterMyTab(page, like, { jk_id_card: '86018119880917003X' })
    for (const name of [user, points, unpaid]) await expect(button(page, name)).toBeVisible()
    await expect(front(page).getByText(`用户:${username}`)).toBeVisible()
    // With `visible: false` the check also passes if the button doesn't exist, so this one line
    // demands both entries for the care worker and their absence for the others.
    for (const name of ['智慧养老', '网格员']) await expect(button(page, name)).toBeVisible({ visible: isCareWorker })
    // Earlier versions of the app stored the identity number.
    expect(await stored(page, 'jk_id_card')).toBeNull()
  })

test('every entry of the tab "我的" opens a page, or one message that this version of the app lacks it', async ({ page }) => {
  // Avoids the guide to sign-ups and the notice of new points, which the back key would close first.
  await answer(page, 'exchange/exchangelist/index', { sign: '已签到' })
  await enterMyTab(page, '13800000003', { old_wgtActivity: manifest.version })
  const entries = [
    ...['设置', '个人资料', '暖舟 已实名', '签到', '我的卡券', '我的收藏', '我的活动', '我的预约', '积分 88', '钱包', '查看全部'],
    ...['公积金', '社保', '推荐下载', '咨询客服', '意见反馈', '智慧养老', '网格员'],
  ]
  const prompts = dialog(page, '请先更新版本')
  // An opened page hides the tab bar and counts 1, and a prompt counts 1. So 0 means that nothing
  // happened, and 2 that an entry did both or prompted twice.
  const reactions = async () => (await prompts.count()) + Number(await tabBar(page).isHidden())
  for (const entry of entries) {
    await tap(page, entry)
    await expect.poll(reactions, entry).toBe(1)
    await page.goBack()
    // Without this wait, a page or prompt that is still closing could pass for the reaction to the
    // next entry.
    await expect.poll(reactions, entry).toBe(0)
  }
})

test('the order entries open the lists that they name', async ({ page }) => {
  await enterMyTab(page)
  const lists = { 查看全部: /全部/, '待付款 4': /待付款/, '待分享 1': /待分享/, '待收货/使用 5': /待收货/ }
  for (const [entry, tab] of Object.entries(lists)) {
    await tap(page, entry)
    await expect(front(page).getByRole('tab', { name: tab, selected: true })).toBeVisible()
    await page.goBack()
    await expect(tabBar(page)).toBeVisible()
  }
  // Refunds have a page of their own, so the title is checked instead of a selected tab.
  await tap(page, '退款 1')
  await expectTitle(page, '退款')
})

test('the first visit to the tab "我的" loads everything, the second only the profile, the third everything again', async ({
  page,
}) => {
  const requests: string[] = []
  page.on('request', request => {
    // `mainServer` followed by "my/order/orderList?page=1" gives "my/order/orderList". For an
    // address on another server the split has no second part, and the result is undefined, which
    // matches no path.
    const path = request.url().split(mainServer)[1]?.split('?')[0]
    if ([PROFILE, ORDERS, ACCOUNTS].includes(path)) requests.push(path)
  })
  const visit = async () => {
    await tap(page, '我的')
    // Requests that were still to come after leaving the tab would be counted for the next visit.
    await page.waitForLoadState('networkidle')
    // Leaves for the tab of the news.
    await tap(page, 'Kestrun')
    // `splice(0)` returns the paths and empties the list for the next visit. They are sorted
    // because requests sent together may start in any order; `everything` below is written in
    // sorted order.
    return requests.splice(0).sort()
  }
  await enter(page)
  // The sign-in loads the profile by itself. Taking that request out here keeps it from counting
  // for the first visit.
  await expect.poll(() => requests.splice(0)).toEqual([PROFILE])
  const everything = [ACCOUNTS, ORDERS, PROFILE]
  // The elements of the array are evaluated one after another, so the three visits don't overlap.
  expect([await visit(), await visit(), await visit()]).toEqual([everything, [PROFILE], everything])
})

const nulls = { nickname: null, headimgurl: null, score: null, mobile: null, qrcode: null, wallet: null, type_info: null }
const faults: [string, unknown][] = [
  ['a refusal', { success: false, code: 1, error_code: 40000, error_msg: '系统维护中' }],
  ['an answer without data', { success: true, code: 0, error_code: 0 }],
  ['nulls in place of texts', { success: true, code: 0, error_code: 0, data: nulls }],
  ['an error page', '<h1>502 Bad Gateway</h1>'],
  ['no answer', undefined],
]
for (const [fault, body] of faults)
  test(`the tab "我的" still works after ${fault}`, async ({ page }) => {
    // Only "no answer" has no body, and so its requests fail altogether.
    for (const path of [PROFILE, ORDERS, ACCOUNTS]) await (body ? answer(page, path, body) : failRequests(page, path))
    const known = { jk_nickname: '禾音', jk_score: '326', jk_certification: '1', jk_mobile: '13800000001' }
    await enterMyTab(page, undefined, known)
    // After the other faults the name from the store has to show. With nulls the test makes no
    // demand on the name.
    if (fault !== 'nulls in place of texts') await expect(button(page, '禾音 已实名')).toBeVisible()
    await expect(page.locator('#app')).not.toContainText(/null|undefined|NaN|object/)
    await expect(button(page, '待付款')).toBeVisible()

    await page.unrouteAll()
    await tap(page, 'Kestrun')
    await tap(page, '我的')
    await expect(button(page, '禾音 已实名')).toBeVisible()
  })

test('a profile that failed to load isn’t shown as empty, and appears once the network returns', async ({ page }) => {
  for (const path of [PROFILE, ORDERS, ACCOUNTS]) await failRequests(page, path)
  await enterMyTab(page, '13800000003')
  await expect(button(page, '待付款')).toBeVisible()
  await expect(front(page)).not.toContainText('未实名')
  await tap(page, '个人资料')
  // Waiting for this button first makes sure that the page is there. On an empty page the next
  // check would prove nothing.
  await expect(button(page, '性别')).toBeVisible()
  await expect(front(page)).not.toContainText(/女|未填写/)
  await page.goBack()
  await page.unrouteAll()
  // Nothing is tapped after this event, so the news of the network alone has to bring the profile.
  await page.evaluate(() => window.phone!.network({ type: '4g' }))
  await expect(button(page, '暖舟 已实名')).toBeVisible()
  await expect(button(page, '智慧养老')).toBeVisible()
})

test('markup in a name is shown as text', async ({ page }) => {
  // If this became an element, the image would fail to load, and its handler would set the title
  // to "1".
  const nickname = '<img src=x onerror="document.title=1">'
  await answer(page, PROFILE, { success: true, data: { nickname, username: nickname, headimgurl: 'javascript:alert(1)' } })
  await enterMyTab(page)
  await expect(page.getByText(nickname)).toHaveCount(2)
  expect(await page.title()).toBe('Morvane')
})

test('a tap on "钱包" opens nothing once the tab has been left', async ({ page }) => {
  await enterMyTab(page)
  // The tab's own requests have to be through, so that the held one comes from the tap.
  await page.waitForLoadState('networkidle')
  const locked = { json: { error_code: 101 }, headers: { 'Access-Control-Allow-Origin': '*' } }
  const release = await holdRequests(page, WALLET, route => route.fulfill(locked).catch(() => {}))
  await tap(page, '钱包')
  await tap(page, '政服务')
  release()
  // A page that must not open can't be awaited, so the late answer gets a fixed time to do its
  // harm.
  await page.waitForTimeout(300)
  await expect(button(page, '政服务')).toHaveAttribute('aria-current', 'page')
  await tap(page, '我的')
  await tap(page, '钱包')
  await expectTitle(page, '手势解锁')
})

test('a locked wallet asks for its gesture only after a tap; a refusal is shown', async ({ page }) => {
  await answer(page, WALLET, { error_code: 101 })
  await enterMyTab(page)
  await page.waitForLoadState('networkidle')
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await tap(page, '钱包')
  await expectTitle(page, '手势解锁')
  await page.goBack()

  await answer(page, WALLET, { error_code: 40000, error_msg: '钱包维护中' })
  await tap(page, '钱包')
  await expectToast(page, '钱包维护中')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
