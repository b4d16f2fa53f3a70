/*
 * Drives the account pages in a browser: registration, a new password, sign-in by password, WeChat
 * or Apple, and the page that grants a partner app a code. The small helpers at the top find
 * fields and buttons by their visible names, and the tests chain them into whole journeys.
 * Accounts are made afresh with `freshNumber`, `newcomer` or `enter`, while `control` and `answer`
 * bring about expiry and failures. Order matters within a test, because later steps build on the
 * page, the typed fields and the session that earlier ones left.
 */
import type { Page } from '@playwright/test'
import { answer, closeAdvert, control, enter, expect, follow, launch, newcomer, stored, test, told } from './city'

/**
 * Typed wherever a form is meant to accept the code; the test of refusals uses 111111 as a wrong
 * one.
 */
const CODE = '202612'
/**
 * Pages can lie on top of each other in the document, so `last` takes the latest match. `exact`
 * keeps "登录" from also matching "微信登录".
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last()
const tap = (page: Page, name: string) => button(page, name).click()
const type = (page: Page, field: string, text: string) => page.getByPlaceholder(field, { exact: true }).last().fill(text)
const shown = (page: Page, title: string) => expect(page.getByRole('heading', { name: title, exact: true })).toBeVisible()
const back = (page: Page) => page.evaluate(() => window.phone!.back())
/**
 * "137" and eight decimals of a random number make the eleven digits. A fixed number would be
 * refused as registered on the second run.
 */
const freshNumber = () => `137${String(Math.random()).slice(2, 10)}`

/**
 * Waits until the dialog is gone, so that the next step isn't blocked by it and the next alert
 * can't be confused with this one.
 */
async function alerted(page: Page, text: string) {
  await expect(page.getByRole('dialog')).toContainText(text)
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

async function openSignIn(page: Page) {
  await launch(page)
  await expect(button(page, '登录')).toBeVisible()
}

async function signIn(page: Page, username: string, password: string) {
  // Another sign-in page may be going out of sight below.
  const terms = page.getByRole('checkbox').locator('visible=true').last()
  // The short limit ends an attempt that hangs on a page in motion, and `toPass` then tries again.
  await expect(() => terms.check({ timeout: 1000 })).toPass()
  await type(page, '请输入手机号', username)
  await type(page, '请输入密码', password)
  await tap(page, '登录')
}

const entered = (page: Page) => expect(page.getByRole('navigation')).toBeVisible()

/**
 * Forms refuse a code that wasn't asked for, so the countdown has to appear before the code is
 * typed.
 */
async function enterCode(page: Page, field: string, number: string) {
  await type(page, field, number)
  await tap(page, '获取验证码')
  await expect(page.getByText('s)后重新获取')).toBeVisible()
  await type(page, '验证码', CODE)
}

// The password from the reset page, not the one from registration, has to open the app at the end.
test('a newcomer registers, forgets the password, and comes back to sign-in each time', async ({ page }) => {
  const number = freshNumber()
  await openSignIn(page)
  await tap(page, '新用户注册')
  await shown(page, '注册')
  await enterCode(page, '请输入您的手机号码', number)
  await type(page, '6-12位字母加数字组合的密码', 'spring26')
  // Another sign-in page may be going out of sight below.
  const terms = page.getByRole('checkbox').locator('visible=true').last()
  await expect(() => terms.check({ timeout: 1000 })).toPass()
  await tap(page, '注册')
  await alerted(page, '注册成功')
  // The registration page must be gone before the next tap, because the helpers take the last
  // match in the document.
  await expect(page.getByRole('heading', { name: '注册' })).toHaveCount(0)

  await tap(page, '忘记密码？')
  await shown(page, '忘记密码')
  await enterCode(page, '请输入手机号', number)
  await tap(page, '下一步')
  await shown(page, '重设密码')
  await type(page, '新密码', 'autumn26')
  await type(page, '确认新密码', 'autumn26')
  // Submits by the keyboard; the newer layer's test below taps the button instead.
  await page.keyboard.press('Enter')
  await alerted(page, '更改密码成功')
  // Nothing is left below that back could lead to.
  await expect(page.locator('.web-view')).toHaveCount(1)
  await signIn(page, number, 'autumn26')
  await entered(page)
})

test('the same roads in the newer layer, from a link', async ({ page }) => {
  const number = freshNumber()
  await enter(page)
  await follow(page, 'pages/login/Registe')
  await shown(page, '注册')
  // These pages serve people without a session.
  await page.evaluate(() => localStorage.removeItem('jk_user_token'))
  // Listening starts before the form is sent, otherwise the request could pass unnoticed.
  const sent = page.waitForRequest(/front_user\/register/)
  await enterCode(page, '请输入手机号', number)
  await type(page, '6-12位字母加数字组合密码', 'spring26')
  await tap(page, '提交')
  // No query in the address means that neither the number nor the password is part of it.
  expect((await sent).url()).not.toContain('?')
  await alerted(page, '注册成功')
  await signIn(page, number, 'spring26')
  await entered(page)

  await follow(page, 'pages/login/ForgetPwd')
  await shown(page, '忘记密码')
  await tap(page, '下一步')
  await told(page, '请填写手机号')
  await enterCode(page, '请输入手机号', number)
  await tap(page, '下一步')
  await type(page, '新密码', 'autumn26')
  await type(page, '确认新密码', 'autumn26')
  await tap(page, '提交')
  await alerted(page, '更改密码成功')
  await expect(button(page, '登录')).toBeVisible()
  await back(page)
  await entered(page)
})

test('a refused form says why and keeps what was typed', async ({ page }) => {
  const typed = () => page.locator('input').evaluateAll(fields => fields.map(field => (field as HTMLInputElement).value))
  // Compares the values of the inputs before and after the alert, so a form that clears a field on
  // refusal fails here.
  const refuses = async (name: string, text: string) => {
    const before = await typed()
    await tap(page, name)
    await alerted(page, text)
    expect(await typed()).toEqual(before)
  }
  const { username } = await newcomer(page)
  await openSignIn(page)
  await tap(page, '新用户注册')
  await shown(page, '注册')
  await refuses('注册', '请先阅读并同意用户协议和隐私政策')
  // Another sign-in page may be going out of sight below.
  const terms = page.getByRole('checkbox').locator('visible=true').last()
  await expect(() => terms.check({ timeout: 1000 })).toPass()
  // The rows build on each other, since a field keeps its text until a later row fills it. The
  // registered number is reported even while the code 111111 is wrong; once the last row puts in a
  // fresh number, the wrong code comes to light.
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
    await refuses(name, fault)
  }
  await answer(page, 'login/front_user/getVertify', { success: false, error_code: 40010 })
  await refuses('获取验证码', '验证码发送失败，请重试')
  // After a failed sending no countdown may lock the button, so that the user can ask again at
  // once.
  await expect(button(page, '获取验证码')).toBeEnabled()
  await back(page)

  await tap(page, '忘记密码？')
  await shown(page, '忘记密码')
  await type(page, '请输入手机号', freshNumber())
  await refuses('获取验证码', '该用户不存在，请前往注册页面注册')
  await type(page, '验证码', CODE)
  // The code itself is the accepted one, but none was requested for this number.
  await refuses('下一步', '请先获取验证码')
  await enterCode(page, '请输入手机号', username)
  // Expiry has to follow the request in `enterCode`, because it is that code which the next step
  // finds too old.
  await control(page, 'expire', { username })
  await refuses('下一步', '验证码超时,请重新获取')
})

