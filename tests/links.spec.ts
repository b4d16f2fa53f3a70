/*
 * Hands links and push messages to the app the way a phone would, through `window.phone`, and
 * checks which page opens. Links may lead to a fixed range of pages, and the others end in a
 * request to update. Messages are opened by their `type`, which also decides which of their fields
 * matter. Opened pages stay in the document under the newer ones, so web content is looked up in
 * the last frame.
 */
import { enter, expect, mainServer, test } from './city'
import type { Page } from '@playwright/test'

/**
 * A host other than the app's main server, on the same port. `PORT` must be set, or the address
 * contains the word `undefined`.
 */
const outside = `http://outside.localhost:${process.env.PORT}`
const inFrame = (page: Page, text: string) => page.frameLocator('iframe').last().getByRole('heading', { name: text })

test('links of other apps open the pages of the app that are open to them', async ({ page }) => {
  await enter(page)
  // Adds the scheme, so the links below are given without it. Full web addresses are passed in the
  // same way.
  const follow = (link: string) => page.evaluate(address => window.phone!.link(`morvane://${address}`), link)
  const goBack = () => page.evaluate(() => window.phone!.back())

  await follow('hybrid/html/pages/login/authorize.html?appId=library')
  await expect(page.getByText('Quistel城市书房')).toBeVisible()
  await follow(`${mainServer}protocol.html`)
  await expect(inFrame(page, '用户协议')).toBeVisible()
  await follow(`${outside}/shop/index.html`)
  await expect(inFrame(page, '澄湾茶舍')).toBeVisible()
  await follow('pages/my/Collection')
  await expect(page.getByText('我的收藏').last()).toBeVisible()

  // None of these may open a page: two paths climb with `..`, two are scripts, one of them ending
  // like a page, and one puts an outside address under the title of a payment.
  for (const link of [
    'hybrid/html/pages/../../../pages/my/My.html',
    'javascript:alert(1)',
    'javascript:alert(1)//.html',
    `pages/WebviewTemplate?param=${encodeURIComponent(JSON.stringify({ link: outside, title: '支付宝支付' }))}`,
    'hybrid/html/pages/login/../login/edit_newpwd.html?telphone=13800000001',
  ]) {
    await follow(link)
    await expect(page.getByRole('dialog', { name: '提示' })).toContainText('请先更新版本')
    // Closes the dialog and waits for it to go. A dialog left open would satisfy the check of the
    // next link.
    await goBack()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
})

test('a tapped message opens what it speaks of', async ({ page }) => {
  await enter(page)
  const tap = (message: object | string) => page.evaluate(payload => window.phone!.tap(payload), message)

  // The tap must also report message 12 to the server. The wait comes first because the request
  // may leave at once.
  const marked = page.waitForRequest(/DealNotify\/sign\?.*message_id=12/)
  await tap({ type: 1, url: 'hybrid/html/pages/login/authorize.html?appId=library', message_id: 12 })
  await marked
  await expect(page.getByText('Quistel城市书房')).toBeVisible()
  await tap({ type: 2, money_type: '3' })
  await expect(page.getByText('交易提醒', { exact: true })).toBeVisible()
  await tap({ type: 3, order_id: 5, shop_id: 6 })
  await expect(inFrame(page, '订单详情')).toBeVisible()
  await expect(page.frameLocator('iframe').last().getByText('orderId: 5 · shopId: 6')).toBeVisible()
  // Has no visible result to check, but it must not keep the next message from opening.
  await tap({ type: 4, service_info: 'unreadable' })
  await tap({ type: 4, service_info: '{"refund_id":7}' })
  await expect(page.frameLocator('iframe').last().getByText('refundId: 7')).toBeVisible()
  await tap({ type: 5, url: `${mainServer}protocol.html` })
  await expect(page.getByText('详情', { exact: true })).toBeVisible()
  await tap({ type: 6 })
  await expect(page.getByText('服务通知', { exact: true })).toBeVisible()
  // A payload may also arrive as JSON text.
  await tap('{"type":14}')
  await expect(inFrame(page, 'Quistel智慧停车')).toBeVisible()
})

test('a message that comes while the app runs is shown once, and can be tapped', async ({ page }) => {
  await enter(page)
  const shown = await page.evaluate(shop => {
    const phone = window.phone!
    phone.push({ type: 5, url: shop, message: '秋茶节开始了' })
    // Messages with `aps`, the key of Apple's push service, count as already shown. The next push
    // repeats the payload of the first notice. Neither may add a notice, so one is left of three.
    phone.push({ aps: {}, message: 'The system has shown it' })
    phone.push(phone.notices[0].payload)
    phone.tap(phone.notices[0].payload)
    return phone.notices.map(({ title, text }) => [title, text])
  }, `${outside}/shop/index.html`)
  expect(shown).toEqual([['Morvane', '秋茶节开始了']])
  await expect(inFrame(page, '澄湾茶舍')).toBeVisible()
})
