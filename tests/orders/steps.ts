import type { Page } from '@playwright/test'
import { OrderStatus } from '../../src/areas/orders/centre/standing'
import { DUES } from '../../src/areas/orders/services'
import {
  back,
  button,
  buttonWith,
  control,
  enter,
  expect,
  framed,
  openLink,
  front,
  pick,
  stored,
  tap,
  expectTitle,
} from '../city'

/** Opens the bills for party dues, as a resident who is certified and has a wallet. */
export async function openBills(page: Page) {
  const { username } = await enter(page)
  await tap(page, '我的')
  await expect.poll(() => stored(page, 'jk_wallet_balance')).toBe('1286.50')
  await openLink(page, 'pages/party/index.html')
  await expectTitle(page, '缴纳党费')
  return username
}

export const tick = (page: Page, name: string | RegExp) => front(page).getByRole('checkbox', { name }).click()

/** Orders the newest bill, which opens the pay desk. */
export async function orderNewestBill(page: Page) {
  const username = await openBills(page)
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await expect(button(page, '立即付款')).toBeVisible()
  return username
}

export async function enterPassword(page: Page, password = '135790') {
  for (const digit of password) await tap(page, digit)
}

/** Expects a dialog with this text, and taps `choice`. */
export async function answerDialog(page: Page, text: string, choice = '确定') {
  await expect(page.getByRole('dialog', { name: text })).toBeVisible()
  await tap(page, choice)
}

/** Chooses WeChat at the pay desk, and comes back from there without a result. */
export async function leaveAtWechat(page: Page) {
  await buttonWith(page, '付款方式').click()
  await buttonWith(page, '微信支付').click()
  await tap(page, '立即付款')
  await expect(framed(page).getByText('确认支付')).toBeVisible()
  await back(page)
  await answerDialog(page, '微信没有返回付款结果。 付款可能已经成功')
}

/** Expects the receipt of a payment. */
export const expectPaid = (page: Page) => expect(front(page).getByRole('heading', { name: '支付成功', level: 2 })).toBeVisible()

/** Completes a payment in WeChat whose page has closed. `wechat` is the URL of that page. */
export const payAtWechat = (page: Page, wechat: string) =>
  page.request.get(`http://127.0.0.1:${process.env.PORT}/phone/paid`, {
    params: { order: new URL(wechat).searchParams.get('order')! },
    headers: { Host: new URL(wechat).host },
  })

/** Payment methods, as values of a payment's `type`. */
export const [WALLET, CARD, WECHAT] = ['1', '2', '4']

/** Payments that the bank has booked. */
export const payments = async (page: Page, username: string) => (await control(page, 'wallet', { username })).payments

/** Id of the resident's unpaid order of dues. */
export async function unpaidDues(page: Page, username: string) {
  const { orders } = await control(page, 'orders', { username })
  const isUnpaid = ({ service, status }: { service: number; status: number }) => service === DUES && status === OrderStatus.unpaid
  return String(orders.find(isUnpaid).id)
}

/** Expects the state of an order or a refund in its heading. */
export const expectState = (page: Page, text: string, timeout = 5000) =>
  expect(front(page).getByRole('heading', { name: text, exact: true })).toBeVisible({ timeout })

/** Adds the first photo to a form. */
export async function addPhoto(page: Page, album = '从手机相册选择') {
  await tap(page, '添加图片')
  await pick(page, album, '<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60"><rect width="60" height="60"/></svg>')
  await expect(button(page, '查看图片1')).toBeVisible()
}
