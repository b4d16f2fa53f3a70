/*
 * Drives the shop through a browser, from search and product page to order, payment and delivery,
 * and compares what the buyer sees with the orders and payments on record. A test enters as a
 * resident, opens a page and then works by the labels on screen. Between these steps, control
 * reads or changes orders and stock, while answer, holdRequests, failRequests and loseAnswers
 * alter how single endpoints respond. Such a change has to be in place before the step that sends
 * the request, and page.unrouteAll lifts it before a real answer is needed again.
 */
import type { Page } from '@playwright/test'
import { answerDialog, enterPassword, expectPaid, payments, expectState } from '../orders/steps'
import {
  answer,
  back,
  button,
  control,
  enter,
  expect,
  openLink,
  front,
  holdRequests,
  loseAnswers,
  openHybrid,
  buttonWith,
  failRequests,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
  endpoint,
} from '../city'

/** Id of a tea with two properties to choose, of two values each. */
const RED_TEA = 1027
/** Id of goods of which an order can hold five. */
const NOODLES = 1019
/** Ids of goods without anything to choose. The freight of pears costs ¥6. */
const [PEARS, APPLES, CRISP_LOTUS, SOFT_LOTUS] = [1062, 1064, 1065, 1066]
/** States of an order. */
const [UNPAID, PAID, SENT] = [0, 1, 3]
/** The service type of the shop's orders. */
const MALL = 7

/**
 * Taps one value after the other, so a later value of the same property replaces an earlier one:
 * 250克, 礼盒 and then 125克 leave 125克 礼盒 chosen.
 */
const choose = async (page: Page, ...values: string[]) => {
  for (const value of values) await tap(page, value)
}
/**
 * The steps search inside this dialog because the product page has a button 立即购买 of its own, which
 * opens it.
 */
const sheet = (page: Page) => page.getByRole('dialog', { name: '选择商品' })
const buyChosen = (page: Page) => sheet(page).getByRole('button', { name: '立即购买' }).click()
/** Forces the click, because the button may be disabled. */
const tapStepper = (page: Page, name: '减少' | '增加') => button(page, name).click({ force: true })
/**
 * Both the dialog of the product page and the order page have this field, so it is looked up in
 * whatever is in front.
 */
const quantity = (page: Page) => front(page).getByRole('spinbutton', { name: '购买数量' })
/** Opens the page of an order, which has to be told the order's state. */
const openOrder = (page: Page, orderId: string, orderStatus: number) =>
  openHybrid(page, 'mall/order_detail', { orderId, orderStatus, serviceType: MALL })

/**
 * Enters as the default resident and returns the username, by which control and payments find this
 * buyer's orders. Tests that need the resident without an address call enter themselves.
 */
async function openProduct(page: Page, goodId: number) {
  const { username } = await enter(page)
  await openHybrid(page, 'mall/good_detail', { goodId })
  return username
}

// Follows one order through its whole life. The choice, the quantity and the new address are each
// made on a different page, and the later checks show that none gets lost on the way.
test('goods are searched, chosen, sent to a new address, paid and received', async ({ page }) => {
  const { username } = await enter(page)
  await openHybrid(page, 'mall/mall_home')
  await tap(page, '商品搜索')
  await type(page, '请输入搜索关键词', '红茶')
  await tap(page, '搜索')
  await buttonWith(page, '桂花红茶').click()
  await tap(page, '立即购买')
  await choose(page, '250克', '礼盒')
  await expect(sheet(page).getByText('已选择 250克 礼盒')).toBeVisible()
  await choose(page, '125克')
  await expect(sheet(page).getByText('¥72.80')).toBeVisible()
  await tapStepper(page, '增加')
  await buyChosen(page)

  await expect(front(page).getByText('¥145.60').first()).toBeVisible()
  await buttonWith(page, '苏禾音').click()
  await tap(page, '+ 新建地址')
  // The Latin letters are typed on purpose: the saved address below reads 苏晚晴, so the name must
  // lose them before it is stored.
  await type(page, '请填写收货人姓名', '苏Li晚晴')
  await type(page, '请填写收货人手机号', '12800000031')
  // The number beginning with 128 is refused and the form stays open with its other fields, which
  // is why just the phone number is typed again.
  await tap(page, '保存')
  await expectToast(page, '手机号码有误，请检查')
  await type(page, '请填写收货人手机号', '13800000031')
  // Confirms the picker without changing it, so the address gets the town that it opens with, 石桥镇.
  await tap(page, '选择乡镇')
  await tap(page, '确认')
  await type(page, '输入街道、楼牌号等', '桥西路3号')
  await tap(page, '保存')
  await buttonWith(page, '石桥镇桥西路3号').first().click()
  await expect(buttonWith(page, '苏晚晴 13800000031')).toBeVisible()
  // The trip to the address book must not reset the quantity that was raised from 1 to 2 in the
  // dialog.
  await expect(quantity(page)).toHaveValue('2')

  await tap(page, '提交订单')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  const [{ amount, order }] = await payments(page, username)
  // Payments are counted in hundredths of a yuan: two pieces at ¥72.80 make ¥145.60, recorded as
  // 14560.
  expect(amount).toBe(14560)
  await tap(page, '完成')
  await expect(buttonWith(page, '选择')).toContainText('已选择 125克 礼盒')

  // The shop sends the parcel.
  await control(page, 'orders', { username, order })
  await openOrder(page, order, SENT)
  await expectState(page, '卖家已发货')
  await expect(front(page).getByText('石桥镇桥西路3号')).toBeVisible()
  await tap(page, '确认收货')
  await enterPassword(page)
  await expectState(page, '交易成功')
})

