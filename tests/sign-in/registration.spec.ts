/*
 * Drives registration and password renewal through the real pages: the straight path, lost
 * answers, a number changed halfway, refused input, and a countdown under a faked clock. A test
 * takes its phone number from freshNumber if no account may exist yet, or from newcomer if one
 * must, and carries it from page to page. Disturbances such as a lost or held answer are arranged
 * around the tap that sends the request. Forms are filled in a fixed order, because what a page
 * answers depends on what was typed before.
 */
import {
  closeAlert,
  answer,
  back,
  button,
  control,
  holdRequests,
  enter,
  expect,
  openLink,
  front,
  loseAnswerOnce,
  newcomer,
  tabBar,
  tap,
  test,
  expectTitle,
  expectToast,
  type,
} from '../city'
import { acceptTerms, CODE, enterCode, freshNumber, openSignIn, renewPassword, signIn } from './steps'

test('a newcomer registers, forgets the password, and comes back to sign-in each time', async ({ page }) => {
  const number = freshNumber()
  await openSignIn(page)
  await tap(page, '新用户注册')
  await expectTitle(page, '注册')
  await enterCode(page, '请输入您的手机号码', number)
  await type(page, '6-12位字母加数字组合的密码', 'spring26')
  await acceptTerms(page)
  // The server creates the account, but the page doesn't learn of it, so the form stays open for
  // another try.
  await loseAnswerOnce(page, 'login/front_user/register', () => tap(page, '注册'))
  // The first request has registered the account without this invitation code.
  await type(page, '请输入邀请码(选填)', 'qq01')
  await tap(page, '注册')
  await closeAlert(page, '该手机号已经注册')
  // Emptying the field makes the form equal to the one first sent. The repeated request then
  // counts as the same registration and succeeds, while the one with "qq01" was told that the
  // number is taken.
  await type(page, '请输入邀请码(选填)', '')
  await tap(page, '注册')
  await closeAlert(page, '注册成功')

  await tap(page, '忘记密码？')
  await expectTitle(page, '忘记密码')
  await type(page, '请输入手机号', number)
  // enterCode would wait for the countdown after its tap. Here the answer is lost, so the code is
  // typed directly, and the next page must open all the same.
  await loseAnswerOnce(page, 'login/front_user/getpasswordvertify', () => tap(page, '获取验证码'))
  await type(page, '验证码', CODE)
  await tap(page, '下一步')
  await expectTitle(page, '重设密码')
  await type(page, '新密码', 'autumn26')
  await type(page, '确认新密码', 'autumn26')
  // Enter sends the form and loses its answer. The tap that follows sends the same password again,
  // which must still end in success.
  await loseAnswerOnce(page, 'login/front_user/changePassword', () => page.keyboard.press('Enter'))
  await tap(page, '确定')
  await closeAlert(page, '更改密码成功')
  // The pages for a new password have closed.
  await expect(page.locator('.web-view')).toHaveCount(1)
  await signIn(page, number, 'autumn26')
  await expect(tabBar(page)).toBeVisible()
})

test('a newcomer registers and resets the password on the pages of the newer layer', async ({ page }) => {
  const number = freshNumber()
  await enter(page)
  await openLink(page, 'pages/login/Registe')
  await expectTitle(page, '注册')
  // These pages also work without a session.
  await page.evaluate(() => localStorage.removeItem('jk_user_token'))
  // The wait starts before the tap, since a request that had already gone out would be missed.
  const request = page.waitForRequest(/front_user\/register/)
  await enterCode(page, '请输入手机号', number)
  await type(page, '6-12位字母加数字组合密码', 'spring26')
  await tap(page, '提交')
  // The password mustn't stand in the address.
  expect((await request).url()).not.toContain('?')
  await closeAlert(page, '注册成功')
  await signIn(page, number, 'spring26')
  await expect(tabBar(page)).toBeVisible()

  await openLink(page, 'pages/login/ForgetPwd')
  await expectTitle(page, '忘记密码')
  await tap(page, '下一步')
  await expectToast(page, '请填写手机号')
  await renewPassword(page, number, '提交')
  await expect(button(page, '登录')).toBeVisible()
  await back(page)
  await expect(tabBar(page)).toBeVisible()
})

