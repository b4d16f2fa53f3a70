import type { Page } from '@playwright/test'
import { button, closeAlert, expect, front, startPastAdvert, tap, type } from '../city'

/** The SMS code that the invented city accepts. */
export const CODE = '202612'

/** A phone number without an account. */
export const freshNumber = () => `137${String(Math.random()).slice(2, 10)}`

export async function openSignIn(page: Page) {
  await startPastAdvert(page)
  await expect(button(page, '登录')).toBeVisible()
}

export const acceptTerms = (page: Page) => front(page).getByRole('checkbox').check()

export async function signIn(page: Page, username: string, password: string) {
  await acceptTerms(page)
  await type(page, '请输入手机号', username)
  await type(page, '请输入密码', password)
  await tap(page, '登录')
}

export async function enterCode(page: Page, field: string, number: string) {
  await type(page, field, number)
  await tap(page, '获取验证码')
  await expect(front(page).getByText('s)后重新获取')).toBeVisible()
  await type(page, '验证码', CODE)
}

/** Sets the password "autumn26" on the pages for a forgotten one. `submit` is the button that ends them. */
export async function renewPassword(page: Page, number: string, submit: string) {
  await enterCode(page, '请输入手机号', number)
  await tap(page, '下一步')
  await type(page, '新密码', 'autumn26')
  await type(page, '确认新密码', 'autumn26')
  await tap(page, submit)
  await closeAlert(page, '更改密码成功')
}
