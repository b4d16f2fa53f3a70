/*
 * Runs the app in a browser on top of a simulated native half and checks what the two tell each
 * other. `installOn` comes before the app starts in each test, because the app has to find the
 * phone when it loads. After that, `sendEvent` plays the phone's part (back key, links, push
 * messages), and `phone.calls` records what the app asked of the phone. Some tests change the
 * phone's state midway, such as `apps` or `location`, to see that the app asks again.
 */
import type { Page } from '@playwright/test'
import {
  closeAdvert,
  enter,
  expect,
  front,
  startPastAdvert,
  startAs,
  newcomer,
  outside,
  start,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
} from '../city'
import { signIn } from '../sign-in/steps'
import { installOn, type Phone } from './nativeHalf'

const pressBack = (phone: Phone) => phone.sendEvent('App', 'backButton', { canGoBack: true })
const openLink = (phone: Phone, address: string) => phone.sendEvent('App', 'appUrlOpen', { url: `morvane://${address}` })
/**
 * Keeps the names in the order of the calls and drops the arguments. The list is built anew at
 * each use, so `expect.poll` also sees calls that arrive later.
 */
const calledMethods = ({ calls }: Phone) => calls.map(({ method }) => method)
const expectFavourites = (page: Page) => expectTitle(page, '我的收藏')

test('the back key closes a dialog, then a page, and leaves from the last one', async ({ page }) => {
  const phone = await installOn(page, 'android')
  await enter(page)
  await openLink(phone, 'pages/my/Collection')
  await expectFavourites(page)
  // An address that the app doesn't know brings up a dialog, which gives the first press of the
  // back key something to close.
  await openLink(phone, 'pages/none')
  await expect(page.getByRole('dialog')).toContainText('请先更新版本')
  await pressBack(phone)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expectFavourites(page)
  await pressBack(phone)
  await expect(tabBar(page)).toBeInViewport()
  await expect(page.getByRole('heading', { name: '我的收藏' })).toHaveCount(0)
  // Without this check, an app that leaves one press too early would pass as well.
  expect(calledMethods(phone)).not.toContain('exitApp')
  await pressBack(phone)
  await expect.poll(() => calledMethods(phone)).toContain('exitApp')
})

for (const system of ['android', 'ios'] as const)
  test(`on ${system} the link that starts the app opens its page once, and a later link opens its own`, async ({ page }) => {
    const phone = await installOn(page, system, { launchLink: 'morvane://pages/my/Collection' })
    await startAs(page)
    await expectFavourites(page)
    // The phone still holds the launch link after the reload, so the tabs show only if the app
    // remembers that it has already followed it.
    await page.reload()
    await closeAdvert(page)
    await expect(tabBar(page)).toBeVisible()
    await expect(page.getByRole('heading', { name: '我的收藏' })).toHaveCount(0)

    await openLink(phone, 'hybrid/html/pages/my/seting-4.html')
    await expect(front(page).getByText('MorvaneV')).toBeVisible()
  })

test('the clock in the status bar is readable above dark and bright pages', async ({ page }) => {
  const phone = await installOn(page, 'android')
  // The latest call counts, since each change of page may set the style again. Before the first
  // call the result is undefined, and the polls below simply go on.
  const clockStyle = () => phone.calls.findLast(({ method }) => method === 'setStyle')?.options.style
  await enter(page)
  await tap(page, '政服务')
  // In Capacitor, DARK stands for light text on a dark background, and LIGHT for dark text on a
  // bright one.
  await expect.poll(clockStyle).toBe('DARK')
  await openLink(phone, 'pages/my/Collection')
  await expect.poll(clockStyle).toBe('LIGHT')
  // Going back must restore the style of the tab below, although no tab is tapped here.
  await pressBack(phone)
  await expect.poll(clockStyle).toBe('DARK')
  await tap(page, '我的')
  await expect.poll(clockStyle).toBe('LIGHT')
})

test('after an authorization the partner’s app opens, or the store if it isn’t installed', async ({ page }) => {
  const phone = await installOn(page, 'android', { apps: ['qsparking'] })
  const openedLinks = () =>
    phone.calls.filter(({ method }) => method === 'openUrl').map(({ options: { url } }) => url.split('?')[0])
  const parking = 'qsparking://pages/login/Login'
  await enter(page)
  const authorize = async () => {
    await openLink(phone, 'hybrid/html/pages/login/authorize.html?appId=parking')
    await tap(page, '授权并登录')
    // The page has to be gone before the next round, or the second link could meet the first page.
    // The links are then compared without polling.
    await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
  }
  await authorize()
  expect(openedLinks()).toEqual([parking])
  phone.apps = []
  await authorize()
  // The list goes on from the first round. The second round adds two entries: the attempt to open
  // the missing app, then the store.
  expect(openedLinks()).toEqual([parking, parking, outside('store/index.html')])
})

