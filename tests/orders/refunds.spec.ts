import type { Page } from '@playwright/test'
import { renderSVG } from 'uqr'
import {
  button,
  control,
  enter,
  expect,
  follow,
  front,
  loseAnswer,
  pick,
  row,
  silence,
  tap,
  test,
  titled,
  told,
  type,
} from '../city'
import { addPhoto, asked, stands } from './steps'

const order = (id: number, status: number, shop: number) =>
  `pages/mall/order_detail.html?orderId=${id}&orderStatus=${status}&serviceType=7&shopId=${shop}`

async function pickReason(page: Page, reason: string) {
  await row(page, '请选择').click()
  await front(page).getByRole('button', { name: reason }).click()
  await tap(page, '确认')
}

async function scan(page: Page, number: string) {
  await tap(page, '扫描物流单号')
  await titled(page, '扫一扫')
  await pick(page, '相册', renderSVG(number, { border: 4 }))
}

test('a vase goes back: refused, asked again, sent by parcel, and paid back', async ({ page }) => {
  const { username } = await enter(page)
  const shop = (more: object) => control(page, 'refunds', { username, refund, ...more })
  await follow(page, order(61018, 3, 303))
  await tap(page, '退款')
  await row(page, '2. 退货退款').click()
  await titled(page, '申请退款')
  await tap(page, '提交')
  await told(page, '请选择退款原因')
  await pickReason(page, '其他')
  await tap(page, '提交')
  await told(page, '请填写退款说明')
  await front(page).getByLabel('退款说明').fill('瓶口有裂纹')
  await front(page).getByLabel('退款金额').fill('128.01')
  await tap(page, '提交')
  await told(page, '退款金额应小于128.00')
  await front(page).getByLabel('退款金额').fill('128.00')
  await addPhoto(page)
  await tap(page, '提交')
  await stands(page, '等待商家处理')
  await expect(front(page).getByText(/^还剩01天23时\d\d分$/)).toBeVisible()
  const refund = String((await control(page, 'refunds', { username })).refunds[0].id)

  await shop({ status: '1', reason: '照片看不清' })
  await tap(page, '返回')
  await tap(page, '退款中')
  await expect(front(page).getByText('拒绝原因：照片看不清')).toBeVisible()
  await tap(page, '修改退货申请')
  await expect(front(page).getByLabel('退款金额')).toHaveValue('128.00')
  await expect(button(page, '查看图片1')).toBeVisible()
  await front(page).getByLabel('退款说明').fill('重新拍了')
  await tap(page, '提交')
  await stands(page, '等待商家处理')

  await shop({ status: '4' })
  await tap(page, '返回')
  await tap(page, '退款中')
  await expect(front(page).getByText('北岭镇物流园2号库')).toBeVisible()
  await tap(page, '填写退货物流')
  await row(page, '请选择').click()
  await type(page, '搜索物流公司', 'yss')
  await row(page, '云杉速运').click()
  await expect(row(page, '云杉速运')).toBeVisible()
  await scan(page, 'WCKD88')
  await expect(row(page, '望潮快递')).toBeVisible()
  await tap(page, '提交')
  await told(page, '请输入联系方式')
  await type(page, '请填写手机号', username)
  await tap(page, '提交')
  await told(page, '提交成功')
  await stands(page, '买家已发货')
  await expect(front(page).getByText('退货物流单号：WCKD88')).toBeVisible()
  await row(page, '协商历史').click()
  await expect(front(page).getByText('照片看不清')).toBeVisible()
  await expect(button(page, '查看图片1').first()).toBeVisible()
})

test('a request whose answer gets lost is there once; withdrawn, it can be made again', async ({ page }) => {
  const { username } = await enter(page)
  await follow(page, order(61017, 1, 304))
  await tap(page, '退款')
  await expect(front(page).getByLabel('退款金额')).toHaveValue('¥39.00')
  await pickReason(page, '不想要了')
  await loseAnswer(page, 'my/order/refund')
  await silence(page, 'my/order/refundList')
  await tap(page, '提交')
  await told(page, '网络超时')
  await page.unrouteAll()
  await tap(page, '提交')
  await stands(page, '等待商家处理')
  const all = async () => (await control(page, 'refunds', { username })).refunds.length
  expect(await all()).toBe(4)
  await tap(page, '返回')
  await tap(page, '退款中')
  await tap(page, '撤销申请')
  await asked(page, '确定撤销退款申请吗')
  await stands(page, '退款关闭')
  await tap(page, '返回')
  await tap(page, '退款')
  await pickReason(page, '不想要了')
  await tap(page, '提交')
  await stands(page, '等待商家处理')
  expect(await all()).toBe(5)
})

test('a refund whose time is up is asked for a few times only', async ({ page }) => {
  const { username } = await enter(page)
  await control(page, 'refunds', { username, refund: '811', left: '12' })
  await follow(page, 'pages/mall/refund_detail.html?refundId=811')
  await expect(front(page).getByText(/^还剩00时00分\d\d秒$/)).toBeVisible()
  await stands(page, '退款关闭', 20_000)
  await follow(page, 'pages/mall/refund_list.html')
  await expect(front(page).getByText('退货退款 退款关闭')).toHaveCount(2)
})
