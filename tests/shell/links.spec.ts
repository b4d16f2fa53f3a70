/*
 * Opens the app's pages from outside, by links and by push messages, and checks which page comes
 * to the front. The tables `links` and `refusedLinks` are run twice: against the running app, and
 * as the link that starts it. Other tests let the session expire first, so that the wanted page
 * has to wait for sign-in. Push messages go through `window.phone` in the page, either tapped
 * directly or received while the app runs.
 */
import {
  back,
  button,
  control,
  holdRequests,
  enter,
  expect,
  openLink,
  framed,
  front,
  startPastAdvert,
  mainServer,
  newcomer,
  outside,
  tabBar,
  test,
  expectTitle,
} from '../city'
import { signIn } from '../sign-in/steps'
import type { Locator, Page } from '@playwright/test'

const inFrame = (page: Page, text: string) => framed(page).getByRole('heading', { name: text })

/**
 * Pairs a link with a function that finds its page's content. It is a function because no page
 * exists yet when the table is built.
 */
const links: [link: string, target: (page: Page) => Locator][] = [
  ['hybrid/html/pages/login/authorize.html?appId=library', page => front(page).getByText('Quistel城市书房')],
  [`${mainServer}protocol.html`, page => inFrame(page, '用户协议')],
  [outside('shop/index.html'), page => inFrame(page, '澄湾茶舍')],
  ['pages/my/Collection', page => front(page).getByRole('heading', { name: '我的收藏' })],
]
/**
 * Each of these must lead to the update tip and not to a page. The first climbs three folders and
 * so resolves to `pages/my/My.html`. The fourth resolves to the folder `login`, from which `links`
 * opens another page, so the folder alone doesn't decide.
 */
const refusedLinks = [
  'hybrid/html/pages/../../../pages/my/My.html',
  'javascript:alert(1)//.html',
  `pages/WebviewTemplate?param=${encodeURIComponent(JSON.stringify({ link: outside(''), title: '支付宝支付' }))}`,
  'hybrid/html/pages/my/../login/edit_newpwd.html?telphone=13800000001',
  'hybrid/html/pages/my/select_group.html?type=1&flag=1&codeId=7&code=20260418',
]
const updateTip = (page: Page) => page.getByRole('dialog', { name: '提示' }).getByText('请先更新版本')

