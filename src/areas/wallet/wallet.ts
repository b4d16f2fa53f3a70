import { dataOf } from '@/api/answers'
import { ajaxRequest } from '@/api/getApiToken'
import type { ApiResponse } from '@/api/records'
import { keep } from '@/areas/account/profile'
import { read } from '@/platform/storage'
import type { WalletInfo } from './records'

/** What the app keeps of the user's wallet, for the pages of both layers. */

const publicKeyName = () => `jk_public_key_${read('jk_user_id')}`

/** What payment passwords are encrypted with. */
export const publicKey = () => read(publicKeyName())
export const storePublicKey = (key: string) => keep({ [publicKeyName()]: key })

export const storeWallet = (wallet: WalletInfo) =>
  keep({
    jk_wallet_balance: wallet.balance,
    jk_wallet_card: wallet.sub_acc,
    jk_wallet_user: wallet.name,
    jk_payment_code: wallet.payment_code,
    jk_card_bind: wallet.is_bind,
    jk_no_secret: wallet.no_secret,
    jk_no_secret_limit: wallet.no_secret_limit,
    jk_gesture: wallet.open_gesture,
    [publicKeyName()]: wallet.public_key,
  })

/** After it the store knows the wallet as it is now. */
export async function refreshWallet(signal?: AbortSignal) {
  const fields = { wallet_id: read('jk_wallet') }
  const answer = await ajaxRequest<ApiResponse<WalletInfo>>('my/wallet/getWallet', 'get', fields, { walletRequest: true, signal })
  storeWallet(dataOf(answer, { by: 'error_code' }))
}
