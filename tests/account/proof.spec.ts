/*
 * Browser tests of how a resident proves their identity, by a face check at Alipay or by a bank
 * card. chooseMethod signs in an uncertified resident and opens one of the two forms; checkFace or
 * fillCardForm takes it from there. The outcome is read from the result page and from
 * jk_certification in storage, which holds 1 after a success, 2 after a failed face check and -1
 * after a card that doesn't match.
 */
import type { Page } from '@playwright/test'
import {
  closeAlert,
  answer,
  back,
  button,
  closeAdvert,
  control,
  expect,
  openLink,
  front,
  loseAnswers,
  buttonWith,
  stored,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { enterMyTab } from './steps'

/**
 * The last digit is a check digit. The weighted sum of the first 17 digits is 315, which leaves 7
 * when divided by 11, and that calls for a 5. The same number ending in 4 is therefore refused in
 * the first test.
 */
const number = '860181199203140025'

/** Signs in a resident without a certification, and chooses how to get one. */
async function chooseMethod(page: Page, method: string) {
  await enterMyTab(page, '13800000002')
  await buttonWith(page, '未实名').click()
  await buttonWith(page, method).click()
}

/** Runs a face check at Alipay, which opens in a window of its own and closes it at the end. */
async function checkFace(page: Page, button: string, result: string) {
  // Both waits, for the window and for its closing, are set up before the click that causes the
  // event, or a quick window could be missed. The parameter button is a label here and hides the
  // imported function of that name.
  const popup = page.context().waitForEvent('page')
  await tap(page, button)
  const alipay = await popup
  const closing = alipay.waitForEvent('close')
  await alipay.getByRole('button', { name: result, exact: true }).click()
  await closing
  await page.evaluate(() => window.phone!.comeBack())
}

test('a resident is certified by a face check at Alipay', async ({ page }) => {
  await chooseMethod(page, '人脸识别')
  // Both fields are typed anew in each round. The last round leaves a valid name behind, so only
  // the number has to be corrected afterwards, and there it is accepted with blanks in it.
  for (const [name, id, fault] of [
    ['', '', '请输入姓名！'],
    ['苏小满', '', '请输入身份证号'],
    ['苏小满', '860181199203140024', '身份证号格式不合法'],
  ]) {
    await type(page, '持卡人姓名', name)
    await type(page, '持卡人身份证', id)
    await tap(page, '下一步')
    await expectToast(page, fault)
  }
  await type(page, '持卡人身份证', '860181 19920314 0025')
  await checkFace(page, '下一步', '刷脸通过')
  await expect(page.getByRole('dialog')).toHaveCount(1)
  await expect(page.getByRole('dialog')).toContainText('已经完成人脸识别认证了吗?')
  await tap(page, '完成')
  await expect(front(page).getByText('您已实名认证成功')).toBeVisible()
  await tap(page, '查看认证信息')
  await expect(front(page).getByText('86018119920314****')).toBeVisible()
  await back(page)
  await back(page)
  await expect(buttonWith(page, '已实名')).toBeVisible()
})

test('a failed face check leads back to the choice of methods; a phone without Alipay is told so', async ({ page }) => {
  await chooseMethod(page, '人脸识别')
  await type(page, '持卡人姓名', '苏小满')
  await type(page, '持卡人身份证', number)
  await checkFace(page, '下一步', '刷脸未通过')
  // 取消 leads back to the form with its entries kept, which is why the second check starts without
  // typing anything.
  await tap(page, '取消')
  await checkFace(page, '下一步', '刷脸未通过')
  await tap(page, '完成')
  await expect(front(page).getByText('实名未通过')).toBeVisible()
  expect(await stored(page, 'jk_certification')).toBe('2')
  await tap(page, '重新认证')
  await expectTitle(page, '实名认证')
  await page.evaluate(() => window.phone!.apps('weixin'))
  await buttonWith(page, '人脸识别').click()
  await type(page, '持卡人姓名', '苏小满')
  await type(page, '持卡人身份证', number)
  await tap(page, '下一步')
  await expect(front(page).getByText('未安装支付宝')).toBeVisible()
})

test('a passed face check counts even if the phone has killed the app during the check', async ({ page }) => {
  await chooseMethod(page, '人脸识别')
  await type(page, '持卡人姓名', '苏小满')
  await type(page, '持卡人身份证', number)
  const popup = page.context().waitForEvent('page')
  await tap(page, '下一步')
  const alipay = await popup
  await alipay.getByRole('button', { name: '刷脸通过', exact: true }).click()
  // Reloading drops what the app held in memory, including its question about the check. The
  // result must now come from the server when the page is opened by its link.
  await page.reload()
  await closeAdvert(page)
  await openLink(page, 'hybrid/html/pages/realname_certification/face_certification.html')
  await expect(front(page).getByText('您已实名认证成功')).toBeVisible()
  expect(await stored(page, 'jk_certification')).toBe('1')
  await tap(page, '查看认证信息')
  await expect(front(page).getByText('苏小满')).toBeVisible()
})

test('a tapped message opens its page over the question about the face check', async ({ page }) => {
  await chooseMethod(page, '人脸识别')
  await type(page, '持卡人姓名', '苏小满')
  await type(page, '持卡人身份证', number)
  const popup = page.context().waitForEvent('page')
  await tap(page, '下一步')
  await (await popup).getByRole('button', { name: '刷脸通过', exact: true }).click()
  // Both calls run in one step, so the message is tapped just as the app returns and wants to ask
  // its question. After 返回 the question must still be there to be answered with 完成.
  await page.evaluate(() => {
    window.phone!.comeBack()
    window.phone!.tap({ type: 6 })
  })
  await expectTitle(page, '服务通知')
  await tap(page, '返回')
  await tap(page, '完成')
  await expect(front(page).getByText('您已实名认证成功')).toBeVisible()
})

async function fillCardForm(page: Page) {
  await type(page, '持卡人姓名', '苏小满')
  await type(page, '持卡人身份证', number)
  await type(page, '银行卡卡号', '6210 1288 1200 7788')
  await type(page, '开户手机号码', '13912345678')
}

test('a resident is certified by a bank card, after refusals and a lost answer', async ({ page }) => {
  await chooseMethod(page, '银联认证')
  await tap(page, '确  认')
  await expectToast(page, '请输入持卡人姓名！')
  await fillCardForm(page)
  await type(page, '开户手机号码', '1391234567')
  await tap(page, '确  认')
  await expectToast(page, '手机号格式不正确')
  await type(page, '开户手机号码', '13912345678')
  await control(page, 'unionpay', { result: 'mismatch' })
  await tap(page, '确  认')
  await expect(front(page).getByText('实名未通过')).toBeVisible()
  expect(await stored(page, 'jk_certification')).toBe('-1')

  await tap(page, '重新认证')
  await buttonWith(page, '银联认证').click()
  await fillCardForm(page)
  // Unlike a mismatch, which ends on the result page and needs a new form, a refusal leaves the
  // filled form open, so 确  认 is simply tapped again.
  await control(page, 'unionpay', { result: 'refused' })
  await tap(page, '确  认')
  await closeAlert(page, '暂不支持该银行卡')
  // The loss is never lifted and the button isn't tapped again. The app has to find out by itself
  // that the certification succeeded.
  await loseAnswers(page, 'personal/user_union_certification/nameAuth')
  await tap(page, '确  认')
  await expect(front(page).getByText('您已实名认证成功')).toBeVisible()
  await tap(page, '查看认证信息')
  await expect(front(page).getByText('6210128812007788')).toBeVisible()
  await back(page)
  await back(page)
  await expect(buttonWith(page, '已实名')).toBeVisible()
})

test('a resident who was meanwhile certified by another method has no bank card to look at', async ({ page }) => {
  await chooseMethod(page, '银联认证')
  await fillCardForm(page)
  // These answers are set only now because chooseMethod needs a resident who still counts as 未实名.
  // The card is turned down, but the profile already reports a certification, so the page must
  // show success.
  await answer(page, 'personal/user_profile/getselfprofile', { success: true, certification: 1, data: { certificate_method: 1 } })
  await answer(page, 'personal/user_union_certification/nameAuth', { error_code: -1, error_msg: '您已通过实名认证' })
  await tap(page, '确  认')
  await expect(front(page).getByText('您已实名认证成功')).toBeVisible()
  await expect(button(page, '查看认证信息')).toHaveCount(0)
})
