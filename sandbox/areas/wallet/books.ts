import { setTimeout } from 'node:timers/promises'
import type { WalletInfo } from '@/areas/wallet/records'
import type { ApiResponse } from '@/api/records'
import { cents, yuan } from '@/shared/texts'
import { LOST, refused } from '../../city/frame'
import { timeText } from '../../times'
import type { Card } from './cards'
import { decrypt, publicKey } from './keys'

/** A wallet as the bank stores it. Amounts are in whole cents. */
export interface Wallet {
  id: number
  holder: string
  balance: number
  password: string
  /** Wrong payment passwords since the last right one. */
  wrongPasswords: number
  /** The pattern of the gesture lock; '' if it is off. */
  gesture: string
  wrongGestures: number
  /** Issued when the gesture lock is opened. Later requests have to send it. */
  token: string
  /** Until then the owner, who has proved who they are, may set a new password or pattern. */
  provenUntil: number
  /** The part of the balance that can't be transferred to a card. */
  notTransferable: number
  /** Payments up to this amount need no password. 0: every payment needs it. */
  noPasswordLimit: number
  cards: Card[]
  /** The latest bill first. */
  bills: Bill[]
  /** Delays or loses the answer to the next payment or transfer. */
  nextAnswer: { wait?: number; lose?: boolean }
}

/** What money has moved for: the `kind` of a bill. Transfers go into the wallet, or out of it. */
export const BillKind = { payment: 1, transferIn: 2, transferOut: 3, refund: 4, rebate: 5 } as const

export interface Bill {
  id: number
  /** See `BillKind`. */
  kind: number
  amount: number
  /** The fee of WeChat Pay. */
  fee?: number
  /** Only payments have an order. */
  order?: string
  /** How it was paid. "1": from the wallet, "2": by card, "4": by WeChat Pay. */
  type?: string
  payee?: string
  remark?: string
  /** The type of the order. */
  service?: number
  time: string
}

/** What has to be paid for an order. */
export interface Due {
  order: string
  amount: number
  payee: string
  remark?: string
  service?: number
  fee?: number
}

export const TRIES = 5

export const openWallet = (id: number, holder: string, password: string, balance = 0): Wallet => ({
  id,
  holder,
  balance,
  password,
  wrongPasswords: 0,
  gesture: '',
  wrongGestures: 0,
  token: '',
  provenUntil: 0,
  notTransferable: 0,
  noPasswordLimit: 0,
  cards: [],
  bills: [],
  nextAnswer: {},
})

export const infoOf = ({ id, holder, balance, noPasswordLimit, cards, gesture }: Wallet): WalletInfo => ({
  balance: yuan(balance / 100),
  sub_acc: `880100260000${id}`,
  payment_code: `8801002${id}`,
  is_bind: cards.length ? 1 : 0,
  name: holder,
  public_key: publicKey(),
  no_secret: noPasswordLimit ? 1 : 0,
  no_secret_limit: (noPasswordLimit || 20000) / 100,
  open_gesture: gesture ? 1 : 0,
})

/** Checks a payment password. Returns the refusal of a wrong one. */
export function passwordFault(wallet: Wallet, password?: string): ApiResponse | undefined {
  const locked = () => refused('支付密码输入错误次数过多，已被锁定', -400)
  if (wallet.wrongPasswords >= TRIES) return locked()
  if (!password) return refused('请输入支付密码', -100)
  if (decrypt(password) === wallet.password) return void (wallet.wrongPasswords = 0)
  const triesLeft = TRIES - ++wallet.wrongPasswords
  return triesLeft ? refused(`支付密码错误，您还可以输入${triesLeft}次`, -100) : locked()
}

interface PaymentFields {
  type?: string
  password?: string
  card_id?: string
  cvn2?: string
  valid_date?: string
}

/** Pays from the wallet or by card, but each order only once. Returns the refusal, if any. */
export function pay(wallet: Wallet, due: Due, fields: PaymentFields): ApiResponse | undefined {
  if (isPaid(wallet, due.order)) return
  const fault = due.amount > wallet.noPasswordLimit || fields.password ? passwordFault(wallet, fields.password) : undefined
  if (fault) return fault
  if (fields.type === '1') {
    if (wallet.balance < due.amount) return refused('钱包余额不足')
    wallet.balance -= due.amount
  } else {
    const card = wallet.cards.find(({ id }) => String(id) === fields.card_id)
    const isRight = card && (card.cvn2 ?? '') === (fields.cvn2 ?? '') && (card.valid_date ?? '') === (fields.valid_date ?? '')
    if (!isRight) return refused('银行卡信息有误，请重新选择银行卡')
    if (due.amount > cents(card.one_balance)) return refused('超过银行卡单笔限额')
  }
  book(wallet, due, String(fields.type))
}

const isPaid = ({ bills }: Wallet, order: string) => bills.some(bill => bill.order === order)

/** Records a payment that has been made, even if the order was paid before. */
export const book = (wallet: Wallet, due: Due, type: string) => addBill(wallet, { ...due, kind: BillKind.payment, type })

/** Refunds go to the wallet, however the order was paid. */
export function payBack(wallet: Wallet, paid: Pick<Bill, 'amount' | 'payee' | 'remark' | 'service'>) {
  wallet.balance += paid.amount
  addBill(wallet, { kind: BillKind.refund, ...paid })
}

export function addBill({ bills }: Wallet, bill: Omit<Bill, 'id' | 'time'>) {
  const id = Math.max(90120, ...bills.map(({ id }) => id)) + 1
  const newBill = { ...bill, id, time: timeText(new Date()) }
  bills.unshift(newBill)
  return newBill
}

/** Answers a payment or transfer. The control `wallet` can delay or lose the answer. */
export async function deliverAnswer(wallet: Wallet, answer: object) {
  const { wait, lose } = wallet.nextAnswer
  wallet.nextAnswer = {}
  if (wait) await setTimeout(wait)
  return lose ? LOST : answer
}
