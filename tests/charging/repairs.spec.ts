/*
 * Fills in the fault report step by step, submitting after each step to see which check stops it
 * next: phone number, charger number, picture, then description. The second half sends the report
 * while its answer gets lost, and checks that repeating it takes the driver's consent.
 */
import { cameraSees } from '../camera'
import { expect, front, loseAnswerOnce, pick, tap, test, expectTitle, expectToast, type } from '../city'
import { accountOf, chargeServer, expectChargeTab, openMyCharging } from './steps'

// The charger's number is the part between the slashes and the dot, here 8601180101, which the
// form must contain after scanning.
test.use(cameraSees('hlht://8601180101.QT7R2KX4P/'))

test('a broken charger is reported by its code, with a photo', async ({ page }) => {
  const username = await openMyCharging(page)
  await tap(page, '故障报修')
  await expect(front(page).getByPlaceholder('请输入手机号码')).toHaveValue(username)
  const submitFails = async (text: string) => {
    await tap(page, '提交')
    await expectToast(page, text)
  }
  await type(page, '请输入手机号码', '1')
  await submitFails('手机号码有误，请检查')
  // Adds a space after the first three digits. The number still passes, and the stored report has
  // it without the space.
  await type(page, '请输入手机号码', username.replace(/^.../, '$& '))
  await submitFails('请输入终端号码')
  await type(page, '请输入终端号', '860118010')
  await submitFails('终端号码有误，请检查')
  await tap(page, '立即扫码')
  await expectTitle(page, '故障报修')
  await expect(front(page).getByPlaceholder('请输入终端号', { exact: true })).toHaveValue('8601180101')
  await submitFails('请上传图片')
  await tap(page, '添加图片')
  await pick(page, '从手机相册选择', '<svg xmlns="http://www.w3.org/2000/svg" width="60" height="40"><circle r="30"/></svg>')
  await expectToast(page, '图片上传成功')
  await submitFails('请输入问题描述')
  await type(page, '补充更多信息，以使我们诊断问题', '屏幕不亮')
  await front(page).getByRole('checkbox', { name: '故障灯常亮' }).click()
  await front(page).getByRole('checkbox', { name: '二维码无法识别' }).click()
  // The operator stores this report, but the app doesn't learn of it, so the next attempt asks
  // first.
  await loseAnswerOnce(page, `${chargeServer}pile/repair`, () => tap(page, '提交'))
  await tap(page, '提交')
  await expect(page.getByRole('dialog')).toContainText('可能已经提交成功')
  await tap(page, '取消')
  // Exactly one report: cancelling the question sent nothing. The reasons don't follow the order
  // of the clicks.
  expect((await accountOf(page, username)).repairs).toEqual([
    {
      mobile: username,
      eq_no: '8601180101',
      exception_desc: '屏幕不亮',
      exception_pics: expect.stringContaining('/charging/upload/feedback_images/'),
      exception_reason: '位置描述不准确,二维码无法识别,故障灯常亮',
    },
  ])
  await tap(page, '提交')
  await tap(page, '再次提交')
  await expectToast(page, '报修成功')
  await expectChargeTab(page, '我的')
})