test('a tapped push message opens its page, also when it starts the app; one that comes meanwhile is shown', async ({ page }) => {
  const phone = await installOn(page, 'android')
  const tapPush = (data: object) =>
    phone.sendEvent('PushNotifications', 'pushNotificationActionPerformed', { notification: { data } })
  // Sent before the app runs, so the message has to wait until the app can receive it.
  await tapPush({ type: '6' })
  const { user_token, uid } = await newcomer(page, '13800000001')
  await start(page, { jk_user_token: user_token, jk_user_id: String(uid) })
  await expectTitle(page, '服务通知')
  // The message's page lies over the start page, so the advert is still there to be closed after
  // one press.
  await pressBack(phone)
  await closeAdvert(page)

  const receivePush = (message: object) => phone.sendEvent('PushNotifications', 'pushNotificationReceived', message)
  // A message with a title must not be shown a second time by the app. It is sent first, so that a
  // notice for it would turn up in `more` below.
  await receivePush({ title: '已由系统显示', data: { type: '2' } })
  await receivePush({ data: { type: '2', money_type: '3', message: '提现已到账' } })
  await expect.poll(() => calledMethods(phone)).toContain('schedule')
  const [{ options }, ...more] = phone.calls.filter(({ method }) => method === 'schedule')
  expect(more).toEqual([])
  const [notice] = options.notifications
  expect(notice.body).toBe('提现已到账')
  // Hands back the very notice that the app scheduled. It must therefore carry everything the app
  // needs to find the page, here the type 2 and the money type 3.
  await phone.sendEvent('LocalNotifications', 'localNotificationActionPerformed', { notification: notice })
  await expectTitle(page, '交易提醒')
})

test('a sign-in without an answer ends with a message', async ({ page }) => {
  // The clock must be replaced before the app loads, so that the app's timers run on it.
  await page.clock.install()
  await installOn(page, 'android', { ignoresPosts: true })
  await startPastAdvert(page)
  await signIn(page, '13800000001', 'city2026')
  // Moves the simulated time on by 15.5 seconds without waiting for them. The app must have given
  // up by then.
  await page.clock.runFor(15_500)
  await expect(page.getByText('网络超时，请检查网络！')).toBeVisible()
  await expect(page.locator('.wait-indicator')).toHaveCount(0)
})

test('a resident who has refused camera or position on Android is told where to allow it', async ({ page }) => {
  const phone = await installOn(page, 'android', { camera: 'denied', location: 'denied' })
  await enter(page)
  await openLink(phone, 'hybrid/html/pages/address_list/scan_qr.html')
  await expect(page.getByRole('dialog')).toContainText('应用相机权限未开启')
  // The button can't open the permission dialog again after a refusal, so a toast names the place
  // in the settings.
  await tap(page, '立即开启')
  await expectToast(page, '请在手机的系统设置中开启')

  const showStations = () => page.evaluate(() => window.phone!.open('/pages/electric/tabbar'))
  await showStations()
  await expect(page.getByRole('dialog')).toContainText('应用定位权限未开启')
  // The position is now switched off for the whole phone instead of refused to the app. The next
  // call must find this out rather than repeat the earlier dialog.
  phone.location = 'off'
  await showStations()
  await expect(page.getByRole('dialog')).toContainText('手机定位服务未开启')
})

test('over mobile data the app asks before it downloads an update', async ({ page }) => {
  await installOn(page, 'android', { network: 'cellular' })
  const json = { aversion: '3.999', aurl: outside('phone/package'), content: '打开更快' }
  // On the simulated phone, requests pass through Capacitor's interceptor address, so the rule
  // matches that and not the server's own address.
  await page.route(/_capacitor_http_interceptor_.*Version/, route => route.fulfill({ json }))
  await enter(page)
  await expect(page.getByRole('dialog')).toContainText('打开更快')
  await tap(page, '确定')
  // Accepting the offer isn't enough over mobile data: a second dialog has to come before the
  // download.
  await expect(page.getByRole('dialog')).toContainText('当前网络状态不为wifi状态')
})