// Covers three states of the price: no values chosen yet, a price still on its way, and a price
// that the server refuses to give.
test('a product is ordered with the chosen values at their price, and not without a price', async ({ page }) => {
  await openProduct(page, RED_TEA)
  await tap(page, '立即购买')
  await buyChosen(page)
  await expectToast(page, '请选择价格属性')
  await choose(page, '125克', '简装')
  await expect(sheet(page).getByText('¥52.00')).toBeVisible()
  // Holds the price of 250克 back so that the purchase is tapped before it arrives. The tap must
  // wait for the answer and not go on with the ¥52.00 of 125克.
  const release = await holdRequests(page, 'h5/ShoppingMall/getPrice')
  await choose(page, '250克')
  await buyChosen(page)
  // The old price has to vanish as soon as another value is chosen, even though the new one is
  // still unknown.
  await expect(sheet(page).getByText('¥52.00')).toHaveCount(0)
  release()
  await expectTitle(page, '确认订单')
  // ¥98.80 belongs to 250克 with 简装, so the order has taken the late answer and kept the second
  // property from before.
  await expect(front(page).getByText('¥98.80').first()).toBeVisible()
  await page.unrouteAll()
  await back(page)
  await answer(page, 'h5/ShoppingMall/getPrice', { error_code: 40000, error_msg: '价格正在调整' })
  await buttonWith(page, '选择').click()
  await choose(page, '礼盒')
  await expectToast(page, '价格正在调整')
  await buyChosen(page)
  // The value still shows because the dialog has stayed open: without a price the purchase doesn't
  // lead to the order page.
  await expect(button(page, '礼盒')).toBeVisible()
})

test('the pay desk shows the current price, even if the page showed an outdated one', async ({ page }) => {
  await openProduct(page, RED_TEA)
  await tap(page, '立即购买')
  // Gives the page a price of ¥1.00 in place of the real ¥52.00. The order page repeats the false
  // price, but the pay desk has to show the amount of the placed order, which the page can't
  // influence.
  await answer(page, 'h5/ShoppingMall/getPrice', { error_code: 0, data: { price: '1.00' } })
  await choose(page, '125克', '简装')
  await buyChosen(page)
  await expect(front(page)).toContainText('合计：¥1.00')
  await tap(page, '提交订单')
  await expect(page.getByRole('dialog', { name: '确认付款' })).toContainText('缴费金额¥52.00')
})

