import { unansweredText, listOf } from '@/api/answers'
import { refreshProfile } from '@/api/profile'
import { hybrid, newer, type NewerOptions, type Options } from '@/api/requests'
import { storeOwn } from '@/api/residents'
import { announce } from '@/platform/events'
import type { Fields } from '@/platform/network'
import { read } from '@/platform/storage'
import { isNumber, textOf } from '@/shared/texts'
import type { BankCard, SentCard, WalletInfo } from './records'

/** Requests about the user's wallet, and the answers that are stored. For the pages of both layers. */

const publicKeyName = () => `jk_public_key_${read('jk_user_id')}`

/** The key that encrypts payment passwords. */
export const publicKey = () => read(publicKeyName())
export const storePublicKey = (key: string) => storeOwn({ [publicKeyName()]: key })

/** Asks the server whether the user has a wallet. After a lost answer the store may not know of it. */
export async function findWallet(options: Options = {}) {
  await refreshProfile(options)
  return !!read('jk_wallet')
}

/** Requests below `my/wallet/`, with the id of the user's wallet: `wallet.post('verifyPass', { password })`. */
function ofWallet(ask: typeof hybrid.get) {
  const askWallet = async (action: string, fields: Fields = {}, options: Options = {}) => {
    const { signal, timeout } = options
    // Right after the sign-in the id may not be stored yet.
    if (!read('jk_wallet')) await findWallet({ signal, timeout })
    return ask(`my/wallet/${action}`, { wallet_id: read('jk_wallet'), ...fields }, { walletRequest: true, ...options })
  }
  return askWallet as typeof hybrid.get
}
export const wallet = { get: ofWallet(hybrid.get), post: ofWallet(hybrid.post) }

/** Requests and changes are numbered, so that an older answer doesn't overwrite newer data. */
let lastNumber = 0
let storedNumber = 0

/** Stores data of the wallet. Answers to earlier `getWallet` requests are ignored from then on. */
export function storeWallet(data: Record<string, unknown>, number = ++lastNumber) {
  storedNumber = number
  storeOwn(data)
  announce('updateBalance')
}

/**
 * Loads the wallet's data into the store. If the server sends no valid balance or key, the stored one stays. If the wallet's token has
 * expired, `get` of the hybrid layer opens the gesture lock; that of the newer layer doesn't.
 */
export async function getWalletInfo(options: NewerOptions = {}, get: typeof hybrid.get = newer.get): Promise<void> {
  const number = ++lastNumber
  const info = await ofWallet(get)<WalletInfo>('getWallet', {}, { ...options, needs: true })
  if (number < storedNumber) return getWalletInfo(options, get)
  const data = {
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
  storeWallet(data, number)
}

/** For the `catch` of a change. If the change got no answer, loads the wallet again, and accepts the change if `isChanged`. */
export const unlessChanged = (isChanged: () => boolean) => async (fault: unknown) => {
  if (!unansweredText(fault)) throw fault
  await getWalletInfo({ timeout: 5000 }).catch(() => {})
  if (!isChanged()) throw fault
}

const cardOf = (card: SentCard): BankCard => ({
  ...card,
  id: textOf(card.id),
  name: `${textOf(card.bank_code_name)}${textOf(card.card_type_name)}（${textOf(card.bank_card)}）`,
})

/** The bound cards. `type` 1: debit cards only, as transfers need. */
export async function getCardList(fields: { type?: 1 } = {}, options: Options = {}) {
  return listOf(await wallet.get<SentCard[]>('getCardList', fields, options)).map(cardOf)
}

/** Stores whether any card is bound, and whether a debit card is, which transfers need. */
export async function getCardBindFlag(options: Options = {}) {
  const cards = await getCardList({}, options)
  storeOwn({
    jk_card_bind: cards.length ? 1 : 0,
    jk_dc_card_bind: cards.some(({ card_type }) => card_type === 'DC') ? 1 : 0,
  })
}
