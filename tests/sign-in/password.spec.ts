/*
 * Covers sign-in by password and what depends on the session: its end, push registration, messages
 * tapped meanwhile, sign-out and restarts. `newcomer` creates an account, `openSignIn` and
 * `signIn` use it, and `control` ends a session on the server without telling the app. The app
 * then notices at its next request, so tests that need sign-in at a certain moment first let the
 * earlier requests finish. `stored` shows what the app keeps between starts.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  holdRequests,
  enter,
  expect,
  front,
  openLink,
  startPastAdvert,
  newcomer,
  openHybrid,
  failRequests,
  stored,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { openSignIn, signIn } from './steps'

test('a resident signs in, moves between the tabs, and is led back to sign-in once the session has ended', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  await openSignIn(page)
  await tap(page, '登录')
  await closeAlert(page, '请先阅读并同意用户协议和隐私政策')
  await signIn(page, '13999999999', 'wrong1')
  await closeAlert(page, '该用户名不存在')
  // The wrong password is still in the form, so this try fails for the password and not for the
  // number.
  await type(page, '请输入手机号', username)
  await tap(page, '登录')
  await closeAlert(page, '账号密码有误')
  await expect(front(page).getByPlaceholder('请输入手机号')).toHaveValue(username)

  await type(page, '请输入密码', password)
  await tap(page, '登录')
  await expect(tabBar(page)).toBeVisible()
  // The first tab, that of the news.
  await expect(button(page, 'Kestrun')).toHaveAttribute('aria-current', 'page')
  expect(await stored(page, 'jk_headimgurl')).toMatch(/^http/)

  // Waits for the last request of the tab.
  await Promise.all([page.waitForResponse('**/my/wallet/getWallet*'), tap(page, '我的')])
  await expect(button(page, '我的')).toHaveAttribute('aria-current', 'page')

  await control(page, 'expire', { username })
  // The app notices the ended session at its next request.
  await expect(async () => {
    // Tapping the tabs in turn makes the app send requests. Once sign-in covers them, a click
    // fails, and that error is swallowed because it is what the test hopes for. A round takes
    // about 2 seconds at most: two clicks of 500 ms and a wait of 1000 ms.
    for (const tab of ['Kestrun', '我的'])
      await button(page, tab)
        .click({ timeout: 500 })
        .catch(() => {})
    await expect(button(page, '登录')).toBeVisible({ timeout: 1000 })
  }).toPass()
  expect(await stored(page, 'jk_user_token')).toBeNull()
})

test('a device that couldn’t be registered for push messages is registered at the next start', async ({ page }) => {
  const path = 'login/front_user/sendClientId'
  const { username, password } = await newcomer(page, '13800000001')
  await openSignIn(page)
  await failRequests(page, path)
  const lost = page.waitForEvent('requestfailed', request => request.url().includes(path))
  // The number is given with its country code and a space, and must still be recognized.
  await signIn(page, `+86 ${username}`, password)
  await lost
  // The failed registration must not keep the resident from the tabs.
  await expect(tabBar(page)).toBeVisible()
  await page.unrouteAll()
  // Listens before the reload, since the app may register very early in its start.
  const registration = page.waitForResponse(response => response.url().includes(path))
  await page.reload()
  await registration
  // The entry marks a device that still has to be registered, so it must vanish after the success.
  await expect.poll(() => stored(page, 'jk_unregistered_device')).toBeNull()
})

test('closing sign-in doesn’t open it again when the page below reloads, but the next tap does', async ({ page }) => {
  await startPastAdvert(page)
  // This page needs a session, so sign-in opens over it.
  await openHybrid(page, 'myscore/index')
  const signInButton = button(page, '登录')
  await expect(signInButton).toBeVisible()
  await back(page)
  // The page below finds no session again when it returns. It must say so instead of opening
  // sign-in, or the resident could never get out.
  await expectToast(page, '请先登录')
  await tap(page, '重试')
  await expect(signInButton).toBeVisible()
})

test('a message that is tapped during sign-in leads back to the same one, and leaves it once on the way back', async ({
  page,
}) => {
  // Waits for the last request of the tabs. After the end of the session it would open sign-in before the link.
  const [{ username }] = await Promise.all([enter(page), page.waitForResponse('**/my/wallet/getWallet*')])
  await control(page, 'expire', { username })
  await openLink(page, 'pages/my/Collection')
  // The typed number serves as a mark: a sign-in page opened anew would have an empty field.
  await type(page, '请输入手机号', username)
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  // The message's page lies below sign-in, so it can be attached but not visible.
  await expect(page.getByText('服务通知', { exact: true })).toBeAttached()
  await expect(front(page).getByPlaceholder('请输入手机号')).toHaveValue(username)
  // The pages now lie in this order: favourites, message, sign-in. Each press must take away
  // exactly one.
  await back(page)
  await expectTitle(page, '服务通知')
  await back(page)
  await expectTitle(page, '我的收藏')
  // Another message needs the session again, though sign-in was just closed.
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await expect(button(page, '登录')).toBeVisible()
})

