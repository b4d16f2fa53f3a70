import { setTimeout } from 'node:timers/promises'
import type { BankCard, WalletInfo } from '@/areas/wallet/records'
import type { ApiResponse } from '@/api/records'
import { cents, yuan } from '@/shared/texts'
import { LOST, refused } from '../../city/frame'
import { timeText } from '../../times'
import { publicKey, unsealed } from './keys'

/** The bank's side of a wallet. All amounts are in whole cents. */
export interface Wallet {
  id: number
  holder: string
  balance: number
  password: string
  /** Wrong entries since the last right one. */
  wrong: number
  /** Up to this amount a payment needs no password; 0: every one does. */
  free: number
  cards: BankCard[]
  payments: Payment[]
  /** What becomes of the next payment's answer. */
  next: { wait?: number; lose?: boolean }
}

interface Payment {
  /** The order that it has paid. */
  order: string
  amount: number
  /** "1": from the wallet, "2": by card, "4": by WeChat Pay. */
  type: string
  payee: string
  time: string
}

export interface Due {
  order: string
  amount: number
  payee: string
}

const TRIES = 5

export const openWallet = (id: number, holder: string, password: string, balance = 0): Wallet => ({
  id,
  holder,
  balance,
  password,
  wrong: 0,
  free: 0,
  cards: [],
  payments: [],
  next: {},
})

export const infoOf = ({ id, holder, balance, free, cards }: Wallet): WalletInfo => ({
  balance: yuan(balance / 100),
  sub_acc: `880100260000${id}`,
  payment_code: `8801002${id}`,
  is_bind: cards.length ? 1 : 0,
  name: holder,
  public_key: publicKey(),
  no_secret: free ? 1 : 0,
  no_secret_limit: yuan((free || 20000) / 100),
  open_gesture: 0,
})

/** Why a payment password doesn't count; nothing for the right one. */
export function passwordFault(wallet: Wallet, password?: string): ApiResponse | undefined {
  const locked = () => refused('支付密码输入错误次数过多，已被锁定', -400)
  if (wallet.wrong >= TRIES) return locked()
  if (unsealed(password) === wallet.password) return void (wallet.wrong = 0)
  const left = TRIES - ++wallet.wrong
  return left ? refused(`支付密码错误，您还可以输入${left}次`, -100) : locked()
}

/** What a payment names, as the app sends it. */
interface Means {
  type?: string
  password?: string
  card_id?: string
  cvn2?: string
  valid_date?: string
}

/** Pays from the wallet or by card, an order once however often that is asked. Gives the refusal, if there is one. */
export function pay(wallet: Wallet, due: Due, means: Means): ApiResponse | undefined {
  if (isPaid(wallet, due.order)) return
  const fault = due.amount > wallet.free || means.password ? passwordFault(wallet, means.password) : undefined
  if (fault) return fault
  if (means.type === '1') {
    if (wallet.balance < due.amount) return refused('钱包余额不足')
    wallet.balance -= due.amount
  } else {
    const card = wallet.cards.find(({ id }) => String(id) === means.card_id)
    const isRight = card && (card.cvn2 ?? '') === (means.cvn2 ?? '') && (card.valid_date ?? '') === (means.valid_date ?? '')
    if (!isRight) return refused('银行卡信息有误，请重新选择银行卡')
    if (due.amount > cents(card.one_balance)) return refused('超过银行卡单笔限额')
  }
  book(wallet, due, String(means.type))
}

export const isPaid = ({ payments }: Wallet, order: string) => payments.some(payment => payment.order === order)

/** What has been paid outside, by WeChat, is only written down. */
export function book(wallet: Wallet, due: Due, type: string) {
  if (!isPaid(wallet, due.order)) wallet.payments.push({ ...due, type, time: timeText(new Date()) })
}

/** The answer to a payment, as late or as lost as the control `wallet` wants this one. */
export async function delivered(wallet: Wallet, answer: object) {
  const { wait, lose } = wallet.next
  wallet.next = {}
  if (wait) await setTimeout(wait)
  return lose ? LOST : answer
}
