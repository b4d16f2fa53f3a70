/*
 * Checks what becomes of open pages and typed text when a session ends, expires or passes to
 * another resident, in one tab or in two. The tests open something under one session, end it by
 * signing out or with control's "expire", sign in again, and look at what is left. The same
 * resident finds the text again; another one starts at the tabs, without the form. Where the
 * outcome depends on which of two events comes first, requests are held and released to fix the
 * order.
 */
import {
  answer,
  back,
  button,
  closeAdvert,
  control,
  enter,
  expect,
  framed,
  front,
  holdRequests,
  mainServer,
  newcomer,
  openHybrid,
  openLink,
  pick,
  buttonWith,
  start,
  stored,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { openSignIn, renewPassword, signIn } from './steps'

/**
 * Drawn inline, so that the form can be given a picture without an image file.
 */
const photo = '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40"><rect width="40" height="40" fill="teal"/></svg>'

test('what one resident has open in a tab doesn’t act for another who signs in in a second tab', async ({ page, context }) => {
  const firstResident = await enter(page)
  await openHybrid(page, 'my/seting-3')
  await type(page, '积极提供有效的反馈意见，可以获得5个积分哦~', '路灯不亮')
  await type(page, '电话/QQ/邮箱', firstResident.username)

  const secondTab = await context.newPage()
  // Pages of one browser context share localStorage, so this tab starts with the first resident's
  // session.
  await secondTab.goto('/')
  await closeAdvert(secondTab)
  await openHybrid(secondTab, 'my/seting')
  await tap(secondTab, '退出登录')
  await tap(secondTab, '确定')
  // Nothing was tapped in the first tab; it has to notice by itself that the other one signed out.
  await expect(button(page, '登录')).toBeVisible()

  const secondResident = await newcomer(secondTab, '13800000002')
  await signIn(secondTab, secondResident.username, secondResident.password)
  await expect(tabBar(secondTab)).toBeVisible()
  await expect(tabBar(page)).toBeVisible()
  // Searches the whole page and not just its front, so the form must be gone, not merely covered.
  await expect(page.getByPlaceholder('电话/QQ/邮箱')).toHaveCount(0)
  expect(await stored(page, 'jk_user_id')).toBe(String(secondResident.uid))
})

test('a second tab whose scripts load slowly keeps the resident who has signed in meanwhile', async ({ page, context }) => {
  const firstResident = await newcomer(page)
  await openSignIn(page)
  await signIn(page, firstResident.username, firstResident.password)
  await expect(tabBar(page)).toBeVisible()
  const secondTab = await context.newPage()
  // The hold must be in place before the navigation, or the scripts would already be loading.
  const release = await holdRequests(secondTab, 'assets/')
  // "commit" returns as soon as the document begins to arrive. Waiting for the load event would
  // never end, because the scripts are held until the release below.
  await secondTab.goto('/', { waitUntil: 'commit' })
  // The document's own script has read the stored sign-in, and the app's scripts are still loading.
  await expect.poll(() => secondTab.evaluate(() => 'copies' in ((window as { prefetched?: object }).prefetched ?? {}))).toBe(true)

  // The session changes hands here, while the second tab still holds what it read for the first
  // resident.
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  const secondResident = await newcomer(page, '13800000002')
  await signIn(page, secondResident.username, secondResident.password)
  await expect(tabBar(page)).toBeVisible()
  await openHybrid(page, 'my/seting-3')
  await type(page, '电话/QQ/邮箱', secondResident.username)

  release()
  await closeAdvert(secondTab)
  await expect(tabBar(secondTab)).toBeVisible()
  // If the second tab had brought the first resident back, this tab would have restarted, without the text.
  await expect(front(page).getByPlaceholder('电话/QQ/邮箱')).toHaveValue(secondResident.username)
  expect(await stored(secondTab, 'jk_user_id')).toBe(String(secondResident.uid))
})

test('a form with its photo outlives an expired session, and is sent once its resident has signed in again', async ({ page }) => {
  const { username, password } = await enter(page)
  await openHybrid(page, 'my/seting-3')
  await type(page, '积极提供有效的反馈意见，可以获得5个积分哦~', '路灯不亮')
  await type(page, '电话/QQ/邮箱', username)
  await pick(page, '添加图片', photo)
  await control(page, 'expire', { username })
  // The session has expired, so this tap opens sign-in instead of sending the form.
  await tap(page, '提交')
  // Closing sign-in returns to the form.
  await expect(button(page, '登录')).toBeVisible()
  await back(page)
  await tap(page, '提交')
  await signIn(page, username, password)
  // Signing in doesn't send the form by itself: it stands there with its text, and the next tap
  // sends it.
  await expect(front(page).getByPlaceholder('积极提供有效的反馈意见')).toHaveValue('路灯不亮')
  await tap(page, '提交')
  await expectToast(page, '意见反馈提交成功')
})

test('a guest on an iPhone who signs in over an article sees again that it is a favourite, and keeps a written comment', async ({
  page,
}) => {
  // An init script runs at each page load, before the page's own scripts. With ??= it fills in the
  // value only if none is stored, so a later change outlives a reload.
  await page.addInitScript(() => (sessionStorage.phone ??= '{"system":"ios"}'))
  const { username, password } = await enter(page)
  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await buttonWith(page, '澄湾步道今日开放').first().click()
  await expect(front(page).getByText('登录后查看评论')).toBeVisible()
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'false')
  await tap(page, '登录')
  await signIn(page, username, password)
  // Before signing in, the same button said "false". The article was not opened anew, so it must
  // have asked again for what belongs to the resident.
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')

  await openHybrid(page, 'my/seting')
  await tap(page, '退出登录')
  await tap(page, '确定')
  await buttonWith(page, '云杉山发现新的野生兰花').first().click()
  await type(page, '欢迎发表你的观点', '真美')
  await tap(page, '发送')
  await tap(page, '去登录')
  await signIn(page, username, password)
  // The comment was written as a guest and must still be in its field. The hint for guests,
  // checked next, has to be gone.
  await expect(front(page).getByPlaceholder('欢迎发表你的观点')).toHaveValue('真美')
  await expect(front(page).getByText('登录后查看评论')).toHaveCount(0)
})

