import { Refusal } from '@/api/answers'
import { openWindow } from '@/api/opening'
import type { ApiResponse } from '@/api/records'
import { ask } from '@/platform/dialogs'
import { find } from '@/platform/views'
import { encryptRsa } from '@/shared/rsa'
import { publicKey, getWalletInfo } from './wallet'

/** How a payment password travels, and what follows a wrong one. */

/** As only the server can read it. Without the wallet's key nothing may be sent: it would count as a wrong password. */
export async function sealed(password: string) {
  const stored = encryptRsa(password, publicKey())
  if (stored) return stored
  await getWalletInfo()
  const fresh = encryptRsa(password, publicKey())
  if (!fresh) throw new Refusal('暂时无法验证支付密码，请稍后重试')
  return fresh
}

/**
 * Throws where the server has refused the payment password, which the user is then told with the way out; `retry` empties the
 * entry. Every other answer is left to the caller, who goes on to judge it by `accepted`.
 */
export function handleReponseData(answer: ApiResponse, retry: () => void) {
  const say = { '-100': sayWrong, '-400': sayLocked }[String(answer.error_code)]
  if (say) throw new Refusal(String(answer.error_msg || '支付密码错误'), text => say(text, retry))
}

/** Who only closes the dialog wants to try again, and no text message. */
async function sayWrong(text: string, retry: () => void) {
  const forgotten = await ask(text, { yes: '忘记密码', no: '重试', yesFirst: true, colours: ['var(--accent)', ''] })
  retry()
  if (forgotten) recover(2)
}

async function sayLocked(text: string, retry: () => void) {
  const wantsKey = await ask(text, { yes: '去解锁' })
  retry()
  if (wantsKey) recover(6)
}

/** By a text message, over the page that asked for the password. */
function recover(source: 2 | 6) {
  find('/wallet/wallet_reset_password')?.close()
  openWindow('wallet/verify_mobile', { extras: { source }, fresh: source === 6 })
}
