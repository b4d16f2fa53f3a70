/*
 * Moves money between the balance of a wallet and a debit card, and adds a bill for each move.
 * Both directions share `transfer`, which finishes its checks before it touches the balance, the
 * card or the bills, and `deliverAnswer` then passes on the result. Sums are done in cents, while
 * the limits of cards and the answers are in yuan.
 */
import type { WithdrawDetail } from '@/areas/wallet/records'
import { cents, yuan } from '@/shared/texts'
import { done, refused, type Endpoints } from '../../city/frame'
import { ofUnlockedWallet } from './asked'
import { addBill, BillKind, deliverAnswer, passwordFault, type Wallet } from './books'

/** Endpoints for transfers between the wallet and debit cards. */

/** How much can be transferred to a card. */
const transferable = ({ balance, notTransferable }: Wallet) => Math.max(0, balance - notTransferable)

type TransferFields = Record<'card_id' | 'total_money' | 'password', string>

function transfer(wallet: Wallet, kind: typeof BillKind.transferIn | typeof BillKind.transferOut, fields: TransferFields) {
  const fault = passwordFault(wallet, fields.password)
  if (fault) return fault
  // A credit card is refused just like an unknown id.
  const card = wallet.cards.find(({ id, card_type }) => String(id) === fields.card_id && card_type === 'DC')
  if (!card) return refused('请选择一张储蓄卡')
  const amount = cents(fields.total_money)
  // Written this way round, the test also refuses NaN.
  if (!(amount > 0)) return refused('金额有误')
  if (kind === BillKind.transferIn) {
    const available = cents(card.available_balance ?? 0)
    // With limits of 5000.00 and 20000.00, a transfer of 5000 yuan passes and leaves 15000 for the
    // day; after four of them, the fifth is refused.
    if (amount > Math.min(cents(card.one_balance), available)) return refused('超过银行卡限额')
    card.available_balance = yuan((available - amount) / 100)
    wallet.balance += amount
  } else {
    // With a balance of 128650 and 320 not transferable, up to 128330 cents can go out.
    if (amount > transferable(wallet)) return refused('转出金额超过可用余额')
    wallet.balance -= amount
  }
  const { time } = addBill(wallet, { kind, amount, payee: card.bank_code_name, remark: `尾号${card.bank_card}` })
  return done({ user_balance: yuan(wallet.balance / 100), account_time: time })
}

const needs = ['wallet_id', 'total_money', 'password', 'card_id'] as const

export const transfers: Endpoints = {
  'my/wallet/rechargeAmount': ofUnlockedWallet([...needs], ({ wallet, fields }) =>
    deliverAnswer(wallet, transfer(wallet, BillKind.transferIn, fields)),
  ),
  'my/wallet/withdraw': ofUnlockedWallet([...needs], ({ wallet, fields }) =>
    deliverAnswer(wallet, transfer(wallet, BillKind.transferOut, fields)),
  ),
  // Here `balance` is what can be transferred, and `available` all that the wallet holds.
  'my/wallet/withdrawDetail': ofUnlockedWallet(['wallet_id'], ({ wallet }) =>
    done({ balance: yuan(transferable(wallet) / 100), available: yuan(wallet.balance / 100) } satisfies WithdrawDetail),
  ),
}
