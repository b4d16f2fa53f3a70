/*
 * Lists, shows, binds, replaces and unbinds the bank cards of a wallet. Binding and replacing take
 * two requests: the first checks the card, sends a code to the phone and keeps the prepared card
 * in `bindings` under a new id; the second checks the code and only then changes `wallet.cards`.
 * Until then the new card is in no list.
 */
import { banks, type BankCode } from '@/areas/wallet/banks'
import type { BankCardDetail, SentCard } from '@/areas/wallet/records'
import { done, refused, type Endpoints } from '../../city/frame'
import { checkCode, sendCode } from '../sign-in/login'
import { ofUnlockedWallet, ofWallet } from './asked'
import type { Wallet } from './books'
import { cardNumber, bankOfNumber } from './cardNumbers'

/** Endpoints for binding, replacing and unbinding bank cards. */

export interface Card extends SentCard {
  /**
   * The full number, which new cards are compared with to find duplicates. `bank_card` holds just
   * the last four digits.
   */
  number: string
  /** The phone number that the bank has. */
  mobile: string
}

/**
 * In these request fields `bank_card` is the full number, unlike in `Card`.
 */
interface CardFields {
  bank_card: string
  mobile: string
  validDate?: string
  cvn2?: string
}

/** A card that is bound once its owner has entered the code. */
interface Binding {
  card: Card
  /** Id of the card that it replaces. */
  replaces?: string
}

/**
 * Amounts in yuan, as text. A debit card starts with 5000.00 for one transfer and 20000.00 for the
 * day.
 */
const limits: Record<string, [one: string, day: string]> = { DC: ['5000.00', '20000.00'], CC: ['10000.00', '10000.00'] }

/**
 * The number must belong to a known bank and to a type that has an entry in `limits`, or this
 * throws. A number that starts with 4062 gives CC, and so 10000.00 for both limits.
 */
function cardOf(id: number, { bank_card: number, mobile, validDate = '', cvn2 = '' }: CardFields): Card {
  const { bank, cardType } = bankOfNumber(number)
  const [one_balance, available_balance] = limits[cardType]
  return {
    id,
    bank_code: bank!,
    bank_code_name: banks[bank!].name,
    card_type: cardType,
    card_type_name: cardType === 'DC' ? '储蓄卡' : '信用卡',
    bank_card: number.slice(-4),
    one_balance,
    available_balance,
    cvn2,
    valid_date: validDate,
    number,
    mobile,
  }
}

/** A debit card and a credit card. */
export const cards = () => [
  cardOf(71, { bank_card: cardNumber('QSB', 'DC', '6021'), mobile: '13800000001' }),
  cardOf(72, { bank_card: cardNumber('YSB', 'CC', '8834'), mobile: '13800000001', validDate: '2907', cvn2: '316' }),
]

/**
 * Keyed by the wallet object itself, so pending bindings vanish together with their wallet.
 */
const bindings = new WeakMap<Wallet, Map<string, Binding>>()
const bindingsOf = (wallet: Wallet) => bindings.get(wallet) ?? bindings.set(wallet, new Map()).get(wallet)!

/**
 * Shared by all wallets. The first new card gets 101, well clear of the ids 71 and 72 above.
 */
let lastId = 100

/**
 * Returns the text of the refusal, or undefined if the card can be bound. The duplicate check
 * holds for replacements too, so a card can't replace itself. A credit card needs its date as year
 * and month: '2907' passes, but '0729' fails because 29 is no month.
 */
function faultOf({ cards }: Wallet, bank_code: string, { bank_card, validDate, cvn2 }: CardFields) {
  const { bank, cardType } = bankOfNumber(bank_card)
  if (!bank || bank !== bank_code || !banks[bank].binds.includes(cardType)) return '暂不支持该银行卡'
  if (cards.some(({ number }) => number === bank_card)) return '该银行卡已绑定'
  if (cardType === 'CC' && !(/^\d\d(0[1-9]|1[0-2])$/.test(validDate ?? '') && /^\d{3}$/.test(cvn2 ?? ''))) return '信用卡信息有误'
}

