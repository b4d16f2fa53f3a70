import type { Id, Yuan } from '@/api/records'

export interface WalletInfo {
  balance: string
  /** Number of the wallet's account at the bank. */
  sub_acc: string
  /** "1": the code for paying in shops is switched on. */
  payment_code: string
  /** 1: a bank card is bound. */
  is_bind: number | string
  /** Name of the owner. */
  name: string
  /** Encrypts payment passwords. */
  public_key: string
  /** 1: payments up to `no_secret_limit` yuan need no password. */
  no_secret: number | string
  no_secret_limit: number | string
  /** 1: the wallet opens by a gesture. */
  open_gesture: number | string
}

/** A bound bank card, as the server sends it. */
export interface SentCard {
  id: Id
  bank_code: string
  bank_code_name: string
  /** DC: debit, CC: credit. */
  card_type: string
  card_type_name: string
  /** The last four digits of its number. */
  bank_card: string
  /** How much one payment may be, in yuan. */
  one_balance: Yuan
  /** What is left of the card's daily limit, in yuan. */
  available_balance?: Yuan
  /** Payments by this card must send `cvn2` and `valid_date` back. */
  cvn2?: string | null
  valid_date?: string | null
}

export interface BankCard extends SentCard {
  id: string
  /** "澄湾银行储蓄卡（6021）" */
  name: string
}

/** A row of the wallet's bills, which list money that came in and money that went out. */
export interface WalletBill {
  id: Id
  order_type: string
  create_time: string
  /** With a sign: "+12.00". */
  amount: string
  status: string
  /** The bill is complete if `order_status` is 3 and `pay_status` is 1. */
  order_status: number | string
  pay_status: number | string
}

export interface WalletBillDetail {
  /** With a sign: "+12.00". */
  real_money?: string
  pay_amount_total: string
  pay_channel: string
  /** Fee of WeChat Pay. */
  rate_money: string
  status: string
  order_type_name: string
  remark: string
  shop_name: string
  order_no: string
  create_time: string
}

export interface WithdrawDetail {
  /** What can be moved to a card now. */
  balance: Yuan
  /** What the wallet holds. */
  available: Yuan
}

export interface BankCardDetail {
  bank_name: string
  /** As a text to show: "储蓄卡". */
  card_type: string
  /** The last four digits of its number. */
  bank_card: string
  /** How much one payment may be, in yuan. */
  one_balance: Yuan
  /** How much all payments of a day may be, in yuan. */
  day_balance: Yuan
  bank_code: string
  /** The whole card number. */
  bank_card_detail: string
  /** The phone number that the bank has. */
  mobile: string
}

/** Why a resident has to recover the payment password or the gesture: the `source` of the page `verify_mobile`. */
export const Recovery = { passwordForgotten: 2, gestureForgotten: 3, gestureLocked: 4, passwordLocked: 6 } as const
export type RecoveryReason = (typeof Recovery)[keyof typeof Recovery]

/** What the gesture lock is opened for: the `source` of the page `set_gesture_password`. */
export const GestureTask = { set: 1, unlock: 2, change: 3, replaceForgotten: 4, switchOff: 5 } as const

/** The question about supported banks and limits: its `index` on the page `common_question`. */
export const BANKS_QUESTION = 1

/** A bank card that is being bound. Each page of the binding passes it to the next one. */
export interface CardToBind {
  /** Id of the bound card that it replaces. */
  cardId?: string
  cardNo: string
  /** As it is printed: "07/29". */
  validDate?: string
}

/** Parameters of the page that checks the code for a new bank card. The code has already been sent to a phone. */
export interface BindingExtras {
  /** 1: a new card, 5: one in place of another. */
  source: 1 | 5
  bank: string
  cardNo: string
  cardMobile: string
  /** Id of the request that sent the code. It becomes the id of the new card. */
  verifyId: string
  /** Id of the card that is being replaced. */
  cardId?: string
  /** Only for credit cards: "2907" for July 2029. */
  validDate?: string
  cvn2?: string
}

declare module '@/platform/events' {
  interface AppEvents {
    /** The stored balance, or other stored data of the wallet, has changed. */
    updateBalance: undefined
    /** Bank cards have been bound or unbound. `cardId` is the new card, if there is one. */
    refreshCardList: { cardId?: string } | undefined
    /** Whether any bank card is bound may have changed. */
    updateCardBindFlag: undefined
    /** The gesture lock has been switched on or off. */
    switchGesture: { open: boolean }
  }
}