test('another resident who signs in over an open form starts at the tabs, and finds the form empty', async ({ page }) => {
  const { username } = await enter(page)
  const secondResident = await newcomer(page, '13800000002')
  await openHybrid(page, 'my/seting-3')
  // Expiring comes before the typing, so the text is written under a dead session and the tap on
  // "提交" leads to sign-in.
  await control(page, 'expire', { username })
  await type(page, '积极提供有效的反馈意见，可以获得5个积分哦~', '路灯不亮')
  await type(page, '电话/QQ/邮箱', username)
  await tap(page, '提交')
  await signIn(page, secondResident.username, secondResident.password)
  await expect(tabBar(page)).toBeVisible()
  await expect(page.getByPlaceholder('电话/QQ/邮箱')).toHaveCount(0)
  await openHybrid(page, 'my/seting-3')
  // A form opened anew must not bring back the first resident's text, not even from a saved draft.
  await expect(front(page).getByPlaceholder('积极提供有效的反馈意见')).toHaveValue('')
})

test('once the network returns, the app doesn’t open by itself if the resident has begun to sign in', async ({ page }) => {
  const { user_token, uid, username } = await newcomer(page)
  await page.addInitScript(() => (sessionStorage.phone ??= '{"network":{"type":"none","radio":"none"}}'))
  // The stored token would let the app open by itself once it is online; only the missing network
  // keeps it at sign-in.
  await start(page, { jk_user_token: user_token, jk_user_id: String(uid) })
  // One filled field is enough to count as having begun to sign in.
  await type(page, '请输入手机号', username)
  await page.evaluate(() => window.phone!.network({ type: 'wifi' }))
  // Waits until the app has taken note of the network. Without this, the check below could pass
  // before the app had a chance to react.
  await expect.poll(() => stored(page, 'jk_network_state')).toBe('1')
  await expect(button(page, '登录')).toBeVisible()
})

test('sign-in that a web page of the city has opened closes afterwards, and the web page stays', async ({ page }) => {
  const { username, password } = await enter(page)
  await answer(page, 'forum.html', '<script src="static/bridge.js"></script><h1>Forum</h1>')
  await openLink(page, `${mainServer}forum.html`)
  await expect(framed(page).getByText('Forum')).toBeVisible()
  await control(page, 'expire', { username })
  // The main frame comes first in frames(), so index 1 is the web page's iframe. The string runs
  // there, where bridge.js provides app.
  await page.frames()[1].evaluate(`app.open('login/login')`)
  await signIn(page, username, password)
  await expect(page.getByRole('button', { name: '登录', exact: true })).toHaveCount(0)
  await expect(framed(page).getByText('Forum')).toBeVisible()
  // One step back reaches the tabs, so the closed sign-in has left no step of its own behind.
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

test('a new password that a link has led to ends with sign-in, which closes afterwards', async ({ page }) => {
  const { username } = await enter(page)
  await openLink(page, 'pages/login/forget_pwd.html')
  await renewPassword(page, username, '确定')
  // renewPassword has set "autumn26" and ends by closing its alert, after which sign-in must be in
  // front.
  await signIn(page, username, 'autumn26')
  await expect(tabBar(page)).toBeVisible()
})

test('if a page opens while another one learns that the session has expired, sign-in opens over the new one', async ({
  page,
}) => {
  const { username, password } = await enter(page)
  // Both answers are held: the like belongs to the article, the list to the page opened over it.
  const answerLike = await holdRequests(page, 'channal_articles/article/setLike')
  const answerList = await holdRequests(page, 'channal_articles/article/getUserCollect')
  await openLink(page, 'pages/publish/NewsDetail?param={"globalId":"qs-10-7085","channelId":23965,"articleType":10}')
  await buttonWith(page, /^点赞/).first().click()
  await control(page, 'expire', { username })
  await openLink(page, 'pages/my/Collection')
  await expectTitle(page, '我的收藏')
  // The like is answered first, so the article, now underneath, is the one to learn of the expiry.
  // The removed token shows that this has happened before the list is released.
  answerLike()
  await expect.poll(() => stored(page, 'jk_user_token')).toBeNull()
  answerList()
  await signIn(page, username, password)
  // The favourites are in front and filled, so sign-in had opened over them and they loaded after
  // it closed.
  await expect(buttonWith(page, '收藏时间：').first()).toBeVisible()
})