/** The endpoint that sends a code to the phone, for a new card or for one that replaces another. */
const sendBindingCode = (purpose: 'add' | 'replace') =>
  ofUnlockedWallet(['mobile', 'bank_code', 'bank_card'], ({ city, wallet, fields }) => {
    const fault = faultOf(wallet, fields.bank_code, fields)
    // Refusing here means that no code is sent and no binding is left behind.
    if (fault) return refused(fault)
    const answer = sendCode(city, fields.mobile)
    if (answer.error_code) return answer
    const card = cardOf(++lastId, fields)
    // The key is text because the id comes back as a text field of the next request.
    bindingsOf(wallet).set(String(card.id), { card, replaces: purpose === 'replace' ? fields.card_id : undefined })
    return done({ id: card.id })
  })

export const cardEndpoints: Endpoints = {
  // This works with a locked wallet too, because the pay desk needs the cards.
  'my/wallet/getCardList': ofWallet(['wallet_id'], ({ wallet: { cards }, fields: { type } }) =>
    done(cards.filter(card => type !== '1' || card.card_type === 'DC')),
  ),
  'my/wallet/getBanks': ofUnlockedWallet([], () => {
    const banksFor = (type: string) =>
      (Object.keys(banks) as BankCode[])
        .filter(code => banks[code].binds.includes(type))
        .map(value => ({ value, name: banks[value].name }))
    return done({ DC: banksFor('DC'), CC: banksFor('CC') })
  }),
  'my/wallet/cardDetail': ofUnlockedWallet(['card_id'], ({ wallet, fields: { card_id } }) => {
    const card = wallet.cards.find(({ id }) => String(id) === card_id)
    if (!card) return refused('没有找到这张银行卡')
    const { bank_code, bank_code_name, card_type_name, bank_card, one_balance, available_balance, number, mobile } = card
    return done({
      bank_code,
      bank_name: bank_code_name,
      card_type: card_type_name,
      bank_card,
      one_balance,
      day_balance: available_balance!,
      bank_card_detail: number,
      mobile,
    } satisfies BankCardDetail)
  }),
  'my/wallet/bindSendVerify': sendBindingCode('add'),
  'my/wallet/changeSend': sendBindingCode('replace'),
  'my/wallet/bindVerify': ofUnlockedWallet(['verify', 'id'], ({ city, wallet, fields: { verify, id } }) => {
    const binding = bindingsOf(wallet).get(id)
    // The code is checked against the phone number from the first request, not one sent now. A
    // missing binding also gives a fault, so `binding!` holds below.
    const fault = binding ? checkCode(city, binding.card.mobile, verify) : refused('请重新获取验证码')
    if (fault) return fault
    city.codes.end(binding!.card.mobile)
    // Drops all pending bindings of the wallet, so a repeated request finds none and can't add the
    // card twice.
    bindingsOf(wallet).clear()
    wallet.cards.push(binding!.card)
    return done()
  }),
  'my/wallet/changeCard': ofUnlockedWallet(['verify', 'card_id'], ({ city, wallet, fields: { verify, card_id } }) => {
    // The request names the old card, not the new one. A Map keeps insertion order, so the latest
    // replacement asked for wins; bindings of added cards have no `replaces` and don't match.
    const binding = [...bindingsOf(wallet).values()].findLast(({ replaces }) => replaces === card_id)
    const fault = binding ? checkCode(city, binding.card.mobile, verify) : refused('请重新获取验证码')
    if (fault) return fault
    city.codes.end(binding!.card.mobile)
    bindingsOf(wallet).clear()
    // The new card takes the place of the old one in the list, but keeps its own id.
    wallet.cards = wallet.cards.map(card => (String(card.id) === card_id ? binding!.card : card))
    return done()
  }),
  'my/wallet/unbindCard': ofUnlockedWallet(['card_id'], ({ wallet, fields: { card_id } }) => {
    const remaining = wallet.cards.filter(({ id }) => String(id) !== card_id)
    // Equal lengths mean that no card had this id.
    if (remaining.length === wallet.cards.length) return refused('没有找到这张银行卡')
    wallet.cards = remaining
    return done({})
  }),
}
