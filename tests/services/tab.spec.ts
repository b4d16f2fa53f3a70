/*
 * Checks the tab of services and the page of all services: who may open what, how residents edit
 * their own list, and how both pages bear bad, slow or late answers. `openServices` brings a
 * resident or a guest to the tab, and `openAll` continues from there. The tests tell residents
 * apart by the phone number they enter with. Several hold a request, switch tabs and release it,
 * to see that a late answer disturbs nothing.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  button,
  enter,
  expect,
  openLink,
  framed,
  front,
  holdRequests,
  startPastAdvert,
  openHybrid,
  buttonWith,
  tabBar,
  tap,
  tapTwice,
  test,
  expectTitle,
  expectToast,
} from '../city'

const MENUS = 'base/home/getApplicationNew'
const OWN_LIST = 'base/home/customApplication'

/** Opens the tab of the services: as a new resident with the data of `like`, or as a guest if that is ''. */
async function openServices(page: Page, like = '13800000001') {
  // An empty string means a guest, who gets past the advert without signing in and is taken to the
  // tabs directly.
  if (like) await enter(page, like)
  else {
    await startPastAdvert(page)
    await page.evaluate(() => window.phone!.open('/pages/index/IndexMenu'))
  }
  await tabBar(page).getByRole('button', { name: '政服务' }).click()
}

/** The button of a service. On the tab its name also contains the service's description. */
const service = (page: Page, name: string) =>
  front(page)
    .getByRole('button', { name: new RegExp(`^${name}( |$)`) })
    .last()
/** Opens the page of all services at the group "交通出行", the third on the tab. */
async function openAll(page: Page) {
  // `nth` counts from zero, so 2 is the third group. The check of the edited list relies on this
  // choice when it expects "交通出行" in view.
  await buttonWith(page, '更多').nth(2).click()
  await expectTitle(page, '全部')
}

/**
 * Both entries have the same signature, and the one for the tab does nothing, so each test below
 * runs unchanged from either page.
 */
const startPages = { 'the tab': async () => {}, 'the page of all services': openAll }
for (const [startPage, openStartPage] of Object.entries(startPages)) {
  test(`from ${startPage} each service opens, or tells what it needs`, async ({ page }) => {
    // This resident isn't certified, which is why "公积金" ends in the dialog for certification
    // below. The default resident gets the page itself.
    await openServices(page, '13800000002')
    await openStartPage(page)
    const expectToOpen = async (name: string, title: string) => {
      await service(page, name).click()
      await expect(framed(page).getByRole('heading', { name: title })).toBeVisible()
    }
    await expectToOpen('智慧停车', 'Quistel智慧停车')
    // The page prints its own address in the footer, so this shows that it received the token and
    // the id of the resident.
    await expect(framed(page).locator('footer')).toHaveText(/index\.html\?token=\w+&user_token=\w+&user_id=\d+$/)
    await back(page)
    await expectToOpen('电费', '电费账单')
    await back(page)
    // The app lacks the page that this entry names, so the entry's second address opens.
    await expectToOpen('网格员', '网格员')
    await back(page)
    await service(page, '消息免打扰').click()
    await expectTitle(page, '消息通知管理')
    await back(page)
    await service(page, '公积金').click()
    await expect(page.getByRole('dialog', { name: '实名认证' })).toBeVisible()
  })

  test(`${startPage} asks a guest to sign in only where a service needs it`, async ({ page }) => {
    await openServices(page, '')
    await openStartPage(page)
    await service(page, '公积金').click()
    await expect(front(page).getByPlaceholder('请输入手机号')).toBeVisible()
    await back(page)
    // A guest has no list of their own and therefore gets no button to edit one.
    await expect(button(page, '编辑')).toHaveCount(0)
    await service(page, '邻里').click()
    await expect(framed(page).getByRole('heading', { name: '邻里' })).toBeVisible()
  })
}

test('a certified resident can open restricted services right after sign-in', async ({ page }) => {
  await openServices(page)
  await service(page, '公积金').click()
  await expectTitle(page, '公积金查询')
})