test('a new password is for the number whose code was checked, even if another one was typed meanwhile', async ({ page }) => {
  const { username } = await newcomer(page)
  await openSignIn(page)
  await tap(page, '忘记密码？')
  await expectTitle(page, '忘记密码')
  await enterCode(page, '请输入手机号', username)
  // Holding the check leaves time to change the number between the question and its answer.
  const release = await holdRequests(page, 'login/front_user/checkvertifyiscorrect')
  const checked = page.waitForRequest('**/checkvertifyiscorrect')
  await page.keyboard.press('Enter')
  // Typing may go on only after the request has left, or it would carry the second number.
  await checked
  await type(page, '请输入手机号', freshNumber())
  release()
  await type(page, '新密码', 'autumn26')
  await type(page, '确认新密码', 'autumn26')
  await tap(page, '确定')
  await closeAlert(page, '更改密码成功')
  // Had the new password gone to the number typed later, this sign-in with the first one would
  // fail.
  await signIn(page, username, 'autumn26')
  await expect(tabBar(page)).toBeVisible()
})

test('a refused form says why and keeps what was typed', async ({ page }) => {
  // Reads the values in document order. A checkbox gives its value here, not whether it is
  // checked.
  const inputValues = () =>
    front(page)
      .locator('input')
      .evaluateAll(fields => fields.map(field => (field as HTMLInputElement).value))
  const expectRefusal = async (name: string, text: string) => {
    const before = await inputValues()
    await tap(page, name)
    await closeAlert(page, text)
    expect(await inputValues()).toEqual(before)
  }
  const { username } = await newcomer(page)
  await openSignIn(page)
  await tap(page, '新用户注册')
  await expectTitle(page, '注册')
  await expectRefusal('注册', '请先阅读并同意用户协议和隐私政策')
  await acceptTerms(page)
  // The rows build on each other: one changes a single field and leaves the others as they are. So
  // the code 111111 first leads to the missing password, and is itself reported only in the last
  // row, once the number is new and the password valid.
  for (const [field, text, name, fault] of [
    ['请输入您的手机号码', '', '获取验证码', '请先输入手机号'],
    ['请输入您的手机号码', '10700000000', '获取验证码', '手机号格式错误，请重新输入'],
    ['请输入您的手机号码', username, '获取验证码', '该手机号已经注册'],
    ['验证码', '', '注册', '请填写验证码'],
    ['验证码', '111111', '注册', '请输入密码'],
    ['6-12位字母加数字组合的密码', '123456123456', '注册', '密码必须位6~12位字母和数字组合'],
    ['6-12位字母加数字组合的密码', 'spring26', '注册', '该手机号已经注册'],
    ['请输入您的手机号码', freshNumber(), '注册', '验证码错误，请重新输入'],
  ]) {
    await type(page, field, text)
    await expectRefusal(name, fault)
  }
  await answer(page, 'login/front_user/getVertify', { success: false, error_code: 40010 })
  await expectRefusal('获取验证码', '验证码发送失败，请重试')
  await expect(button(page, '获取验证码')).toBeEnabled()
  await back(page)

  await tap(page, '忘记密码？')
  await expectTitle(page, '忘记密码')
  await type(page, '请输入手机号', freshNumber())
  await expectRefusal('获取验证码', '该用户不存在，请前往注册页面注册')
  await type(page, '验证码', CODE)
  // The code is the right one, but none was sent to this number, as it has no account.
  await expectRefusal('下一步', '请先获取验证码')
  await enterCode(page, '请输入手机号', username)
  // The SMS codes expire too.
  await control(page, 'expire', { username })
  await expectRefusal('下一步', '验证码超时,请重新获取')
})

test('the countdown goes on while the app is in the background', async ({ page }) => {
  // The clock must be faked before the app loads, so that the app's timers run on it.
  await page.clock.install()
  await openSignIn(page)
  await tap(page, '新用户注册')
  await enterCode(page, '请输入您的手机号码', freshNumber())
  // fastForward jumps ahead and fires a due timer at most once, so a countdown that subtracted one
  // per tick would hardly move. After 45 s, 10 to 15 s may remain, which leaves up to 5 s for the
  // steps in between; 15 s more end it.
  await page.clock.fastForward(45_000)
  await expect(front(page).getByText(/^\(1[0-5]s\)后重新获取$/)).toBeVisible()
  await page.clock.fastForward(15_000)
  await expect(button(page, '重新获取')).toBeEnabled()
})
