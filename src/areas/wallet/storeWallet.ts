/*
 * Maps a wallet record to its stored names and hands them to `keep` together.
 */
import { keep } from '@/areas/account/profile'
import { read } from '@/platform/storage'
import type { WalletInfo } from './records'

/**
 * The key's name ends in the current `jk_user_id`, as `publicKey` expects.
 */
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
    [`jk_public_key_${read('jk_user_id')}`]: wallet.public_key,
  })