// Checks the bounds in both places where a quantity can be set. The dialog stops the stepper at 1
// and at 5, while the order page lets a wrong number be typed and refuses it on submitting.
test('an order exceeds neither the limit nor the stock', async ({ page }) => {
  await openProduct(page, NOODLES)
  await tap(page, '立即购买')
  await choose(page, '三件装')
  await tapStepper(page, '减少')
  await expectToast(page, '至少购买一件')
  await quantity(page).fill('5')
  await tapStepper(page, '增加')
  await expectToast(page, '限购5件')
  await buyChosen(page)
  await expectTitle(page, '确认订单')
  const total = front(page).locator('.total')
  const earlierTotal = await total.textContent()
  await quantity(page).fill('7')
  // Waits until the typed 7 has reached the total. Submitting earlier might still send the valid
  // 5, and the limit would not be tested.
  await expect(total).not.toHaveText(earlierTotal!)
  await tap(page, '提交订单')
  await expectToast(page, '限购5件')
  // An empty field counts as less than one piece, so it gets the same message as the stepper below
  // 1.
  await quantity(page).fill('')
  await tap(page, '提交订单')
  await expectToast(page, '至少购买一件')
  await back(page)
  await buttonWith(page, '选择').click()
  await choose(page, '整箱')
  // The dialog still held 5 from before. 整箱 has a smaller stock, so the choice cuts the quantity
  // to 3, and one more is then refused for the stock and not for the limit of five.
  await expect(quantity(page)).toHaveValue('3')
  await tapStepper(page, '增加')
  await expectToast(page, '库存不足')
})

test('a payment for a sold-out item is refused, and its order can be cancelled', async ({ page }) => {
  const username = await openProduct(page, APPLES)
  // One piece is left, enough to place the order. Taking it away after that, but before the
  // password, makes the payment fail and not the order.
  await control(page, 'stock', { goods: String(APPLES), left: '1' })
  await tap(page, '立即购买')
  await tap(page, '提交订单')
  await expect(button(page, '立即付款')).toBeVisible()
  await control(page, 'stock', { goods: String(APPLES), left: '0' })
  await tap(page, '立即付款')
  await enterPassword(page)
  await answerDialog(page, '来晚了一步，商品已经售完')
  // The refusal must come before money moves, so no payment may be on record for this buyer.
  expect(await payments(page, username)).toEqual([])
  await back(page)
  await back(page)
  await expectState(page, '等待买家付款')
  await tap(page, '取消订单')
  await answerDialog(page, '确定取消订单吗')
  await expectState(page, '交易关闭')
  await tap(page, '返回')
  await expect(button(page, '立即购买')).toBeVisible()
  // The product page still offers the purchase with nothing in stock. The shortage is reported
  // when the order is submitted.
  await tap(page, '立即购买')
  await tap(page, '提交订单')
  await expectToast(page, '库存不足')
})

test('an order whose answer gets lost is not placed twice', async ({ page }) => {
  const username = await openProduct(page, CRISP_LOTUS)
  // The resident may have orders already, so the test compares with the number from before instead
  // of expecting exactly one.
  const earlierCount = (await control(page, 'orders', { username })).orders.length
  await tap(page, '立即购买')
  // The server carries the order out and just its answer is lost. The app then has to look for the
  // order instead of submitting again, which is why the count rises by one and not by two.
  await loseAnswers(page, 'h5/ShoppingMall/submitOrder')
  await tap(page, '提交订单')
  await answerDialog(page, '下单可能已经成功')
  await expectState(page, '等待买家付款')
  expect((await control(page, 'orders', { username })).orders).toHaveLength(earlierCount + 1)
  await tap(page, '返回')
  await expect(button(page, '立即购买')).toBeVisible()
})

test('an order whose answer gets lost is not placed again after another phone has paid it', async ({ page }) => {
  const username = await openProduct(page, CRISP_LOTUS)
  await tap(page, '立即购买')
  // Lets the order page appear before the endpoints are disturbed, so that the failures hit the
  // submission and not the opening of the page.
  await expect(button(page, '提交订单')).toBeVisible()
  await loseAnswers(page, 'h5/ShoppingMall/submitOrder')
  // With the order list failing as well, the app can't find out whether the order exists. It
  // reports the network and leaves the question to the next try.
  await failRequests(page, 'my/order/orderList')
  await tap(page, '提交订单')
  await expectToast(page, '网络')
  await page.unrouteAll()
  const { orders } = await control(page, 'orders', { username })
  // Marks the order as paid behind the app's back. The second try must recognise it although it is
  // no longer waiting for payment; a search among unpaid orders alone would miss it and order
  // twice.
  await control(page, 'orders', { username, order: orders[0].id, paid: '1' })
  await tap(page, '提交订单')
  await answerDialog(page, '下单可能已经成功')
  await expectState(page, '买家已付款')
  // The orders were counted after the first submission, so an equal length means that the second
  // tap has added none.
  expect((await control(page, 'orders', { username })).orders).toHaveLength(orders.length)
})

