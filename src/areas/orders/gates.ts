import { certification } from '@/areas/account/gates'
import { openWindow } from '@/api/opening'
import { findWallet } from '@/areas/wallet/wallet'
import { ask, during, tell } from '@/platform/dialogs'
import { read } from '@/platform/storage'
import { top } from '@/platform/views'

/** Checks before something is ordered: only certified residents with a wallet may. */

/** The page that asks is closed when its user goes to open a wallet. */
export async function hasWallet() {
  if (read('jk_wallet')) return true
  const page = top()
  if (await ask('请先开通钱包功能', { yes: '开通钱包' })) {
    await openWindow('wallet/wallet_open', { fresh: true })
    page?.close()
  }
  return false
}

export const checkCertificationAndWallet = async (what: string) => (await certification(what, 'pay')) && hasWallet()

const lack = (what: string) =>
  read('jk_certification') !== '1' ? `您尚未进行实名认证，无法${what}` : !read('jk_wallet') && '请先开通钱包功能'

/** The same checks, which only tell what is missing and open nothing. Of who has just signed in the store may not know yet. */
export async function checkCertificationAndWalletTips(what: string) {
  if (lack(what)) await during(findWallet()).catch(() => {})
  const missing = lack(what)
  if (missing) tell(missing)
  return !missing
}
