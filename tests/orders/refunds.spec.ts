/*
 * Takes refunds and returns from the request to their end: refusal, approval, parcel, withdrawal,
 * expiry and repayment. The resident's steps run in the app, while `control` plays the shop and
 * the clock by changing the refund on the server; a page usually has to be opened again to show
 * such a change. Several tests lose the answer to a form that the server has accepted, and then
 * count the refunds, so that a second attempt can't create a second one. The newest refund is
 * first in the server's list, which is how the tests find the one just made.
 */
import type { Page } from '@playwright/test'
import { renderSVG } from 'uqr'
import { OrderStatus } from '../../src/areas/orders/centre/standing'
import { GROUP_BUYING, MALL } from '../../src/areas/orders/services'
import {
  answer,
  button,
  control,
  enter,
  expect,
  openLink,
  front,
  loseAnswers,
  loseAnswerOnce,
  openHybrid,
  pick,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { addPhoto, answerDialog, expectState } from './steps'

/**
 * The service type is fixed, so the link suits orders of that type; the group order further down
 * is opened with a type of its own.
 */
const orderLink = (id: number, status: number, shop: number) =>
  `pages/mall/order_detail.html?orderId=${id}&orderStatus=${status}&serviceType=${MALL}&shopId=${shop}`

/** What a shop can decide about a refund. */
const [REFUSED, AGREED, PAID_BACK] = ['1', '4', '8']

/**
 * Finds the field by its placeholder, so it works while no reason is chosen. To change a reason, a
 * test has to look for the chosen one instead.
 */
async function pickReason(page: Page, reason: string) {
  await buttonWith(page, '请选择').click()
  await front(page).getByRole('button', { name: reason }).click()
  await tap(page, '确认')
}

async function scan(page: Page, number: string) {
  await tap(page, '扫描物流单号')
  await expectTitle(page, '扫一扫')
  // The picked picture is a QR code with an empty border of four modules, the quiet zone that the
  // QR standard asks for.
  await pick(page, '相册', renderSVG(number, { border: 4 }))
}

test('a return is refused, requested again, accepted, and sent by parcel', async ({ page }) => {
  const { username } = await enter(page)
  // `refund` is declared further down, once the request exists. The function may be defined here
  // but not called before that line, or it would throw a ReferenceError.
  const decide = (fields: object) => control(page, 'refunds', { username, refund, ...fields })
  await openLink(page, orderLink(61018, OrderStatus.unreceived, 303))
  await tap(page, '退款')
  await buttonWith(page, '2. 退货退款').click()
  await expectTitle(page, '申请退款')
  await tap(page, '提交')
  await expectToast(page, '请选择退款原因')
  await pickReason(page, '其他')
  await tap(page, '提交')
  await expectToast(page, '请填写退款说明')
  await front(page).getByLabel('退款说明').fill('瓶口有裂纹')
  // One cent more than the item's ¥128.00 is refused, and exactly ¥128.00 passes, although the
  // message speaks of a smaller amount.
  await front(page).getByLabel('退款金额').fill('128.01')
  await tap(page, '提交')
  await expectToast(page, '退款金额应小于128.00')
  await front(page).getByLabel('退款金额').fill('128.00')
  await addPhoto(page)
  await tap(page, '提交')
  await expectState(page, '等待商家处理')
  // The countdown has just started from two days, so it shows one day and 23 hours with some
  // minutes.
  await expect(front(page).getByText(/^还剩01天23时\d\d分$/)).toBeVisible()
  const refund = String((await control(page, 'refunds', { username })).refunds[0].id)

  await decide({ status: REFUSED, reason: '照片看不清' })
  // The decision was made on the server after this page had loaded. Going back and opening the
  // refund again shows it.
  await tap(page, '返回')
  await tap(page, '退款中')
  await expect(front(page).getByText('拒绝原因：照片看不清')).toBeVisible()
  await tap(page, '修改退货申请')
  await expect(front(page).getByLabel('退款金额')).toHaveValue('128.00')
  await expect(front(page).getByLabel('退款说明')).toHaveValue('瓶口有裂纹')
  await expect(button(page, '查看图片1')).toBeVisible()
  await front(page).getByLabel('退款说明').fill('重新拍了')
  await tap(page, '提交')
  await expectState(page, '等待商家处理')

  await decide({ status: AGREED })
  await tap(page, '返回')
  await tap(page, '退款中')
  await expect(front(page).getByText('北岭镇物流园2号库')).toBeVisible()
  await tap(page, '填写退货物流')
  await buttonWith(page, '请选择').click()
  // The search takes the initials of the company's name in pinyin: yun shan su yun starts with
  // "yss".
  await type(page, '搜索物流公司', 'yss')
  await buttonWith(page, '云杉速运').click()
  await expect(buttonWith(page, '云杉速运')).toBeVisible()
  // The scanned number belongs to another company than the one chosen by hand, and the form must
  // follow the number.
  await scan(page, 'WCKD88')
  await expect(buttonWith(page, '望潮快递')).toBeVisible()
  await tap(page, '提交')
  await expectToast(page, '请输入联系方式')
  await type(page, '请填写手机号', username)
  await tap(page, '提交')
  await expectToast(page, '提交成功')
  await expectState(page, '买家已发货')
  await expect(front(page).getByText('退货物流单号：WCKD88')).toBeVisible()
  await buttonWith(page, '协商历史').click()
  await expect(front(page).getByText('照片看不清')).toBeVisible()
  await expect(button(page, '查看图片1').first()).toBeVisible()
})

test('a refund is requested only once if the answer gets lost, and can be requested again after it was withdrawn', async ({
  page,
}) => {
  const { username } = await enter(page)
  await openLink(page, orderLink(61017, OrderStatus.paid, 304))
  await tap(page, '退款')
  await expect(front(page).getByLabel('退款金额')).toHaveValue('¥39.00')
  await pickReason(page, '不想要了')
  // The server accepts the request but the app never hears of it. As the list of refunds fails
  // too, the app can't look the refund up, and has to report a timeout.
  await loseAnswers(page, 'my/order/refund')
  await failRequests(page, 'my/order/refundList')
  await tap(page, '提交')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  await tap(page, '提交')
  await expectState(page, '等待商家处理')
  /** Number of refunds, of which the resident has three from the start. */
  const count = async () => (await control(page, 'refunds', { username })).refunds.length
  // Three refunds from the start and the one whose answer got lost make 4; the second tap has
  // found that one. After the withdrawal a new request is a real one, so the count ends at 5.
  expect(await count()).toBe(4)
  await tap(page, '返回')
  await tap(page, '退款中')
  await tap(page, '撤销申请')
  await answerDialog(page, '确定撤销退款申请吗')
  await expectState(page, '退款关闭')
  await expect(front(page).getByText('您已撤销本次退款申请')).toBeVisible()
  await tap(page, '返回')
  await tap(page, '退款')
  await pickReason(page, '不想要了')
  await tap(page, '提交')
  await expectState(page, '等待商家处理')
  expect(await count()).toBe(5)
})

test('a refund shows as expired after its deadline', async ({ page }) => {
  const { username } = await enter(page)
  await control(page, 'refunds', { username, refund: '811', secondsLeft: '12' })
  await openLink(page, 'pages/mall/refund_detail.html?refundId=811')
  await expect(front(page).getByText(/^还剩00时00分\d\d秒$/)).toBeVisible()
  // The refund had 12 seconds left, so the wait of 20 seconds outlasts the countdown. The page has
  // to change by itself, as nothing reloads it.
  await expectState(page, '退款关闭', 20_000)
  await expect(front(page).getByText('本次退款申请已过期关闭')).toBeVisible()
  await openLink(page, 'pages/mall/refund_list.html')
  await expect(front(page).getByText('退货退款 退款关闭')).toHaveCount(2)
})

test('each item of an order has a refund of its own', async ({ page }) => {
  const { username } = await enter(page)
  await openLink(page, orderLink(61021, OrderStatus.unreceived, 301))
  const requestRefund = async (goods: string) => {
    // In the second call the first item's button already reads 退款成功, so the first button with the
    // plain name belongs to the next item. The check of the goods makes sure of that.
    await button(page, '退款').first().click()
    await buttonWith(page, '1. 我要退款').click()
    await expect(front(page).getByText(goods)).toBeVisible()
    await pickReason(page, '不想要了')
    await tap(page, '提交')
    await expectState(page, '等待商家处理')
  }
  await expect(button(page, '退款')).toHaveCount(2)
  await requestRefund('茉莉花茶')
  const [{ id }] = (await control(page, 'refunds', { username })).refunds
  // Paying back the first refund before the second is requested gives the two items different
  // states, so a mix-up between them would show.
  await control(page, 'refunds', { username, refund: id, status: PAID_BACK })
  await tap(page, '返回')
  await expect(button(page, '退款成功')).toBeVisible()
  await requestRefund('桂花红茶礼盒')
  await tap(page, '返回')
  await tap(page, '退款成功')
  await expectState(page, '退款处理中')
  await expect(front(page).getByText('茉莉花茶')).toBeVisible()

  await openLink(page, 'pages/mall/order_list.html')
  const listed = front(page).locator('.order-card', { hasText: '茉莉花茶' }).locator('.goods-line')
  for (const text of [/茉莉花茶.*退款成功/, /桂花红茶礼盒.*退款处理中/])
    await expect(listed.filter({ hasText: text })).toHaveCount(1)
  // The third item has no refund, and must not take over the state of its neighbours in the same
  // card.
  await expect(listed.filter({ hasText: '绘本', hasNotText: '退款' })).toHaveCount(1)

  // Orders also show while the server refuses the list of refunds.
  await answer(page, 'my/order/refundList', { error_code: 40000, error_msg: '系统维护中' })
  await openLink(page, orderLink(61021, OrderStatus.unreceived, 301))
  await expectState(page, '卖家已发货')
})

test('a reason that is corrected after a lost answer replaces the first one', async ({ page }) => {
  const { username } = await enter(page)
  await openLink(page, orderLink(61017, OrderStatus.paid, 304))
  await tap(page, '退款')
  await pickReason(page, '不想要了')
  await loseAnswers(page, 'my/order/refund')
  await failRequests(page, 'my/order/refundList')
  await tap(page, '提交')
  await expectToast(page, '网络超时')
  await page.unrouteAll()
  await buttonWith(page, '不想要了').click()
  await front(page).getByRole('button', { name: '质量问题' }).click()
  await tap(page, '确认')
  await tap(page, '提交')
  // The lost request is on the server with the old reason. Since the new one differs, the app asks
  // before it replaces it, and the count stays at 4: three from the start and this one.
  await answerDialog(page, '该商品已有一份退款申请', '修改申请')
  await expectState(page, '等待商家处理')
  await expect(front(page).getByText('质量问题')).toBeVisible()
  expect((await control(page, 'refunds', { username })).refunds).toHaveLength(4)
})

test('a parcel’s number that is corrected after a lost answer replaces the first one', async ({ page }) => {
  await enter(page)
  await openLink(page, 'pages/mall/refund_detail.html?refundId=811')
  await tap(page, '填写退货物流')
  await buttonWith(page, '请选择').click()
  await buttonWith(page, '云杉速运').click()
  await type(page, '请填写物流单号', 'YSSY1')
  await type(page, '请填写手机号', '13800000001')
  // The first number reaches the server though the app sees a failure. The corrected one therefore
  // meets a parcel that is already entered, and replaces it after a question.
  await loseAnswerOnce(page, 'my/order/sendOff', () => tap(page, '提交'))
  await type(page, '请填写物流单号', 'YSSY2')
  await tap(page, '提交')
  await answerDialog(page, '退货物流已填写过', '修改物流')
  await expectToast(page, '提交成功')
  await expect(front(page).getByText('退货物流单号：YSSY2')).toBeVisible()
})

test('the refund of a group order is the discounted price', async ({ page }) => {
  const { username } = await enter(page)
  // Neighbours fill the team.
  await control(page, 'orders', { username, order: '61019' })
  await openHybrid(page, 'mall/order_detail', { orderId: 61019, orderStatus: OrderStatus.paid, serviceType: GROUP_BUYING })
  await tap(page, '退款')
  await expect(front(page).getByLabel('退款金额')).toHaveValue('¥39.80')
})