test('an order whose answer gets lost is found again by a buyer who goes back and orders once more', async ({ page }) => {
  const username = await openProduct(page, CRISP_LOTUS)
  const earlierCount = (await control(page, 'orders', { username })).orders.length
  await tap(page, '立即购买')
  await expect(button(page, '提交订单')).toBeVisible()
  await loseAnswers(page, 'h5/ShoppingMall/submitOrder')
  // Here the list answers with status 500 instead of breaking off, and the app must treat this as
  // equally unknown.
  await answer(page, 'my/order/orderList', {}, 500)
  await tap(page, '提交订单')
  await expectToast(page, '网络')
  await page.unrouteAll()
  // Leaving the order page discards it, so the knowledge of the unanswered order has to outlive
  // the page for the next one to find it.
  await tap(page, '返回')
  await tap(page, '立即购买')
  await tap(page, '提交订单')
  await answerDialog(page, '下单可能已经成功')
  await expectState(page, '等待买家付款')
  expect((await control(page, 'orders', { username })).orders).toHaveLength(earlierCount + 1)
})

test('a parcel goes to the address that was chosen on the product page, and its freight is paid too', async ({ page }) => {
  const username = await openProduct(page, PEARS)
  await buttonWith(page, '配送').click()
  await buttonWith(page, '石桥镇桥东路26号').first().click()
  await expect(buttonWith(page, '配送')).toContainText('石桥镇桥东路26号')
  await tap(page, '立即购买')
  await expect(buttonWith(page, '苏望川')).toContainText('石桥镇桥东路26号')
  // Waits until the page has slid in.
  await button(page, '提交订单').click({ trial: true })
  await tapStepper(page, '增加')
  await expect(front(page).locator('.total')).toContainText('¥76.00')
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  const [{ amount, order }] = await payments(page, username)
  // The ¥76.00 of the total, freight included, are 7600 in hundredths of a yuan. A payment for the
  // goods alone would be lower.
  expect(amount).toBe(7600)
  await openOrder(page, order, PAID)
  await expect(front(page).getByText('石桥镇桥东路26号')).toBeVisible()
})

test('nothing can be ordered before the picked address shows, while it loads or if it fails to load', async ({ page }) => {
  const username = await openProduct(page, PEARS)
  await expect(buttonWith(page, '配送')).toContainText('云杉路18号')
  await buttonWith(page, '配送').click()
  // Holds the details of the picked address, so the order page opens while they are missing. It
  // must offer no submit button then, or the parcel could go to the default address shown before.
  const release = await holdRequests(page, 'h5/Address/detail')
  await buttonWith(page, '石桥镇桥东路26号').first().click()
  await tap(page, '立即购买')
  await expectTitle(page, '确认订单')
  await expect(button(page, '提交订单')).toHaveCount(0)
  release()
  await buttonWith(page, '苏望川').click()

  await page.unrouteAll()
  // The second half picks the other address with a failing request. An error must block the order
  // just as loading does, until 重试 has brought the address.
  await failRequests(page, 'h5/Address/detail')
  await buttonWith(page, '澄湾街道云杉路18号').first().click()
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, '提交订单')).toHaveCount(0)
  await page.unrouteAll()
  await tap(page, '重试')
  await expect(buttonWith(page, '苏禾音')).toContainText('云杉路18号')
  await tap(page, '提交订单')
  await expect(button(page, '立即付款')).toBeVisible()
  const [{ id }] = (await control(page, 'orders', { username })).orders
  await openOrder(page, id, UNPAID)
  await expect(front(page).getByText('云杉路18号')).toBeVisible()
})

test('a new default address is used once it is saved; the old one stays until then', async ({ page }) => {
  await openProduct(page, PEARS)
  await tap(page, '立即购买')
  await buttonWith(page, '苏禾音').click()
  await tap(page, '编辑 石桥镇桥东路26号')
  await front(page).getByRole('switch', { name: '设为默认地址' }).click()
  await answer(page, 'h5/Address/edit', { error_code: 40000, error_msg: '系统繁忙' })
  await tap(page, '保存')
  await expectToast(page, '地址保存失败')
  await back(page)
  // The pattern needs the name and 默认 within one button, so it tells which entry is the default.
  // After the refused save this is still 苏禾音.
  await expect(buttonWith(page, /苏禾音.*默认/)).toBeVisible()
  await page.unrouteAll()
  await tap(page, '编辑 石桥镇桥东路26号')
  await front(page).getByRole('switch', { name: '设为默认地址' }).click()
  await tap(page, '保存')
  await expect(buttonWith(page, /苏望川.*默认/)).toBeVisible()
  await back(page)
  // The order page, and further back the product page, were open underneath all the time and must
  // both move to the new default when they show again.
  await expect(buttonWith(page, '苏望川')).toContainText('石桥镇桥东路26号')
  await back(page)
  await expect(buttonWith(page, '配送')).toContainText('石桥镇桥东路26号')
})

