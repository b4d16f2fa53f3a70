import { accepted, dataOf, listOf } from '@/api/answers'
import { $api, type ApiRequestOptions } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { storeOwn, storeProfile } from '@/areas/account/profile'
import type { SelfProfile } from '@/areas/account/records'
import { announce } from '@/platform/events'
import { read } from '@/platform/storage'
import { isNumber } from '@/shared/texts'
import type { BankCard, WalletInfo } from './records'

/** What the app keeps of the user's wallet, for the pages of both layers. */

const publicKeyName = () => `jk_public_key_${read('jk_user_id')}`

/** What payment passwords are encrypted with. */
export const publicKey = () => read(publicKeyName())
export const storePublicKey = (key: string) => storeOwn({ [publicKeyName()]: key })

const ask = <T>(path: string, options: ApiRequestOptions) =>
  $api.get<ApiResponse<T>>(path, { wallet_id: read('jk_wallet') }, { ...options, walletRequest: true })

/** Whether the server knows of one, where an answer may have been lost that told it. */
export async function findWallet() {
  storeProfile(accepted(await $api.get<SelfProfile>('personal/user_profile/getselfprofile')))
  return !!read('jk_wallet')
}

/** After it the store knows the wallet as it is now. A balance or key that can't be read leaves the one that stands. */
export async function getWalletInfo(options: ApiRequestOptions = {}) {
  const wallet = dataOf(await ask<WalletInfo>('my/wallet/getWallet', options), { by: 'error_code' })
  storeOwn({
    jk_wallet_balance: isNumber(wallet.balance) ? wallet.balance : read('jk_wallet_balance'),
    jk_wallet_card: wallet.sub_acc,
    jk_payment_code: wallet.payment_code,
    jk_card_bind: wallet.is_bind,
    jk_wallet_user: wallet.name,
    [publicKeyName()]: wallet.public_key || publicKey(),
    jk_no_secret: wallet.no_secret,
    jk_no_secret_limit: wallet.no_secret_limit,
    jk_gesture: wallet.open_gesture,
  })
  announce('updateBalance')
}

/** After it the store knows whether cards are bound, and whether there is a debit card, which transfers need. */
export async function getCardBindFlag(options: ApiRequestOptions = {}) {
  const { data } = accepted(await ask<BankCard[]>('my/wallet/getCardList', options), { by: 'error_code' })
  const cards = listOf(data)
  storeOwn({
    jk_card_bind: cards.length ? 1 : 0,
    jk_dc_card_bind: cards.some(({ card_type }) => card_type === 'DC') ? 1 : 0,
  })
}
