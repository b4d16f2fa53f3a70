/*
 * Takes a resident through signing up for courses, from the choice of an institution to the form,
 * its confirmation and, where there is a fee, the pay desk. Most tests start with `openCourse`,
 * which ends on the page of a course, and some finish with `openSignups`, whose marks tell how
 * many sign-ups the server has kept. Requests are held, broken or answered falsely just before the
 * step that sends them, so that the earlier pages load normally. `page.unrouteAll` has to come
 * before the next such change where the previous one must not linger.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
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
  stored,
  tap,
  tapTwice,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { addPhoto, answerDialog, enterPassword, expectPaid, payments, expectState, WALLET } from './steps'

async function openCourse(page: Page, institution: string, course: string) {
  const user = await enter(page)
  await tap(page, '我的')
  // The wallet's entry is stored some time after sign-in. The form takes over the resident's data,
  // and a course opened too early could find it missing.
  await expect.poll(() => stored(page, 'jk_wallet')).toBeTruthy()
  await openLink(page, 'pages/apply/index.html')
  // Tapped before an institution is chosen, to check the refusal on the way.
  await tap(page, '进入报名')
  await expectToast(page, '请先选择机构')
  await tap(page, '请选择')
  await page.getByRole('button', { name: institution }).click()
  await tap(page, '确认')
  await tap(page, '进入报名')
  await buttonWith(page, course).click()
  return user
}

/** Opens the resident's sign-ups, and returns the mark that each of them has. */
const openSignups = async (page: Page) => {
  // The result is a locator, not a number, so the caller's `toHaveCount` keeps counting until the
  // list has loaded.
  await openHybrid(page, 'apply/my_activity')
  await expectTitle(page, '我的报名')
  return front(page).getByText('报名成功')
}

test('one sign-up takes two places of a free course, and the back key leads to the institutions', async ({ page }) => {
  await openCourse(page, '市老年大学', '智能手机入门')
  await tap(page, '报名课程')
  await expect(front(page).getByPlaceholder('请填写报名人姓名')).toHaveValue('苏禾音')
  await tap(page, '增加人数')
  await tap(page, '下一步')
  await expect(front(page).getByText('人数：')).toBeVisible()
  // While the request is held, a second tap and the back key must both have no effect. The final
  // count shows it: two places give two marks, and a repeated request would give four.
  const release = await holdRequests(page, 'h5/Signup/submitOrder')
  await tapTwice(button(page, '提交'))
  await back(page)
  release()
  await tap(page, '查看详情')
  await expect(front(page).getByText('x2')).toBeVisible()
  await expect(front(page).getByText('报名时已缴费:否')).toBeVisible()
  await back(page)
  await expectTitle(page, '教育报名')
  await expect(await openSignups(page)).toHaveCount(2)
})

test('a course with a fee is ordered, and is left unpaid or paid at once', async ({ page }) => {
  const { username } = await openCourse(page, '城市少年宫', '暑期陶艺班')
  await tap(page, '报名课程')
  await expect(front(page).getByPlaceholder('请填写报名人姓名')).toHaveValue('苏禾音')
  // A blank name is also wrong, but the missing photo has to be reported first. The loop below
  // then starts with the name.
  await type(page, '请填写报名人姓名', ' ')
  await tap(page, '下一步')
  await expectToast(page, '请填写报名照片')
  await addPhoto(page, '从相册中选择')
  await type(page, '请填写紧急联系人', '林暖舟')
  await type(page, '请填写年龄', '9岁')
  await expect(front(page).getByPlaceholder('请填写年龄')).toHaveValue('9')
  // The rows follow the order in which the form checks its fields. Each round expects the fault of
  // one field and then corrects it, so the next round meets the next fault.
  const faults = [
    ['请填写报名人姓名', '苏小满', '姓名填写有误，请重填'],
    ['请填写报名人身份证号码', '86018119880917003x', '身份证号码有误，请重填'],
    ['请填写报名人联系方式', '13800000001', '手机号码有误，请重填'],
  ]
  // Wrong in its last character alone: the weighted sum of the first 17 digits is 398, which
  // leaves 2 when divided by 11, and 2 stands for X. The lower-case x typed later is shown as X.
  await type(page, '请填写报名人身份证号码', '860181198809170031')
  await type(page, '请填写报名人联系方式', '12800000001')
  for (const [field, text, fault] of faults) {
    await tap(page, '下一步')
    await expectToast(page, fault)
    await type(page, field, text)
  }
  await tap(page, '下一步')
  await expect(front(page).getByText('86018119880917003X')).toBeVisible()
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  // Leaving the desk and then the page below it must keep the order, which waits for its payment
  // and already counts as a sign-up.
  await back(page)
  await back(page)
  await expectState(page, '等待买家付款')
  await expect(front(page).getByText('¥260.00').first()).toBeVisible()
  await back(page)
  await expectTitle(page, '教育报名')
  await expect(await openSignups(page)).toHaveCount(1)

  await openLink(page, 'pages/apply/classdetail.html?classid=32')
  await tap(page, '报名课程')
  await tap(page, '增加人数')
  await tap(page, '下一步')
  await expect(front(page).getByText('¥301.00')).toHaveCount(3)
  await tap(page, '提交订单')
  await tap(page, '立即付款')
  await enterPassword(page)
  await expectPaid(page)
  // The order left unpaid above adds nothing here, so the list holds one payment, of ¥301.00 in
  // hundredths.
  expect(await payments(page, username)).toMatchObject([{ amount: 30100, type: WALLET }])
  await tap(page, '查看详情')
  await expect(front(page).getByText('报名费用：¥301.00')).toBeVisible()
  await expect(await openSignups(page)).toHaveCount(2)
})

