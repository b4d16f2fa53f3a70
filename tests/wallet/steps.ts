import type { Page } from '@playwright/test'
import { control, enter, expect, front, stored, tap, expectTitle } from '../city'

/** Opens a wallet with ¥1286.50, a debit and a credit card. A `gesture` is the pattern that locks it. */
export async function openWallet(page: Page, gesture = '') {
  const { username } = await enter(page)
  await tap(page, '我的')
  await expect.poll(() => stored(page, 'jk_wallet_balance')).toBe('1286.50')
  if (gesture) await control(page, 'wallet', { username, gesture })
  await tap(page, '钱包')
  if (!gesture) await expectTitle(page, '我的钱包')
  return username
}

/** The wallet as the bank stores it. */
export const storedWallet = (page: Page, username: string) => control(page, 'wallet', { username })

/** Draws a pattern, given by the numbers of its points, with one pointer event for each. */
export async function draw(page: Page, pattern: string) {
  const pad = front(page).getByRole('group', { name: '手势图案' })
  // The page may still be opening.
  await pad.click({ trial: true })
  const { x, y, width } = (await pad.boundingBox())!
  const positionOf = (number: string) => {
    const index = Number(number) - 1
    // The pad is 11 units wide. Its points lie 3.5 units apart, the first one 2 units from the edges.
    return [x + ((2 + 3.5 * (index % 3)) * width) / 11, y + ((2 + 3.5 * Math.floor(index / 3)) * width) / 11] as const
  }
  await page.mouse.move(...positionOf(pattern[0]))
  await page.mouse.down()
  for (const number of pattern.slice(1)) await page.mouse.move(...positionOf(number))
  await page.mouse.up()
}

/** Taps keys of the keypad, by default those of the payment password. */
export async function enterKeys(page: Page, keys = '135790') {
  for (const key of keys) await tap(page, key)
}

/** The first steps of recovering the payment password or the gesture: a code by text message, and the last digits of the identity number. */
export async function proveIdentity(page: Page) {
  await expectTitle(page, '验证手机号')
  await front(page).getByPlaceholder('请输入验证码').fill('202612')
  await tap(page, '下一步')
  await expectTitle(page, '解锁')
  await enterKeys(page, '0025')
}
