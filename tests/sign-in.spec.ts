/*
 * Walks through sign-in by its visible labels and roles, first on the regular path with its
 * errors, then with three kinds of failing server. In both parts the account is created before the
 * app is launched, and a failure is set up before the form is sent. What has been typed stays in
 * the form after an error, and the later steps rely on that.
 */
import type { Page } from '@playwright/test'
import { answer, control, expect, launch, newcomer, silence, stored, test } from './city'

/**
 * Playwright otherwise accepts a part of the name, so other buttons containing "登录" would match as
 * well.
 */
const signInButton = { name: '登录', exact: true } as const

test('a resident signs in, moves between the tabs and is led back once the session has ended', async ({ page }) => {
  const { username, password } = await newcomer(page, '13800000001')
  await launch(page)
  await page.getByRole('button', signInButton).click()
  await expect(page.getByText('请先阅读并同意用户协议和隐私政策')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('checkbox').click()

  await page.getByPlaceholder('请输入手机号').fill('13999999999')
  await page.getByPlaceholder('请输入密码').fill('wrong1')
  await page.getByRole('button', signInButton).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()

  // Only the number changes. The wrong password is still in its field, so a known account is
  // refused this time.
  await page.getByPlaceholder('请输入手机号').fill(username)
  await page.getByRole('button', signInButton).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByPlaceholder('请输入手机号')).toHaveValue(username)

  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('button', signInButton).click()
  await expect(page.getByRole('navigation')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Kestrun' })).toHaveAttribute('aria-current', 'page')
  expect(await stored(page, 'jk_headimgurl')).toMatch(/^http/)

  await page.getByRole('button', { name: '我的', exact: true }).click()
  await expect(page.getByRole('button', { name: '我的', exact: true })).toHaveAttribute('aria-current', 'page')

  // The session ends on the server alone. The app learns of it through a request, which the change
  // of tabs brings about.
  await control(page, 'expire', { username })
  await page.getByRole('button', { name: 'Kestrun' }).click()
  await page.getByRole('button', { name: '我的', exact: true }).click()
  // Both taps may run into the ended session, yet sign-in must open only once.
  await expect(page.getByRole('button', signInButton)).toHaveCount(1)
  expect(await stored(page, 'jk_user_token')).toBeNull()
})

/**
 * Each `fail` takes the page as a parameter, because the rules belong to the page of the test that
 * runs.
 */
const failures = [
  { what: 'the server is down', said: '网络超时，请检查网络！', fail: (page: Page) => silence(page, 'login/front_user/login') },
  {
    what: 'an error page comes',
    said: '网络错误！',
    fail: (page: Page) => answer(page, 'login/front_user/login', '<h1>502</h1>', 502),
  },
  {
    what: 'the answer is nonsense',
    said: '账号密码有误，请重新输入',
    fail: (page: Page) => answer(page, 'login/front_user/login', {}),
  },
]
for (const { what, said, fail } of failures)
  test(`sign-in can be tried again when ${what}`, async ({ page }) => {
    const { username, password } = await newcomer(page)
    await fail(page)
    await launch(page)
    await page.getByRole('checkbox').click()
    await page.getByPlaceholder('请输入手机号').fill(username)
    await page.getByPlaceholder('请输入密码').fill(password)
    await page.getByRole('button', signInButton).click()
    await expect(page.getByText(said)).toBeVisible()
    const alert = page.getByRole('dialog').getByRole('button')
    // Some messages come in a dialog that covers the form, others don't. `isVisible` answers at
    // once without waiting, which is enough after the text has appeared.
    if (await alert.isVisible()) await alert.click()

    await page.unrouteAll()
    // Nothing is typed again: the second try uses what the form has kept.
    await page.getByRole('button', signInButton).click()
    await expect(page.getByRole('navigation')).toBeVisible()
  })
