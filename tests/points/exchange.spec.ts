/*
 * Exchanges points for goods in the points shop and checks what the resident is told when
 * something stands in the way. The usual path is `chooseGoods`, 立即兑换, `fillForm` and 提交, after
 * which `confirmDialog` takes the message. The tests with disturbed requests set them up at a
 * chosen point on that path, mostly just before 提交, so that the earlier steps run undisturbed. The
 * last test runs the path on two pages that share one account.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  back,
  enter,
  expect,
  front,
  holdRequests,
  startPastAdvert,
  loseAnswers,
  openHybrid,
  buttonWith,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'

const EXCHANGE = 'exchange/exchange/exchange'

/**
 * The name matches as a part of the dialog's text. Waiting for it first keeps the tap from hitting
 * a 确定 before the expected message is there.
 */
async function confirmDialog(page: Page, text: string) {
  await expect(page.getByRole('dialog', { name: text })).toBeVisible()
  await tap(page, '确定')
}

async function fillForm(page: Page, phone = '13800000001') {
  await type(page, '请输入姓名', '苏禾音')
  await type(page, '请输入电话', phone)
  await type(page, '请输入备注', '周六来领')
}

async function chooseGoods(page: Page, goods: string, count: string) {
  await buttonWith(page, goods).click()
  await front(page).getByRole('spinbutton').fill(count)
}

test('goods are exchanged if the points are enough, and then show among the records', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'exchange/index')
  await buttonWith(page, '老街手绘本').click()
  await tap(page, '立即兑换')
  await confirmDialog(page, '商品已兑光！')
  await back(page)

  // Two umbrellas cost 2 × 200 = 400 points and the resident has 326, so the button itself changes
  // its label to 积分不足.
  await chooseGoods(page, '城市纪念雨伞', '2')
  await tap(page, '积分不足')
  await confirmDialog(page, '您的积分不足！')
  await front(page).getByRole('spinbutton').fill('')
  await tap(page, '立即兑换')
  await confirmDialog(page, '请输入兑换数量！')
  await front(page).getByRole('spinbutton').fill('1')
  await expect(front(page)).toContainText('合计：200积分')
  await tap(page, '立即兑换')
  await tap(page, '提交')
  await confirmDialog(page, '请填写姓名、电话和备注！')
  // The name and the note are valid here, so the message can concern the phone number alone.
  // Afterwards just that field is typed again.
  await fillForm(page, '123')
  await tap(page, '提交')
  await confirmDialog(page, '电话号码有误，请重新填写')
  await type(page, '请输入电话', '13800000001')
  await tap(page, '提交')
  await confirmDialog(page, '兑换成功，请等待后台校验！')
  await expect(front(page)).toContainText('合计：0积分')
  await back(page)

  // 326 points less the 200 spent leave 126.
  await expect(front(page)).toContainText('126/580')
  await tap(page, '兑换记录')
  await expectTitle(page, '兑换记录')
  await buttonWith(page, '城市纪念雨伞').click()
  await expect(front(page)).toContainText('当前状态待审核')
})

test('if the price has changed, no points are spent before the new one shows', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'exchange/index')
  // The page first learns a price of 20, while the server asks for 200.
  const outdated = { title: '城市纪念雨伞', price: 20, left: 9, score: 326 }
  await answer(page, 'exchange/productdetail/getproductinfobyid', { success: true, data: [outdated] })
  await chooseGoods(page, '城市纪念雨伞', '1')
  await expect(front(page)).toContainText('合计：20积分')
  await tap(page, '立即兑换')
  await fillForm(page)
  // From here on the server answers itself, so the check made on submitting meets the real price.
  await page.unrouteAll()
  await tap(page, '提交')
  await confirmDialog(page, '商品信息已更新，请重新确认数量和积分')
  await expect(front(page)).toContainText('合计：200积分')
  await tap(page, '立即兑换')
  // The form isn't filled again, so this also shows that the name, phone and note outlast the
  // price message.
  await tap(page, '提交')
  await confirmDialog(page, '兑换成功，请等待后台校验！')
})

test('after a lost answer the resident sees the records before another exchange', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'exchange/index')
  await chooseGoods(page, '公交周卡', '1')
  await tap(page, '立即兑换')
  await fillForm(page)
  await loseAnswers(page, EXCHANGE)
  await tap(page, '提交')
  await confirmDialog(page, '兑换可能已经成功，请先核对兑换记录')
  await expectTitle(page, '兑换记录')
  // One record means that the exchange went through once in spite of the lost answer.
  await expect(buttonWith(page, '公交周卡')).toHaveCount(1)
})

test('if the goods can’t be checked before an exchange, the resident learns it, also after a message has covered the page', async ({
  page,
}) => {
  await enter(page)
  await openHybrid(page, 'exchange/index')
  await chooseGoods(page, '公交周卡', '1')
  await tap(page, '立即兑换')
  await fillForm(page)
  // The request stays open until `release` and is then aborted, which leaves time to cover the
  // page in between.
  const release = await holdRequests(page, 'exchange/productdetail/getproductinfobyid', route => route.abort())
  await tap(page, '提交')
  await page.evaluate(() => window.phone!.tap({ type: 6 }))
  await expectTitle(page, '服务通知')
  release()
  // The failure must end the loading notice, yet raise no message over the page that covers this
  // one. The toast is due after the way back.
  await expect(page.getByText('正在加载中...')).toHaveCount(0)
  await expect(page.getByRole('alert')).toHaveCount(0)
  await back(page)
  await expectToast(page, '网络超时')
})

test('the back key waits for the answer to an exchange', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'exchange/index')
  await chooseGoods(page, '公交周卡', '1')
  await tap(page, '立即兑换')
  await fillForm(page)
  const release = await holdRequests(page, EXCHANGE)
  await tap(page, '提交')
  // All three presses fall while the answer is outstanding. The title at the end shows that none
  // of them left the page, not even belatedly.
  for (let times = 0; times < 3; times++) await back(page)
  release()
  await confirmDialog(page, '兑换成功，请等待后台校验！')
  await expectTitle(page, '商品详情')
})

test('two phones can’t spend the same points', async ({ page, context }) => {
  const { user_token, uid } = await enter(page)
  const other = await context.newPage()
  // The second page starts with the token and id of the first, so both spend from the same
  // account.
  await startPastAdvert(other, { jk_user_token: user_token, jk_user_id: String(uid) })
  for (const phone of [page, other]) {
    await openHybrid(phone, 'exchange/index')
    await chooseGoods(phone, '城市纪念雨伞', '1')
    await tap(phone, '立即兑换')
    await fillForm(phone)
  }
  // Both forms are complete before either is sent. Each exchange costs 200 of the 326 points, so
  // either could succeed alone, but not both.
  await Promise.all([page, other].map(phone => tap(phone, '提交')))
  const dialogs = (text: string) => [page, other].map(phone => phone.getByRole('dialog', { name: text }))
  // Which phone wins is open, so each message has to appear on one of the two. `count` doesn't
  // wait, and `toPass` therefore repeats the check until both answers are in.
  await expect(async () => {
    for (const text of ['兑换成功', '您的积分不足'])
      expect(await Promise.all(dialogs(text).map(dialog => dialog.count()))).toContain(1)
  }).toPass()
})
