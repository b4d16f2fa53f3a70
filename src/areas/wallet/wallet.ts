import { doubtOf, listOf } from '@/api/answers'
import { refreshProfile } from '@/api/profile'
import { hybrid, newer, type NewerOptions, type Options } from '@/api/requests'
import { storeOwn } from '@/api/residents'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { read } from '@/platform/storage'
import { isNumber, textOf } from '@/shared/texts'
import type { BankCard, SentCard, WalletInfo } from './records'

/** What the bank knows of the user's wallet, and what the app keeps of it, for the pages of both layers. */

const publicKeyName = () => `jk_public_key_${read('jk_user_id')}`

/** What payment passwords are encrypted with. */
export const publicKey = () => read(publicKeyName())
export const storePublicKey = (key: string) => storeOwn({ [publicKeyName()]: key })

/** Asks the server whether the user has a wallet: the answer that told so may have been lost. */
export async function findWallet(options: Options = {}) {
  await refreshProfile(options)
  return !!read('jk_wallet')
}

/** Requests of the wallet's owner by their last word, as in `wallet.post('verifyPass', { password })`. */
function ofWallet(ask: typeof hybrid.get) {
  const asked = async (action: string, fields: Fields = {}, options: Options = {}) => {
    const { signal, timeout } = options
    // Of who has just signed in the store may not know the wallet yet.
    if (!read('jk_wallet')) await findWallet({ signal, timeout })
    return ask(`my/wallet/${action}`, { wallet_id: read('jk_wallet'), ...fields }, { walletRequest: true, ...options })
  }
  return asked as typeof hybrid.get
}
export const wallet = { get: ofWallet(hybrid.get), post: ofWallet(hybrid.post) }

/** Counts what is asked of the wallet and what is learned. */
let turns = 0
let latest = 0

/** Keeps what the app has learned of the wallet. An answer that was asked for earlier counts for nothing from then on. */
export function storeWallet(news: Record<string, unknown>, turn = ++turns) {
  latest = turn
  storeOwn(news)
  announce('updateBalance')
}

/**
 * Updates the stored data of the wallet. A balance or key that can't be read leaves the stored one. The layer that asks decides
 * where an expired token leads.
 */
export async function getWalletInfo(options: NewerOptions = {}, get: typeof hybrid.get = newer.get): Promise<void> {
  const turn = ++turns
  const info = await ofWallet(get)<WalletInfo>('getWallet', {}, { ...options, needs: true })
  if (turn < latest) return getWalletInfo(options, get)
  const news = {
    jk_wallet_balance: isNumber(info.balance) ? info.balance : read('jk_wallet_balance'),
    jk_wallet_card: info.sub_acc,
    jk_payment_code: info.payment_code,
    jk_card_bind: info.is_bind,
    jk_wallet_user: info.name,
    [publicKeyName()]: info.public_key || publicKey(),
    jk_no_secret: info.no_secret ?? '',
    jk_no_secret_limit: info.no_secret_limit,
    jk_gesture: info.open_gesture ?? '',
  }
  storeWallet(news, turn)
}

/** For the `catch` of a request that changes the wallet: its answer may have got lost, and then the bank tells whether it holds. */
export const unlessChanged = (holds: () => boolean) => async (fault: unknown) => {
  if (!doubtOf(fault)) throw fault
  await getWalletInfo({ quiet: true, timeout: 5000 }).catch(() => {})
  if (!holds()) throw fault
}

const cardOf = (card: SentCard): BankCard => ({
  ...card,
  id: textOf(card.id),
  name: `${textOf(card.bank_code_name)}${textOf(card.card_type_name)}（${textOf(card.bank_card)}）`,
})

/** The bound cards; with `type` 1 only those that transfers take, debit cards. */
export async function getCardList(fields: { type?: 1 } = {}, options: Options = {}) {
  return listOf(await wallet.get<SentCard[]>('getCardList', fields, options)).map(cardOf)
}

/** Updates the store: whether cards are bound, and whether there is a debit card, which transfers need. */
export async function getCardBindFlag(options: Options = {}) {
  const cards = await getCardList({}, options)
  storeOwn({
    jk_card_bind: cards.length ? 1 : 0,
    jk_dc_card_bind: cards.some(({ card_type }) => card_type === 'DC') ? 1 : 0,
  })
}
