/*
 * Walks a resident through bills, orders, refunds, school fees and group codes while one request
 * answers with status 500, and checks that the job still gets done. Each row of the table holds a
 * job, a request and the steps; the loop under the table makes a test of it. The steps receive a
 * `fail` callback and call it at the moment the outage should begin, so what comes before runs
 * against a working server. The last two tests hold a request back instead, and check the page
 * before and after the late answer.
 */
import type { Page } from '@playwright/test'
import { OrderStatus } from '../../src/areas/orders/centre/standing'
import { MALL } from '../../src/areas/orders/services'
import {
  answer,
  button,
  buttonWith,
  control,
  enter,
  expect,
  expectTitle,
  expectToast,
  front,
  holdRequests,
  openHybrid,
  openLink,
  stored,
  tap,
  test,
} from '../city'
import { answerDialog, enterPassword, expectPaid, expectState, openBills, orderNewestBill, tick, leaveAtWechat } from './steps'

const orderLink = (id: number, status: number, shop: number) =>
  `pages/mall/order_detail.html?orderId=${id}&orderStatus=${status}&serviceType=${MALL}&shopId=${shop}`

/** Sends the form for a refund. */
async function requestRefund(page: Page, note = '') {
  // The form must be in front with no reason chosen yet, because the field is found by its
  // placeholder. An empty note is accepted for this reason. The helper ends on the refund's own
  // page, so a caller can go back or change the refund straight away.
  await buttonWith(page, '请选择').click()
  await front(page).getByRole('button', { name: '不想要了' }).click()
  await tap(page, '确认')
  await front(page).getByLabel('退款说明').fill(note)
  await tap(page, '提交')
  await expectState(page, '等待商家处理')
}

/**
 * Two rows share these steps, once with the order list down and once with the team's info down.
 * The order's detail is answered by hand before `fail`, so a voucher code is at hand whichever of
 * the two is missing.
 */
async function showGroupCode(page: Page, fail: () => Promise<unknown>) {
  await enter(page)
  const extra = [{ product_code: 'voucher', extraInfo: [{ code: '2026610231', status: 0 }] }]
  const order = { order_no: 'QS1', order_detail: [], users: [{}, {}], pay_channel: 1, pay_money: '9.00', extra }
  await answer(page, 'h5/GroupBooking/historyDetail', { error_code: 0, data: order })
  await fail()
  const team = { teamId: 1, createTime: '2026-01-01 00:00:00', expireHours: 72, title: '两人拼湖畔下午茶', activityId: 43 }
  await openHybrid(page, 'mall/order_share_detail', team)
  await tap(page, '点击出示二维码')
  await expectTitle(page, '券码')
  await expect(button(page, '放大二维码')).toBeVisible()
}

