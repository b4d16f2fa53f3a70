import { listOf } from '@/api/answers'
import { newer, type Options } from '@/api/requests'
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

const asOwner = { walletRequest: true } as const

/** Asks the server whether the user has a wallet: the answer that told so may have been lost. */
export async function findWallet(options: Options = {}) {
  storeProfile(await newer.get<SelfProfile>('personal/user_profile/getselfprofile', {}, { ...options, whole: true }))
  return !!read('jk_wallet')
}

/** Of who has just signed in the store may not know the wallet yet. */
async function owner(options: Options) {
  if (!read('jk_wallet')) await findWallet(options)
  return { wallet_id: read('jk_wallet') }
}

/**
 * Updates the stored data of the wallet. A balance or key that can't be read leaves the stored one. The layer that asks decides
 * where an expired token leads.
 */
export async function getWalletInfo(options: Options = {}, get = newer.get) {
  const wallet = await get<WalletInfo>('my/wallet/getWallet', await owner(options), { ...options, ...asOwner, needs: true })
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

/** Updates the store: whether cards are bound, and whether there is a debit card, which transfers need. */
export async function getCardBindFlag(options: Options = {}) {
  const cards = listOf(await newer.get<BankCard[]>('my/wallet/getCardList', await owner(options), { ...options, ...asOwner }))
  storeOwn({
    jk_card_bind: cards.length ? 1 : 0,
    jk_dc_card_bind: cards.some(({ card_type }) => card_type === 'DC') ? 1 : 0,
  })
}
