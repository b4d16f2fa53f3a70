import { Refusal } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import { ofResident } from '@/api/residents'
import { ask, showAlert } from '@/platform/dialogs'
import { find } from '@/platform/views'
import { encryptRsa } from '@/shared/rsa'
import { textOf } from '@/shared/texts'
import { getWalletInfo, publicKey, wallet } from './wallet'
import type { Lost } from './params'

/** How a payment password travels, and what follows a wrong one. */

/** Encrypted for the server. Without the wallet's key nothing may be sent: it would count as a wrong password. */
export async function sealed(password: string) {
  const stored = encryptRsa(password, publicKey())
  if (stored) return stored
  await getWalletInfo()
  const fresh = encryptRsa(password, publicKey())
  if (!fresh) throw new Refusal('暂时无法验证支付密码，请稍后重试')
  return fresh
}

/** What the server says of a payment password that it refuses, and the text message that leads out of it. */
const refusals = {
  // Closing the dialog counts as "重试".
  '-100': { source: 2 as const, yes: '忘记密码', no: '重试', yesFirst: true, colours: ['var(--accent)', ''] as [string, string] },
  '-400': { source: 6 as const, yes: '去解锁' },
}

export const isWrongPassword = (fault: unknown) => fault instanceof Refusal && Number(fault.answer?.error_code) === -100

/** A new password was sent, and no answer came: nobody knows which one counts. */
export const unsure = ofResident('unsure_payment_password', false)

/**
 * For the `catch` of a request that sends a payment password: tells that it was refused, and offers the way out. `retry` empties
 * the entry; `leaves` says that the user takes that way. Any other fault goes on to who tells it.
 */
export function handleReponseData(fault: unknown, retry: (leaves: boolean) => unknown): never {
  const answer = fault instanceof Refusal && fault.answer
  const refusal = answer && refusals[String(answer.error_code) as keyof typeof refusals]
  if (!refusal) throw fault
  const hint = isWrongPassword(fault) && unsure.read() ? '。上次设置的新密码可能已生效' : ''
  throw new Refusal((textOf(answer.error_msg) || '支付密码错误') + hint, async text => {
    const leaves = await ask(text, refusal)
    retry(leaves)
    if (leaves) recover(refusal.source)
  })
}

/** Over the page that asked for the password. */
function recover(source: Lost) {
  find('/wallet/wallet_reset_password')?.close()
  openWindow('wallet/verify_mobile', { extras: { source }, fresh: source === 6 })
}

/** Whether the owner asks. Throws what a `PasswordPanel` tells. */
export const verifyPass = (password: string) => wallet.post('verifyPass', { password }, { say: showAlert })