test('the number of places is checked; late profile data doesn’t mix with what was typed', async ({ page }) => {
  // Held before sign-in, since the profile is requested soon after it.
  const release = await holdRequests(page, 'personal/user_profile/getselfprofile')
  await enter(page)
  await openLink(page, 'pages/apply/classdetail.html?classid=32')
  // Sets by hand the marks of a certified resident with a wallet, as the held profile can't be
  // relied on for them.
  await page.evaluate(() => Object.assign(localStorage, { jk_certification: '1', jk_wallet: '5001' }))
  await tap(page, '报名课程')
  await type(page, '请填写报名人姓名', '苏小满')
  release()
  await type(page, '请填写报名人联系方式', '13800000001')
  // The profile belongs to the signed-in resident, but another name has been typed. Filling in the
  // number now would mix two people.
  await expect(front(page).getByPlaceholder('请填写报名人身份证号码')).toHaveValue('')
  await type(page, '请填写报名人身份证号码', '860181201609120024')
  const count = front(page).getByLabel('人数', { exact: true })
  for (const places of ['', '0', '999']) {
    await count.fill(places)
    await count.press('Enter')
    await expectToast(page, '人数填写有误，请重填')
  }
  await expectTitle(page, '报名信息填写')
})

test('a sign-up is refused if others have taken the last place meanwhile', async ({ page }) => {
  await control(page, 'courses', { course: '35', left: '1' })
  await openCourse(page, '望潮陶坊', '拉坯周末班')
  await tap(page, '报名课程')
  await expect(front(page).getByPlaceholder('请填写报名人姓名')).toHaveValue('苏禾音')
  // Takes the one place that `left` had set aside, while the form is already open. The page learns
  // of it when the order is submitted.
  await control(page, 'courses', { course: '35' })
  await tap(page, '下一步')
  await tap(page, '提交订单')
  await expectToast(page, '名额已满，请选择其他课程')
  await back(page)
  await expect(front(page).getByPlaceholder('请填写报名人姓名')).toHaveValue('苏禾音')
  await back(page)
  await tap(page, '名额已满')
  await closeAlert(page, '课程报名名额已满')
})

test('null entries in an order leave its course visible', async ({ page }) => {
  await enter(page)
  const course = { product_name: '暑期陶艺班', product_price: '260.00', product_count: 1 }
  // There is a null among the shops and another among the goods of a shop, so both levels have to
  // skip it.
  const detail = [null, { shop_name: '城市少年宫', detail: [null, course] }]
  await answer(page, 'my/order/detail', { error_code: 0, data: { data: { order_id: 61014, order_status: '1', detail } } })
  await openHybrid(page, 'apply/applyorderdetail', { orderId: 61014 })
  await expectTitle(page, '订单详情')
  await expect(front(page).getByText('暑期陶艺班')).toBeVisible()
})

test('a free course takes sign-ups while the list of earlier ones is down', async ({ page }) => {
  await openCourse(page, '市老年大学', '智能手机入门')
  await tap(page, '报名课程')
  await expect(front(page).getByPlaceholder('请填写报名人姓名')).toHaveValue('苏禾音')
  // The earlier sign-ups serve as a check, and their failure must not block a new one.
  await answer(page, 'h5/Signup/recordList', {}, 500)
  await tap(page, '下一步')
  await tap(page, '提交')
  await expect(button(page, '查看详情')).toBeVisible()
})

test('after a sign-up without a clear answer, the next try first checks whether it has succeeded', async ({ page }) => {
  await openCourse(page, '市老年大学', '智能手机入门')
  await tap(page, '报名课程')
  await expect(front(page).getByPlaceholder('请填写报名人姓名')).toHaveValue('苏禾音')
  // Breaks the list of sign-ups along with the submission, so the page can't tell whether the
  // first try succeeded.
  await failRequests(page, 'h5/Signup/')
  await tap(page, '下一步')
  await tap(page, '提交')
  await expectToast(page, '网络超时，请检查网络！')
  await page.unrouteAll()
  await answer(page, 'h5/Signup/submitOrder', { error_code: 40000, error_msg: '报名系统维护中' })
  await tap(page, '提交')
  await closeAlert(page, '报名系统维护中')
  await page.unrouteAll()
  // Now the list can be read and shows no sign-up, so the page reports a plain timeout and stays
  // where it is.
  await failRequests(page, 'h5/Signup/submitOrder')
  await tap(page, '提交')
  await expectToast(page, '网络超时，请检查网络！')
  await expectTitle(page, '报名信息提交')
  await page.unrouteAll()
  // This time the sign-up is kept and just its answer is lost. The page must find it and lead to
  // the list instead of inviting another try.
  await loseAnswers(page, 'h5/Signup/submitOrder')
  await tap(page, '提交')
  await answerDialog(page, '报名可能已经成功')
  await expectTitle(page, '我的报名')
  await expect(front(page).getByText('智能手机入门')).toBeVisible()
  await back(page)
  await expectTitle(page, '教育报名')
})
