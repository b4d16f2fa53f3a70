import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  expect,
  front,
  launch,
  newcomer,
  openHybrid,
  failRequests,
  stored,
  tabBar,
  tap,
  test,
  told,
  type,
} from '../city'
import { openSignIn, signIn } from './steps'

test('a resident signs in, moves between the tabs and is led back once the session has ended', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  await openSignIn(page)
  await tap(page, '登录')
  await closeAlert(page, '请先阅读并同意用户协议和隐私政策')
  await signIn(page, '13999999999', 'wrong1')
  await closeAlert(page, '该用户名不存在')
  await type(page, '请输入手机号', username)
  await tap(page, '登录')
  await closeAlert(page, '账号密码有误')
  await expect(front(page).getByPlaceholder('请输入手机号')).toHaveValue(username)

  await type(page, '请输入密码', password)
  await tap(page, '登录')
  await expect(tabBar(page)).toBeVisible()
  await expect(button(page, 'Kestrun')).toHaveAttribute('aria-current', 'page')
  expect(await stored(page, 'jk_headimgurl')).toMatch(/^http/)

  // The tab's last request.
  await Promise.all([page.waitForResponse('**/my/wallet/getWallet*'), tap(page, '我的')])
  await expect(button(page, '我的')).toHaveAttribute('aria-current', 'page')

  await control(page, 'expire', { username })
  // The next request of either tab notices it.
  await expect(async () => {
    for (const tab of ['Kestrun', '我的'])
      await button(page, tab)
        .click({ timeout: 500 })
        .catch(() => {})
    await expect(button(page, '登录')).toBeVisible({ timeout: 1000 })
  }).toPass()
  expect(await stored(page, 'jk_user_token')).toBeNull()
})

test('a device that the server has not heard of is told again at the next start', async ({ page }) => {
  const path = 'login/front_user/sendClientId'
  const { username, password } = await newcomer(page, '13800000001')
  await openSignIn(page)
  await failRequests(page, path)
  const lost = page.waitForEvent('requestfailed', request => request.url().includes(path))
  await signIn(page, `+86 ${username}`, password)
  await lost
  await expect(tabBar(page)).toBeVisible()
  await page.unrouteAll()
  const told = page.waitForResponse(response => response.url().includes(path))
  await page.reload()
  await told
  await expect.poll(() => stored(page, 'jk_unregistered_device')).toBeNull()
})

test('closing sign-in doesn’t open it again when the page below reloads, but the next tap does', async ({ page }) => {
  await launch(page)
  await openHybrid(page, 'myscore/index')
  const signIn = button(page, '登录')
  await expect(signIn).toBeVisible()
  await back(page)
  await told(page, '请先登录')
  await tap(page, '重试')
  await expect(signIn).toBeVisible()
})

test('a phone that dies right after signing in or out has not forgotten it', async ({ page }) => {
  const { username, password } = await newcomer(page)
  const dieWithStore = async (before: object) => {
    await page.evaluate(store => {
      localStorage.clear()
      Object.assign(localStorage, store)
    }, before)
    await page.reload()
  }
  const before = () => page.evaluate(() => ({ ...localStorage }))
  await openSignIn(page)
  const signedOut = await before()
  await signIn(page, username, password)
  await expect(tabBar(page)).toBeVisible()
  await dieWithStore(signedOut)
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()

  const signedIn = await before()
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await expect(button(page, '登录')).toBeVisible()
  await dieWithStore(signedIn)
  await closeAdvert(page)
  await expect(button(page, '登录')).toBeVisible()
})

test('who signs out on a full phone is not signed in at the next start', async ({ page }) => {
  const { username, password } = await newcomer(page)
  await openSignIn(page)
  await signIn(page, username, password)
  await expect(tabBar(page)).toBeVisible()
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError')
    }
  })
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await expect(button(page, '登录')).toBeVisible()
  await page.reload()
  await closeAdvert(page)
  await expect(button(page, '登录')).toBeVisible()
})

test('signing in after another resident shows nothing of theirs, and opens the page that waited', async ({ page }) => {
  const { username, password } = await newcomer(page)
  const left = { jk_user_id: '7', jk_address: '澄湾路7号', search_history: '["律师"]' }
  await launch(page, { ...left, forward_page: '/pages/publish/Search' })
  await signIn(page, username, password)
  await expect(front(page).getByRole('searchbox')).toBeVisible()
  await expect(front(page).getByText('律师')).toHaveCount(0)
  expect(await stored(page, 'jk_address')).not.toBe(left.jk_address)
})

const failures = [
  {
    what: 'the server is down',
    said: '网络超时，请检查网络！',
    fail: (page: Page) => failRequests(page, 'login/front_user/login'),
  },
  {
    what: 'an error page comes',
    said: '网络错误！',
    fail: (page: Page) => answer(page, 'login/front_user/login', '<h1>502</h1>', 502),
  },
  {
    what: 'the answer brings no session',
    said: '账号密码有误，请重新输入',
    fail: (page: Page) => answer(page, 'login/front_user/login', { success: true, data: { uid: 7 }, error_msg: {} }),
  },
  {
    what: 'the answer is that a session has ended',
    said: '账号已停用',
    fail: (page: Page) => answer(page, 'login/front_user/login', { error_code: 201, error_msg: '账号已停用' }),
  },
]
for (const { what, said, fail } of failures)
  test(`sign-in can be tried again when ${what}`, async ({ page }) => {
    const { username, password } = await newcomer(page)
    await fail(page)
    await openSignIn(page)
    await signIn(page, username, password)
    await expect(page.getByText(said)).toBeVisible()
    const alert = page.getByRole('dialog').getByRole('button')
    if (await alert.isVisible()) await alert.click()

    await page.unrouteAll()
    await tap(page, '登录')
    await expect(tabBar(page)).toBeVisible()
  })