test('a message that is tapped while the first sign-in is being answered opens no second one', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  await openSignIn(page)
  // The answer is held, so the message arrives while the app is between signed out and signed in.
  const release = await holdRequests(page, 'login/front_user/login')
  await signIn(page, username, password)
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await expect(page.getByText('服务通知', { exact: true })).toBeAttached()
  // The form still holds the number, so the message has neither replaced this sign-in nor covered
  // it with a second one.
  await expect(front(page).getByPlaceholder('请输入手机号')).toHaveValue(username)
  release()
  await expect(front(page).getByText('居住证签注办理成功')).toBeVisible()
  // A second sign-in page would show up here, between the message and the tabs.
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

test('one press of the back key closes sign-in over the tab "我的", which doesn’t ask for it again by itself', async ({
  page,
}) => {
  // Waits for the last request of the tabs. After the end of the session it would open sign-in before the tap.
  const [{ username }] = await Promise.all([enter(page), page.waitForResponse('**/my/wallet/getWallet*')])
  await control(page, 'expire', { username })
  await tap(page, '我的')
  await expect(button(page, '登录')).toBeVisible()
  await back(page)
  // The tab must be usable without a session, and sign-in must not return by itself.
  await tap(page, '设置')
  await expectTitle(page, '设置')
  await back(page)
  // The return of the network could make the tab load again, and that must not open sign-in
  // either.
  await page.evaluate(() => window.phone!.network({ type: 'wifi' }))
  // Leaves time for an unwanted sign-in page to appear, as its absence can't be awaited.
  await page.waitForTimeout(500)
  await expect(front(page).getByText('我的订单')).toBeVisible()
})

test('a sign-in or sign-out counts even if the phone dies right afterwards', async ({ page }) => {
  const { username, password } = await newcomer(page)
  // A killed browser loses what it has written to `localStorage` within the last minute.
  const restartWithStore = async (store: object) => {
    // Puts an earlier state of the store in place of the present one, and the reload then starts
    // the app with it. Whatever the app wrote in between is gone from `localStorage`.
    await page.evaluate(entries => {
      localStorage.clear()
      Object.assign(localStorage, entries)
    }, store)
    await page.reload()
  }
  // Spreading the store gives a plain object of its entries, which can be passed out of the page
  // and in again.
  const copyStore = () => page.evaluate(() => ({ ...localStorage }))
  await openSignIn(page)
  const signedOut = await copyStore()
  await signIn(page, username, password)
  await expect(tabBar(page)).toBeVisible()
  // The old store knows nothing of the sign-in, so the app must have kept the session in a second
  // place as well.
  await restartWithStore(signedOut)
  await closeAdvert(page)
  await expect(tabBar(page)).toBeVisible()

  const signedIn = await copyStore()
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await expect(button(page, '登录')).toBeVisible()
  // Now the old store still holds the session. The app has to know that the resident signed out
  // later, and must not revive it.
  await restartWithStore(signedIn)
  await closeAdvert(page)
  await expect(button(page, '登录')).toBeVisible()
})

test('a resident who signs out on a full phone isn’t signed in at the next start', async ({ page }) => {
  const { username, password } = await newcomer(page)
  await openSignIn(page)
  await signIn(page, username, password)
  await expect(tabBar(page)).toBeVisible()
  // Makes `put` fail in IndexedDB as on a full device, so the sign-out can't depend on writing a
  // record that way. The reload below brings the browser's own method back.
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
  // Leftovers of a resident with the id 7, but without a token, so the app starts at sign-in.
  const earlierData = { jk_user_id: '7', jk_address: '澄湾路7号', search_history: '["律师"]' }
  // The waiting page is the search, which is also where the earlier resident's history would show.
  await startPastAdvert(page, { ...earlierData, forward_page: '/pages/publish/Search' })
  await signIn(page, username, password)
  await expect(front(page).getByRole('searchbox')).toBeVisible()
  await expect(front(page).getByText('律师')).toHaveCount(0)
  // Compares with the old address instead of expecting null, because the new resident may have one
  // too.
  expect(await stored(page, 'jk_address')).not.toBe(earlierData.jk_address)
})

const failures = [
  {
    cause: 'the server is down',
    message: '网络超时，请检查网络！',
    fail: (page: Page) => failRequests(page, 'login/front_user/login'),
  },
  {
    cause: 'an error page comes',
    message: '网络错误！',
    fail: (page: Page) => answer(page, 'login/front_user/login', '<h1>502</h1>', 502),
  },
  {
    cause: 'the answer brings no session',
    message: '账号密码有误，请重新输入',
    // Claims success but holds no token, and `error_msg` is an object instead of a text. The app
    // must fall back on its own message.
    fail: (page: Page) => answer(page, 'login/front_user/login', { success: true, data: { uid: 7 }, error_msg: {} }),
  },
  {
    cause: 'the answer is that a session has ended',
    message: '账号已停用',
    // The code for an ended session would elsewhere lead to sign-in. Here the resident is already
    // there, so the server's message must be shown.
    fail: (page: Page) => answer(page, 'login/front_user/login', { error_code: 201, error_msg: '账号已停用' }),
  },
]
for (const { cause, message, fail } of failures)
  test(`sign-in can be tried again when ${cause}`, async ({ page }) => {
    const { username, password } = await newcomer(page)
    // Set up before sign-in opens, so the first try is certain to meet the failure.
    await fail(page)
    await openSignIn(page)
    await signIn(page, username, password)
    await expect(page.getByText(message)).toBeVisible()
    const alert = page.getByRole('dialog').getByRole('button')
    if (await alert.isVisible()) await alert.click()

    await page.unrouteAll()
    // The form has kept number and password, so a tap is all that the second try needs.
    await tap(page, '登录')
    await expect(tabBar(page)).toBeVisible()
  })
