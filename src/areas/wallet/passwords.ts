import { Refusal } from '@/api/answers'
import { openWindow } from '@/api/opening/openers'
import { ofResident } from '@/api/residents'
import { ask, showAlert } from '@/platform/dialogs'
import { find } from '@/platform/views'
import { encryptRsa } from '@/shared/rsa'
import { textOf } from '@/shared/texts'
import { getWalletInfo, publicKey, wallet } from './wallet'
import { Recovery, type RecoveryReason } from './records'

/** Encrypts payment passwords, and offers recovery after a wrong one. */

/** Encrypts a payment password or a gesture. Throws without a valid key: the server would count the request as a wrong password. */
export async function encryptPassword(password: string) {
  const byStoredKey = encryptRsa(password, publicKey())
  if (byStoredKey) return byStoredKey
  await getWalletInfo()
  const byNewKey = encryptRsa(password, publicKey())
  if (!byNewKey) throw new Refusal('暂时无法验证支付密码，请稍后重试')
  return byNewKey
}

/**
 * The dialog for a refused password, by the server's error code (-100: wrong, -400: locked): its buttons, and the `source` for
 * the recovery page.
 */
const refusals = {
  // Closing the dialog counts as "重试".
  '-100': {
    source: Recovery.passwordForgotten,
    yes: '忘记密码',
    no: '重试',
    yesFirst: true,
    colours: ['var(--accent)', ''] as [no: string, yes: string],
  },
  '-400': { source: Recovery.passwordLocked, yes: '去解锁' },
}

export const isWrongPassword = (fault: unknown) => fault instanceof Refusal && Number(fault.answer?.error_code) === -100

/** Whether a change of the password got no answer, so that the old password or the new one may be valid. */
export const unconfirmedChange = ofResident('unsure_payment_password', false)

/**
 * For the `catch` of a request that sends a payment password. If the server has refused the password, a dialog says so and offers
 * recovery. `afterwards` runs once the dialog has closed; `leaves` tells whether the user has chosen recovery. Other errors are
 * thrown again.
 */
export function handleReponseData(fault: unknown, afterwards: (leaves: boolean) => unknown): never {
  const answer = fault instanceof Refusal && fault.answer
  const refusal = answer && refusals[String(answer.error_code) as keyof typeof refusals]
  if (!refusal) throw fault
  const hint = isWrongPassword(fault) && unconfirmedChange.read() ? '。上次设置的新密码可能已生效' : ''
  throw new Refusal((textOf(answer.error_msg) || '支付密码错误') + hint, async text => {
    const leaves = await ask(text, refusal)
    afterwards(leaves)
    if (leaves) recover(refusal.source)
  })
}

/** Opens the recovery over the page that asked for the password. */
function recover(source: RecoveryReason) {
  find('/wallet/wallet_reset_password')?.close()
  openWindow('wallet/verify_mobile', { extras: { source }, evenIfOpen: source === Recovery.passwordLocked })
}

/** Checks a payment password, encrypted by `encryptPassword`. Rejects if it is wrong. */
export const verifyPass = (encrypted: string) => wallet.post('verifyPass', { password: encrypted }, { say: showAlert })