test('an order shows an address that is saved only after its form has closed', async ({ page }) => {
  await openProduct(page, PEARS)
  await tap(page, '立即购买')
  await buttonWith(page, '苏禾音').click()
  await tap(page, '编辑 澄湾街道云杉路18号3幢502室')
  await type(page, '街道、楼牌号等', '云杉路20号')
  // The save is held while form and address book are closed. The order page therefore shows 18号
  // first and has to change to 20号 by itself when the answer arrives.
  const release = await holdRequests(page, 'h5/Address/edit')
  await tap(page, '保存')
  await back(page)
  await expectTitle(page, '地址管理')
  await back(page)
  await expect(buttonWith(page, '苏禾音')).toContainText('云杉路18号')
  release()
  await expect(buttonWith(page, '苏禾音')).toContainText('云杉路20号')
})

test('an order keeps the address that it was submitted with, and can be paid, while the address book changes', async ({
  page,
}) => {
  const username = await openProduct(page, PEARS)
  await expect(buttonWith(page, '配送')).toContainText('云杉路18号')
  // Holds the order list from before the order page opens until the address book has changed, to
  // keep the submission pending during that time.
  const answerOrders = await holdRequests(page, 'my/order/orderList')
  await tap(page, '立即购买')
  await buttonWith(page, '苏禾音').click()
  await tap(page, '编辑 石桥镇桥东路26号')
  await front(page).getByRole('switch', { name: '设为默认地址' }).click()
  const answerSaving = await holdRequests(page, 'h5/Address/edit')
  await tap(page, '保存')
  await back(page)
  await expectTitle(page, '地址管理')
  await back(page)
  await expect(buttonWith(page, '苏禾音')).toContainText('云杉路18号')
  await tap(page, '提交订单')
  await failRequests(page, 'h5/Address/detail')
  // Starts listening before the save is answered, because the reload that follows could otherwise
  // fail unnoticed. Its failure must not take the pending order away from the buyer.
  const reload = page.waitForEvent('requestfailed', request => request.url().includes('h5/Address/detail'))
  answerSaving()
  await reload
  answerOrders()
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  const [{ order }] = await payments(page, username)
  await openOrder(page, order, PAID)
  // The new default was saved after the tap on 提交订单, so the order must carry 云杉路18号, the address
  // on screen at that moment.
  await expect(front(page).getByText('云杉路18号')).toBeVisible()
})

// The question and the late address overlap: the dialog opens while the account has no address,
// and the address arrives behind it. Declining must then leave the order page open with that
// address.
test('an order stays open if its first address is saved while the question for one still shows', async ({ page }) => {
  await enter(page, '13800000002')
  await openHybrid(page, 'mall/good_detail', { goodId: SOFT_LOTUS })
  await tap(page, '立即购买')
  await answerDialog(page, '您还未设置收货地址，请先设置收货地址', '去设置')
  await tap(page, '新建地址')
  await type(page, '请填写收货人姓名', '沈初夏')
  await type(page, '请填写收货人手机号', '13800000002')
  await type(page, '输入街道、楼牌号等', '环湖路3号')
  const release = await holdRequests(page, 'h5/Address/add')
  await tap(page, '保存')
  await back(page)
  await expectTitle(page, '地址管理')
  await back(page)
  await expect(page.getByRole('dialog')).toContainText('您还未设置收货地址')
  release()
  await expect(page.locator('.address').filter({ hasText: '环湖路3号' })).toBeVisible()
  await tap(page, '取消')
  await expect(buttonWith(page, '沈初夏')).toBeVisible()
})