test('a disclaimer shows once; a service that needs no sign-in does not learn who is signed in', async ({ page }) => {
  await openServices(page)
  await service(page, '城市书房').click()
  await tap(page, '我知道了')
  // The address must end at the file name: with no query, nothing about the resident is passed on.
  await expect(framed(page).locator('footer')).toHaveText(/library\/index\.html$/)
  await back(page)
  await service(page, '城市书房').click()
  await expect(framed(page).getByRole('heading', { name: 'Quistel城市书房' })).toBeVisible()
  // The heading has appeared by now, so the missing dialog isn't just a slow one.
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('residents can edit their own list of services', async ({ page }) => {
  await openServices(page, '13800000002')
  await openAll(page)
  await expect(front(page).getByText('您还未添加作何应用')).toBeVisible()
  await expect(front(page).getByRole('heading', { name: '交通出行' })).toBeInViewport()

  // A double tap starts the editing, and its second tap doesn't end it.
  await tapTwice(button(page, '编辑'), 200)
  for (const name of ['智慧停车', '水费', '今日菜价']) await tap(page, `添加${name}`)
  await expect(button(page, '已添加水费')).toBeDisabled()
  // Three services were added and one is taken away again, so the request below must carry exactly
  // two ids, as in "12,34".
  await tap(page, '移除智慧停车')

  await answer(page, 'base/home/editCustom', { success: false })
  // `toPass` repeats the block until the message is seen. That works because a failed save leaves
  // the page in editing mode, with "完成" still there.
  await expect(async () => {
    await tap(page, '完成')
    await expect(page.getByText('保存失败，请稍后重试')).toBeVisible({ timeout: 1000 })
  }).toPass()
  await page.unrouteAll()
  const request = page.waitForRequest(/editCustom/)
  await tap(page, '完成')
  expect(new URLSearchParams((await request).postData()!).get('app_string')).toMatch(/^\d+,\d+$/)
  await expect(button(page, '编辑')).toBeVisible()

  await back(page)
  await openAll(page)
  // Twice means once in the resident's own list and once in its regular group.
  await expect(button(page, '水费')).toHaveCount(2)
  await tap(page, '编辑')
  for (const name of ['水费', '今日菜价'])
    await expect(async () => {
      const remove = button(page, `移除${name}`)
      if (await remove.count()) await remove.click({ timeout: 1000 })
      await expect(remove).toHaveCount(0, { timeout: 300 })
    }).toPass()
  await expect(front(page).getByText('您还未添加作何应用')).toBeVisible()
})

test('editing the own list keeps what another phone has added', async ({ page, browser }) => {
  const { user_token, uid } = await enter(page, '13800000002')
  // A separate browser context has its own storage and so acts as a second phone, which gets the
  // same resident's token and id.
  const other = await (await browser.newContext()).newPage()
  await startPastAdvert(other, { jk_user_token: user_token, jk_user_id: String(uid) })
  const additions = [
    [other, '水费'],
    [page, '智慧停车'],
  ] as const
  // Both phones load the list before either changes it. When `page` saves second, its copy lacks
  // what the other phone has added.
  for (const [phone] of additions) {
    await openHybrid(phone, 'index/entire')
    await expect(button(phone, '编辑')).toBeEnabled()
  }
  for (const [phone, service] of additions) {
    await tap(phone, '编辑')
    await tap(phone, `添加${service}`)
    await expect(async () => {
      await tap(phone, '完成')
      await expect(button(phone, '编辑')).toBeVisible({ timeout: 1000 })
    }).toPass()
  }
  // Checks the phone that saved last: its own service and the other's must both be listed, so the
  // save didn't overwrite.
  for (const [, service] of additions) await expect(button(page, service)).toHaveCount(2)
  await other.context().close()
})

test('residents cannot edit their own list until it has loaded', async ({ page }) => {
  await answer(page, OWN_LIST, { success: false, error_msg: '系统维护中' })
  await openServices(page)
  await openAll(page)
  await expectToast(page, '系统维护中')
  // Editing a list that never arrived could replace the saved one with an almost empty one, so the
  // button stays locked until the retry succeeds.
  await expect(button(page, '编辑')).toBeDisabled()
  await page.unrouteAll()
  await tap(page, '加载失败，点击重试')
  await expect(button(page, '编辑')).toBeEnabled()
})

test('the page of all services can be retried after a malformed answer', async ({ page }) => {
  // The groups come as an object instead of an array, and the only one lacks its services.
  await answer(page, 'base/home/getAllApplication', { success: true, data: { 1: { name: '便民' } } })
  await openServices(page)
  await openAll(page)
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(service(page, '水费')).toBeVisible()
})

/**
 * Only the entry "水费" is usable, and even its path is a number. It must still appear beside the
 * broken ones.
 */
const partlyMalformed = {
  id: 1,
  name: '便民',
  application: [null, { id: 2, name: { a: 1 }, img: 7 }, { id: 3, name: '水费', newPath: 5 }],
}
/**
 * Each case names the fault for the test's title, gives the body to send and the text that the tab
 * must then show.
 */
const faultyAnswers: [fault: string, body: unknown, text: string][] = [
  ['a refusal', { success: false, error_msg: '系统维护中' }, '加载失败'],
  ['missing data', { success: true, data: null }, '加载失败'],
  ['the sign-in page of a Wi-Fi network', '<html>Sign in to this network</html>', '加载失败'],
  ['an empty list', { success: true, data: [] }, '暂无相关数据~'],
  ['partly malformed groups', { success: true, data: [null, { id: 4, name: '空' }, partlyMalformed] }, '水费'],
]
for (const [fault, body, text] of faultyAnswers)
  test(`the tab of the services stays usable if the server answers with ${fault}`, async ({ page }) => {
    await answer(page, MENUS, body)
    await openServices(page)
    await expect(front(page).getByText(text)).toBeVisible()
    // A banner above the services.
    await expect(button(page, '城市书房夜读季')).toBeAttached()
    // Only a failed load offers a retry. An empty or partly usable list counts as loaded, so the
    // test ends here.
    if (text !== '加载失败') return
    await page.unrouteAll()
    await tap(page, '重试')
    await expect(service(page, '水费')).toBeVisible()
  })

test('slow menus do not block the tab, and are requested only once', async ({ page }) => {
  let requestCount = 0
  // The counter rises when a held request is let through, so it counts the requests that really go
  // on to the server.
  const release = await holdRequests(page, MENUS, route => (requestCount++, route.continue()))
  await openServices(page)
  await expect(front(page).getByText('加载中')).toBeVisible()
  await tap(page, '我的')
  await tap(page, '政服务')
  release()
  await expect(service(page, '水费')).toBeVisible()
  await tap(page, 'Kestrun')
  await tap(page, '政服务')
  await expect(service(page, '水费')).toBeVisible()
  // Leaving the tab during the wait and again after loading must not cause another request.
  expect(requestCount).toBe(1)
})

test('a network failure shows on the tab, but not over another tab', async ({ page }) => {
  const release = await holdRequests(page, MENUS, route => route.abort())
  await openServices(page)
  await expect(front(page).getByText('加载中')).toBeVisible()
  await tap(page, '我的')
  // The wait is set up first, and the resident returns only after the request has failed with
  // another tab in front.
  const failed = page.waitForEvent('requestfailed')
  release()
  await failed
  await tap(page, '政服务')
  await expect(button(page, '重试')).toBeVisible()
  await expect(page.getByRole('alert')).toHaveCount(0)
  await tap(page, '重试')
  // Now the tab is in front when the request fails, so the message may be shown.
  await expectToast(page, '网络超时，请检查网络！')
})

test('a service that is still being checked says nothing over another tab', async ({ page }) => {
  await openServices(page, '13800000002')
  const release = await holdRequests(page, 'personal/user_profile/getselfprofile')
  await service(page, '公积金').click()
  const waiting = page.locator('.wait-indicator')
  await expect(waiting).toBeVisible()
  await tap(page, '我的')
  // Leaving the tab must remove the waiting sign at once, although the check of the resident is
  // still pending.
  await expect(waiting).toHaveCount(0)
  const checked = page.waitForResponse(/getselfprofile/)
  release()
  await checked
  // The absence of a dialog can't be waited for, so half a second is left for one to appear after
  // the answer.
  await page.waitForTimeout(500)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a link to a missing page shows no message after the resident has gone back', async ({ page }) => {
  await openServices(page)
  await openAll(page)
  const release = await holdRequests(page, 'home/Version/index')
  const request = page.waitForRequest(/Version/)
  await openLink(page, 'pages/none')
  // Keeps the promise of the answer without awaiting it, since the request is still held. It is
  // awaited after `release()`, so the tap below comes when the answer is there.
  const answered = (await request).response()
  await back(page)
  await tap(page, '我的')
  release()
  await answered
  // A dialog would cover the tabs.
  await tap(page, '政服务')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