test('the countdown goes on while the app is in the background', async ({ page }) => {
  // The clock must be replaced before the page loads, so that the page's timers run on it.
  await page.clock.install()
  await openSignIn(page)
  await tap(page, '新用户注册')
  await enterCode(page, '请输入您的手机号码', freshNumber())
  // `fastForward` fires a due timer at most once, as after a sleep. A countdown that merely
  // counted ticks would drop by about one here. One that reads the clock has at most 15 of its 60
  // seconds left, and a few less if the steps before took time.
  await page.clock.fastForward(45_000)
  await expect(page.getByText(/^\(1[0-5]s\)后重新获取$/)).toBeVisible()
  await page.clock.fastForward(15_000)
  await expect(button(page, '重新获取')).toBeEnabled()
})

async function choose(page: Page, name: string) {
  // Within a frame Playwright would also touch what has not arrived yet.
  await page.locator('iframe').hover()
  await page.frameLocator('iframe').getByRole('button', { name, exact: true }).click()
}

// The first tap comes before consent and must be refused. Failures at the provider raise an alert,
// whereas cancelling or going back just closes the frame without a dialog.
test('WeChat and Apple accounts sign in; what goes wrong there leaves the page free', async ({ page }) => {
  await openSignIn(page)
  await tap(page, '微信登录')
  await alerted(page, '请先阅读并同意用户协议和隐私政策')
  await page.getByRole('checkbox').check()
  for (const [choice, fault] of [
    ['登录失败', '登录认证失败！'],
    ['登录，但不提供账号信息', '获取用户信息失败！'],
  ]) {
    await tap(page, '微信登录')
    await choose(page, choice)
    await alerted(page, fault)
  }
  await tap(page, 'Apple 登录')
  await choose(page, '取消')
  await expect(page.locator('iframe')).toHaveCount(0)
  await tap(page, 'Apple 登录')
  // The button inside shows that the frame has loaded, so back is tested on an open dialogue with
  // the provider.
  await expect(page.frameLocator('iframe').getByRole('button', { name: '取消' })).toBeVisible()
  await back(page)
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page.getByRole('dialog')).toHaveCount(0)

  const number = freshNumber()
  await tap(page, '微信登录')
  await choose(page, '新的微信账号')
  await shown(page, '绑定手机号')
  await type(page, '请输入手机号', number)
  // The right code is refused as long as it wasn't requested from this page.
  await type(page, '验证码', CODE)
  await tap(page, '提交')
  await alerted(page, '请先获取验证码')
  await enterCode(page, '请输入手机号', number)
  await tap(page, '提交')
  await entered(page)
  // Nobody typed this name in the test; it comes with the chosen WeChat account.
  expect(await stored(page, 'jk_nickname')).toBe('微风')
})