test('a resident without an address is led to the address book, and one without certification can’t order', async ({ page }) => {
  await enter(page, '13800000002')
  await openHybrid(page, 'mall/good_detail', { goodId: SOFT_LOTUS })
  await expect(front(page).getByText('请选择配送地址')).toBeVisible()
  await tap(page, '立即购买')
  await answerDialog(page, '您还未设置收货地址，请先设置收货地址', '去设置')
  await tap(page, '新建地址')
  await type(page, '请填写收货人姓名', '沈初夏')
  await type(page, '请填写收货人手机号', '13800000002')
  await type(page, '输入街道、楼牌号等', '环湖路3号')
  // The address with 3号 is stored, but the form doesn't learn of it. Saving again with 5号 has to
  // change that entry, so one address with 5号 and none with 3号 may remain.
  await loseAnswers(page, 'h5/Address/add')
  await tap(page, '保存')
  await expectToast(page, '网络')
  await type(page, '输入街道、楼牌号等', '环湖路5号')
  await front(page).getByRole('switch', { name: '设为默认地址' }).click()
  await tap(page, '保存')
  await expect(buttonWith(page, /沈初夏.*默认.*环湖路5号/)).toHaveCount(1)
  await expect(buttonWith(page, '环湖路3号')).toHaveCount(0)
  await back(page)
  await expect(buttonWith(page, '沈初夏')).toBeVisible()
  await tap(page, '提交订单')
  await answerDialog(page, '您尚未进行实名认证，无法购买商品')
  await openHybrid(page, 'mall/good_detail', { goodId: SOFT_LOTUS })
  await expect(buttonWith(page, '配送')).toContainText('环湖路5号')
})

test('a first address can be added and used while the address book doesn’t load', async ({ page }) => {
  await enter(page, '13800000002')
  // The address book keeps failing for the whole test, so the form can't look up whether an
  // earlier save succeeded.
  await answer(page, 'h5/Address/getList', '', 500)
  await openHybrid(page, 'mall/good_detail', { goodId: SOFT_LOTUS })
  await tap(page, '立即购买')
  await tap(page, '去设置')
  await tap(page, '+ 新建地址')
  await type(page, '请填写收货人姓名', '沈初夏')
  await type(page, '请填写收货人手机号', '13800000002')
  await type(page, '输入街道、楼牌号等', '环湖路3号')
  await front(page).getByRole('switch', { name: '设为默认地址' }).click()
  // Breaks off just the first save. The second one could reach the server, but with the list
  // unavailable the app first asks whether to save again, as a duplicate can't be ruled out.
  await page.route(endpoint('h5/Address/add'), route => route.abort(), { times: 1 })
  await tap(page, '保存')
  await expectToast(page, '网络')
  await tap(page, '保存')
  await answerDialog(page, '保存可能已经成功', '再次保存')
  await expectTitle(page, '地址管理')
  // A list that failed to load must not be presented as an empty one, least of all after an
  // address was saved.
  await expect(front(page).getByText('您还没有收货地址哦！')).toHaveCount(0)
  await back(page)
  await expect(buttonWith(page, '沈初夏')).toContainText('环湖路3号')
})

test('a second try to add an address leaves one alone that another phone has added meanwhile', async ({ page }) => {
  await enter(page)
  await openHybrid(page, 'mall_address/addaddress')
  await type(page, '请填写收货人姓名', '苏晚晴')
  await type(page, '请填写收货人手机号', '13800000031')
  await type(page, '输入街道、楼牌号等', '桥西路3号')
  await failRequests(page, 'h5/Address/add')
  await tap(page, '保存')
  await expectToast(page, '网络')
  await page.unrouteAll()
  // The list now holds an address of another name, phone and street. The form must not mistake it
  // for its own lost one and overwrite it.
  const others = [{ id: 77, user_name: '王小明', user_phone: '13800000032', detail: '环湖路9号' }]
  await answer(page, 'h5/Address/getList', { error_code: 0, data: { list: others } })
  // Listens for both endpoints before the tap, so the first request decides: add leaves the
  // foreign entry alone, edit would replace it.
  const saving = page.waitForRequest(/h5\/Address\/(add|edit)/)
  await tap(page, '保存')
  expect((await saving).url()).toContain('h5/Address/add')
})