/** What a resident does, and the request that fails from `fail` on. */
const jobs: [job: string, request: string, act: (page: Page, fail: () => Promise<unknown>) => Promise<void>][] = [
  [
    'orders a bill',
    'my/order/orderList',
    async (page, fail) => {
      await fail()
      await orderNewestBill(page)
    },
  ],
  [
    'pays from the wallet',
    'my/wallet/getCardList',
    async (page, fail) => {
      await fail()
      await orderNewestBill(page)
      await buttonWith(page, '付款方式').click()
      await expect(buttonWith(page, '微信支付')).toBeVisible()
      // A count of zero also passes on a page that is still empty, so this check has to follow the
      // one that sees WeChat Pay in the list.
      await expect(front(page).getByText('添加银行卡')).toHaveCount(0)
      await buttonWith(page, '我的钱包').click()
      await tap(page, '立即付款')
      await enterPassword(page)
      await expectPaid(page)
    },
  ],
  [
    'cancels an order after an unfinished payment in WeChat',
    'my/order/detail',
    async (page, fail) => {
      await openBills(page)
      await front(page).getByRole('tab', { name: '未完成订单' }).click()
      await tap(page, '付款')
      await expectTitle(page, '未完成订单')
      await tap(page, '付款')
      await leaveAtWechat(page)
      await tap(page, '返回')
      // The WeChat payment is left while the order can still be read. From here on its detail
      // fails, so the warning about that payment has to appear without a fresh copy of the order.
      await fail()
      await tap(page, '取消')
      await answerDialog(page, '确定取消订单吗？')
      await answerDialog(page, '微信中可能还有一笔未完成的付款', '已取消，继续')
      await expectToast(page, '取消成功')
    },
  ],
  [
    'looks at an order with a refund, and requests another one',
    'my/order/refundList',
    async (page, fail) => {
      await enter(page)
      await openLink(page, orderLink(61021, OrderStatus.unreceived, 301))
      await button(page, '退款').first().click()
      await buttonWith(page, '1. 我要退款').click()
      await requestRefund(page)
      await tap(page, '返回')
      // The first refund is made while the list of refunds still works, so there is a record for
      // the app to miss afterwards.
      await fail()
      await openLink(page, 'pages/mall/order_list.html')
      await expect(front(page).locator('.order-card', { hasText: '茉莉花茶' })).toBeVisible()
      await openLink(page, orderLink(61021, OrderStatus.unreceived, 301))
      await expectState(page, '卖家已发货')
      // With the list down the page can't tell which item has a refund already. The last button
      // belongs to another item than the first refund, and the app asks before it goes on without
      // the records.
      await button(page, '退款').last().click()
      await answerDialog(page, '暂时查不到该商品的退款记录', '继续申请')
      await buttonWith(page, '1. 我要退款').click()
      await requestRefund(page)
    },
  ],
  [
    'looks at a closed refund',
    'my/order/getRefundHistory',
    async (page, fail) => {
      await enter(page)
      await fail()
      await openLink(page, 'pages/mall/refund_detail.html?refundId=807')
      await expectState(page, '退款关闭')
      await expect(front(page).getByText('建议您和商家确认发货时间')).toBeVisible()
      // Without the history the cause of the closing is unknown, so the page must name neither a
      // withdrawal nor an expiry.
      await expect(front(page).getByText(/已撤销|已过期/)).toHaveCount(0)
    },
  ],
  [
    'changes a refund, whose note stays',
    'my/order/refundDetail',
    async (page, fail) => {
      await enter(page)
      await openLink(page, orderLink(61017, OrderStatus.paid, 304))
      await tap(page, '退款')
      await requestRefund(page, '重复购买')
      await fail()
      await tap(page, '修改退款申请')
      await expect(front(page).getByLabel('退款说明')).toHaveValue('重复购买')
      await tap(page, '提交')
      await expectTitle(page, '退款详情')
    },
  ],
  [
    'sees the school fees',
    'my/Schooling/getStudents',
    async (page, fail) => {
      await enter(page)
      await tap(page, '我的')
      // The value is stored some time after the tap, so it is polled. If the outage began earlier,
      // the test would also cover a resident whose certification isn't stored yet.
      await expect.poll(() => stored(page, 'jk_certification')).toBe('1')
      await fail()
      await openLink(page, 'pages/tuition/index.html')
      await tick(page, /苏小满/)
    },
  ],
  ['shows the code of a group order', 'my/order/orderList', showGroupCode],
  ['shows the code of a group order', 'h5/GroupBooking/info', showGroupCode],
]

// The request is part of the title because two rows have the same job, and Playwright refuses two
// tests with the same title in a file.
for (const [job, request, act] of jobs)
  test(`a resident ${job} while ${request} is down`, ({ page }) => act(page, () => answer(page, request, {}, 500)))

test('bank cards that come late are offered, but the method stays as it shows', async ({ page }) => {
  const username = await openBills(page)
  // A balance of ¥5 can't pay the bill of ¥30.01, and the cards are held back, so the pay desk has
  // no method to choose by itself and asks for one.
  await control(page, 'wallet', { username, balance: '5' })
  const release = await holdRequests(page, 'my/wallet/getCardList')
  await tick(page, /¥30.01/)
  await tap(page, '结算')
  await tap(page, '提交订单')
  await expect(buttonWith(page, '付款方式')).toContainText('请选择付款方式')
  // The wait starts before the release, as `waitForResponse` misses a response that has come
  // already.
  const answered = page.waitForResponse(/getCardList/)
  release()
  await answered
  await buttonWith(page, '付款方式').click()
  await expect(buttonWith(page, '澄湾银行储蓄卡')).toHaveAttribute('aria-pressed', 'false')
  await buttonWith(page, '澄湾银行储蓄卡').click()
  await expect(buttonWith(page, '付款方式')).toContainText('澄湾银行储蓄卡')
})

test('refunds that come late show in orders that are open already', async ({ page }) => {
  await enter(page)
  await openLink(page, orderLink(61021, OrderStatus.unreceived, 301))
  await button(page, '退款').first().click()
  await buttonWith(page, '1. 我要退款').click()
  await requestRefund(page)
  const release = await holdRequests(page, 'my/order/refundList')
  await openLink(page, 'pages/mall/order_list.html')
  const listed = front(page).locator('.order-card', { hasText: '茉莉花茶' })
  await expect(listed).toBeVisible()
  await expect(listed).not.toContainText('退款处理中')
  await openLink(page, orderLink(61021, OrderStatus.unreceived, 301))
  await expect(button(page, '退款')).toHaveCount(2)
  // One release serves both open pages: the order in front changes one of its two buttons, and the
  // list below shows the refund after the way back.
  release()
  await expect(button(page, '退款中')).toHaveCount(1)
  await tap(page, '返回')
  await expect(listed).toContainText('退款处理中')
})