// The navigation appears in both cases, so the stored token has to tell whether there is a
// session.
test('a new Apple account goes on signed out, a known one signed in', async ({ page }) => {
  for (const [choice, signedIn] of [
    ['新的 Apple 账号', false],
    ['heyin@quistel.example', true],
  ] as const) {
    await openSignIn(page)
    await page.getByRole('checkbox').check()
    await tap(page, 'Apple 登录')
    await choose(page, choice)
    await entered(page)
    expect(!!(await stored(page, 'jk_user_token'))).toBe(signedIn)
  }
})

/**
 * The return address that the tests below expect to be accepted.
 */
const library = `http://outside.localhost:${process.env.PORT}/library/index.html`
/**
 * Encoding keeps the query of the return address inside `redirectUrl`: "?from=a%26b" travels as
 * "%3Ffrom%3Da%2526b".
 */
const lending = (returnAddress: string) =>
  `hybrid/html/pages/login/authorize.html?appId=library&redirectUrl=${encodeURIComponent(returnAddress)}`

test('a partner gets a code at its own address alone', async ({ page, context }) => {
  await enter(page)
  let codes = 0
  // Counts requests for a code, because the alert alone wouldn't show whether one had been asked
  // for.
  page.on('request', request => (codes += Number(request.url().includes('getGrantCode'))))
  // The first address begins with the accepted one but goes on, the second leaves the folder
  // through "..", and the third is another site. Comparing only the beginning would let the first
  // pass.
  for (const address of [`${library}.evil.example`, library.replace('library/', 'library/../'), 'https://evil.example/']) {
    await follow(page, lending(address))
    await expect(page.getByText('Quistel城市书房')).toBeVisible()
    await tap(page, '授权并登录')
    await alerted(page, '该应用的返回地址未经登记，无法授权')
    await back(page)
    await expect(page.getByText('Quistel城市书房')).toHaveCount(0)
  }
  expect(codes).toBe(0)

  await follow(page, lending(`${library}?from=a%26b`))
  const opened = context.waitForEvent('page')
  await tap(page, '授权并登录')
  // "%26" has to survive: decoded, it would split the value and make "b" a parameter of its own.
  // The code follows after "&" because the address already has a query.
  await expect(await opened).toHaveURL(/\/library\/index\.html\?from=a%26b&code=\w+$/)
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
})

test('who leaves while the code is on its way lends nothing', async ({ page, context }) => {
  await enter(page)
  await follow(page, lending(library))
  await expect(page.getByText('Quistel城市书房')).toBeVisible()
  // Holds the browser's request back until the test calls this function, so the user can leave in
  // between.
  let answer = () => {}
  await page.route(/getGrantCode/, async route => {
    await new Promise<void>(resolve => (answer = resolve))
    await route.continue()
  })
  const asked = page.waitForRequest(/getGrantCode/)
  await tap(page, '授权并登录')
  // Going back before the request has left would test nothing, as no code would be on its way.
  await asked
  await back(page)
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
  answer()
  // Switching tabs after the late answer shows that the app still responds. A granted code would
  // have opened the partner as a second page, which the count below rules out.
  await tap(page, '我的')
  await expect(button(page, '我的')).toHaveAttribute('aria-current', 'page')
  expect(context.pages()).toHaveLength(1)
})

for (const session of ['no', 'an expired'])
  test(`with ${session} session a partner's request stands again after sign-in`, async ({ page }) => {
    // `newcomer` supplies an account that still has to sign in, while `enter` also opens the app
    // with it, so that there is a session to expire.
    const { username, password } = session === 'no' ? await newcomer(page) : await enter(page)
    if (session === 'no') await openSignIn(page)
    else await control(page, 'expire', { username })

    const asked = page.waitForResponse(/getAppName/)
    await follow(page, lending(library))
    // Sign-in starts after the partner page has had its answer, so the request is already waiting
    // when the session begins.
    await asked
    await signIn(page, username, password)
    await expect(page.getByText('Quistel城市书房')).toBeVisible()
    await back(page)
    await entered(page)
  })

test('who puts sign-in off is not led back to it by the partner that waits', async ({ page }) => {
  await openSignIn(page)
  await page.evaluate(() => window.phone!.system('ios'))
  // The reload makes the app start again under the system set above; it then opens without asking
  // for sign-in.
  await page.reload()
  await closeAdvert(page)
  await entered(page)
  await follow(page, lending(library))
  await tap(page, '暂不登录')
  await entered(page)
  await tap(page, '政服务')
  await expect(button(page, '政服务')).toHaveAttribute('aria-current', 'page')
  await expect(page.getByRole('heading', { name: '授权登录' })).toHaveCount(0)
  // The request must not remain in storage either, where it could outlast the page.
  expect(await stored(page, 'forward_page')).toBeNull()
})