test('an edited address keeps its town; a refused change stays in the form; a deleted address gives way to the default one', async ({
  page,
}) => {
  await openProduct(page, SOFT_LOTUS)
  await buttonWith(page, '配送').click()
  await buttonWith(page, '石桥镇桥东路26号').first().click()
  await expect(buttonWith(page, '配送')).toContainText('石桥镇桥东路26号')
  await buttonWith(page, '配送').click()
  await tap(page, '编辑 石桥镇桥东路26号')
  await expect(button(page, '石桥镇')).toBeVisible()
  await type(page, '街道、楼牌号等', '桥东路28号')
  await answer(page, 'h5/Address/edit', { error_code: 40000, error_msg: '系统繁忙' })
  await tap(page, '保存')
  await expectToast(page, '地址保存失败')
  await page.unrouteAll()
  await tap(page, '保存')
  await expectTitle(page, '地址管理')
  await back(page)
  // The 市 directly before 石桥镇 shows that the full region survived, although the form was changed
  // in the street alone.
  await expect(buttonWith(page, '配送')).toContainText('市石桥镇桥东路28号')
  await buttonWith(page, '配送').click()
  await tap(page, '编辑 石桥镇桥东路28号')
  await tap(page, '删除')
  // The deleted address was the one picked for this product, so the page has to fall back to the
  // default, 云杉路18号.
  await expect(buttonWith(page, '石桥镇')).toHaveCount(0)
  await back(page)
  await expect(buttonWith(page, '配送')).toContainText('云杉路18号')

  await tap(page, '立即购买')
  await buttonWith(page, '苏禾音').click()
  await tap(page, '编辑 澄湾街道云杉路18号3幢502室')
  await type(page, '街道、楼牌号等', '云杉路20号')
  await tap(page, '保存')
  await expectTitle(page, '地址管理')
  await back(page)
  await expect(buttonWith(page, '苏禾音')).toContainText('云杉路20号')
  await back(page)
  await expect(buttonWith(page, '配送')).toContainText('云杉路20号')
})

test('goods can be listed by category, sorted and searched, and the shop remembers the searches', async ({ page }) => {
  await enter(page)
  // Both requests of the shop's home page fail, and a single tap on 重试 must repeat them together.
  for (const endpoint of ['getProductCat', 'info']) await failRequests(page, `h5/ShoppingMall/${endpoint}`)
  await openHybrid(page, 'mall/mall_home')
  await expect(button(page, '重试')).toBeVisible()
  await page.unrouteAll()
  await tap(page, '重试')
  const goods = front(page).locator('.product-card')
  await front(page).getByRole('tab', { name: '粮油干货' }).click()
  await expect(front(page).locator('.entry')).toHaveCount(10)
  // Scrolls down to the twelfth product. Sorting by price must then return the list to its top, or
  // the cheapest goods would be out of sight.
  await goods.nth(11).scrollIntoViewIfNeeded()
  await front(page).getByRole('tab', { name: '价格' }).click()
  await expect(goods.first()).toContainText('石磨面粉')
  await expect(goods.first()).toBeInViewport()
  await tap(page, '全部分类')
  await expectTitle(page, '分类')
  await front(page).getByRole('tab', { name: '茶叶冲饮' }).click()
  await expect(front(page).locator('.entry')).toHaveCount(9)
  await tap(page, '白茶')
  await expect(goods).toHaveCount(2)

  const field = front(page).getByRole('searchbox')
  for (const word of ['香醋', '红糖', '没有的']) {
    await field.fill(word)
    await tap(page, '搜索')
  }
  await expect(front(page).getByText('暂无合适的商品展示')).toBeVisible()
  await field.focus()
  // The latest word comes first, and a search without results is remembered too.
  await expect(front(page).locator('.search-history li')).toHaveText(['没有的', '红糖', '香醋'])
  await tap(page, '香醋')
  await expect(goods).toHaveCount(2)
  await field.focus()
  await tap(page, '删除搜索历史')
  await expectToast(page, '搜索历史已清空')
})

test('a link can’t say what an order costs', async ({ page }) => {
  await enter(page)
  // The link carries its own product details with a price of ¥0.01. The second link names just the
  // id and opens, so it is this page that is barred and not links as such.
  await openLink(page, `pages/mall/confirm_order.html?goodDetail={"product_id":${SOFT_LOTUS},"price":"0.01"}`)
  // Links can't open this page. The app says that it lacks the page, and offers an update.
  await tap(page, '暂不更新')
  await openLink(page, `pages/mall/good_detail.html?goodId=${SOFT_LOTUS}`)
  await expect(button(page, '立即购买')).toBeVisible()
})
