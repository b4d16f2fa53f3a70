import type { WithdrawDetail } from '@/areas/wallet/records'
import { cents, yuan } from '@/shared/texts'
import { refused, type Family } from '../../city/frame'
import { good, unlocked } from './asked'
import { delivered, passwordFault, write, type Wallet } from './books'

/** Endpoints for transfers between the wallet and debit cards. */

/** Refunds from shops can't be transferred. */
const movable = ({ balance, tied }: Wallet) => Math.max(0, balance - tied)

function transfer(wallet: Wallet, kind: 2 | 3, fields: Record<'card_id' | 'total_money' | 'password', string>) {
  const fault = passwordFault(wallet, fields.password)
  if (fault) return fault
  const card = wallet.cards.find(({ id, card_type }) => String(id) === fields.card_id && card_type === 'DC')
  if (!card) return refused('请选择一张储蓄卡')
  const amount = cents(fields.total_money)
  if (!(amount > 0)) return refused('金额有误')
  if (kind === 2) {
    const left = cents(card.available_balance ?? 0)
    if (amount > Math.min(cents(card.one_balance), left)) return refused('超过银行卡限额')
    card.available_balance = yuan((left - amount) / 100)
    wallet.balance += amount
  } else {
    if (amount > movable(wallet)) return refused('转出金额超过可用余额')
    wallet.balance -= amount
  }
  const { time } = write(wallet, { kind, amount, payee: card.bank_code_name, remark: `尾号${card.bank_card}` })
  return good({ user_balance: yuan(wallet.balance / 100), account_time: time })
}

const needs = ['wallet_id', 'total_money', 'password', 'card_id'] as const

export const transfers: Family = {
  'my/wallet/rechargeAmount': unlocked([...needs], ({ wallet, fields }) => delivered(wallet, transfer(wallet, 2, fields))),
  'my/wallet/withdraw': unlocked([...needs], ({ wallet, fields }) => delivered(wallet, transfer(wallet, 3, fields))),
  'my/wallet/withdrawDetail': unlocked(['wallet_id'], ({ wallet }) =>
    good({ balance: yuan(movable(wallet) / 100), available: yuan(wallet.balance / 100) } satisfies WithdrawDetail),
  ),
}