test('links of other apps open only pages that allow it', async ({ page }) => {
  await enter(page)
  for (const [link, target] of links) {
    await openLink(page, link)
    await expect(target(page)).toBeVisible()
  }
  for (const link of refusedLinks) {
    await openLink(page, link)
    await expect(updateTip(page)).toBeVisible()
    // The tip must be gone before the next link, or the old one would satisfy the next check.
    await back(page)
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
})

test('a link to the tabs returns to the tab that is already open', async ({ page }) => {
  await enter(page)
  await tabBar(page).getByRole('button', { name: '我的' }).click()
  // The first link puts a page over the tabs, the second asks for the tabs themselves.
  for (const link of ['pages/my/Collection', 'pages/index/IndexMenu']) await openLink(page, link)
  await expect(tabBar(page).getByRole('button', { name: '我的' })).toHaveAttribute('aria-current', 'page')
  // A second navigation bar would mean that the tabs were opened again on top of the old ones.
  await expect(page.getByRole('navigation', { name: '主导航' })).toHaveCount(1)
})

test('a link that comes while the session has expired opens once its resident has signed in', async ({ page }) => {
  const { username, password } = await enter(page)
  await control(page, 'expire', { username })
  // Opens the service notices, whose request is refused.
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await expect(button(page, '登录')).toBeVisible()
  // The link arrives while sign-in is in front, so it has to be kept until the resident is back.
  await openLink(page, 'pages/my/Collection')
  await signIn(page, username, password)
  await expectTitle(page, '我的收藏')
})

test('a link that starts the app waits for the tabs', async ({ page }) => {
  const user = await newcomer(page, '13800000001')
  const session = { jk_user_token: user.user_token, jk_user_id: String(user.uid) }
  const startBy = async (link: string) => {
    // Links have their own `?` and `&`. Unencoded, the part from `&flag=1` on would become
    // parameters of the start address and be lost to the link.
    await startPastAdvert(page, session, `/?link=${encodeURIComponent(`morvane://${link}`)}`)
    // The app has to take the link out of its address when it starts.
    expect(new URL(page.url()).search).toBe('')
  }
  for (const [link, target] of links) {
    await startBy(link)
    await expect(target(page)).toBeVisible()
  }
  // Going back from the last link's page must reach the tabs, so they were opened beneath it.
  await back(page)
  await expect(tabBar(page)).toBeVisible()
  for (const link of refusedLinks) {
    await startBy(link)
    await expect(updateTip(page)).toBeVisible()
  }
})

test('an order that the city’s page opens late lies below sign-in, and shows once its resident has signed in', async ({
  page,
}) => {
  const { username, password } = await enter(page)
  // Holds the order's page back until `release` is called, so that it finishes loading only when
  // sign-in already covers it.
  const release = await holdRequests(page, 'static/h5/page/mall/order_detail.html')
  await page.evaluate(() => window.phone!.tap({ type: 3, order_id: 61018, shop_id: 303 }))
  await expect(front(page).locator('iframe[src*=order_detail]')).toBeAttached()
  await control(page, 'expire', { username })
  // Marks a message as read, which is refused. Only requests of the page in front open sign-in.
  await page.evaluate(() => window.phone!.tap({ message_id: 12 }))
  await expect(button(page, '登录')).toBeVisible()
  release()
  // Attached, not visible, because sign-in still lies above the order.
  await expect(page.getByText('订单详情', { exact: true })).toBeAttached()
  await signIn(page, username, password)
  await expectTitle(page, '订单详情')
  await expect(front(page).getByText('加载失败')).toHaveCount(0)
})

test('a tapped push message opens the page that it is about', async ({ page }) => {
  await enter(page)
  // The payload is handed over as an argument, since the function runs in the browser and can't
  // see the test's variables. It may be an object or JSON text.
  const tap = (message: object | string) => page.evaluate(payload => window.phone!.tap(payload), message)

  // Waits from before the tap, as the request may leave at once.
  const markedAsRead = page.waitForRequest(/DealNotify\/sign\?.*message_id=12/)
  await tap({ type: 1, url: 'hybrid/html/pages/login/authorize.html?appId=library', message_id: 12 })
  await markedAsRead
  await expect(front(page).getByText('Quistel城市书房')).toBeVisible()
  await tap({ type: 2, money_type: '3' })
  await expect(front(page).getByText('交易提醒', { exact: true })).toBeVisible()
  await tap({ type: 3, order_id: 61018, shop_id: 303 })
  await expect(front(page).getByText('手作青釉花瓶')).toBeVisible()
  // `service_info` is JSON text within the message. Text that can't be parsed must not keep the
  // next message from opening its page.
  await tap({ type: 4, service_info: 'unreadable' })
  await tap({ type: 4, service_info: '{"refund_id":811}' })
  await expect(front(page).getByText('等待买家发货')).toBeVisible()
  await tap({ type: 5, url: `${mainServer}protocol.html` })
  await expect(front(page).getByText('详情', { exact: true })).toBeVisible()
  await tap({ type: 6 })
  await expect(front(page).getByText('服务通知', { exact: true })).toBeVisible()
  await tap('{"type":14}')
  await expect(inFrame(page, 'Quistel智慧停车')).toBeVisible()
})

test('a push message that comes while the app runs is shown once, and can be tapped', async ({ page }) => {
  await enter(page)
  const shown = await page.evaluate(shop => {
    const phone = window.phone!
    phone.push({ type: 5, url: shop, message: '秋茶节开始了' })
    phone.push({ aps: {}, message: 'The system has shown it' })
    // Pushes the payload of the notice itself, which must not produce another notice.
    phone.push(phone.notices[0].payload)
    phone.tap(phone.notices[0].payload)
    return phone.notices.map(({ title, text }) => [title, text])
  }, outside('shop/index.html'))
  // Three pushes leave one notice. The one with `aps` and the repeated one add none.
  expect(shown).toEqual([['Morvane', '秋茶节开始了']])
  await expect(inFrame(page, '澄湾茶舍')).toBeVisible()
})
