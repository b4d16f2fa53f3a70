import type { Id, Yuan } from '@/api/records'

export interface WalletInfo {
  balance: string
  sub_acc: string
  payment_code: string
  is_bind: number | string
  name: string
  public_key: string
  no_secret: number | string
  no_secret_limit: number | string
  /** 1: the wallet opens by a gesture. */
  open_gesture: number | string
}

/** A bound bank card, as the bank sends it. */
export interface SentCard {
  id: Id
  bank_code: string
  bank_code_name: string
  /** DC: debit, CC: credit. */
  card_type: string
  card_type_name: string
  /** Its last four digits. */
  bank_card: string
  /** How much one payment may be, in yuan. */
  one_balance: Yuan
  available_balance?: Yuan
  /** Payments must send this and `valid_date` back. */
  cvn2?: string | null
  valid_date?: string | null
}

export interface BankCard extends SentCard {
  id: string
  /** "澄湾银行储蓄卡（6021）" */
  name: string
}

/** A row of the wallet's bills. */
export interface WalletBill {
  id: Id
  order_type: string
  create_time: string
  /** With its sign. */
  amount: string
  status: string
  /** 3, together with `pay_status` 1: complete. */
  order_status: number | string
  pay_status: number | string
}

export interface WalletBillDetail {
  /** With its sign. */
  real_money?: string
  pay_amount_total: string
  pay_channel: string
  /** What WeChat Pay has taken. */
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
  /** As a text. */
  card_type: string
  /** Its last four digits. */
  bank_card: string
  /** How much one payment may be, and all of a day, in yuan. */
  one_balance: Yuan
  day_balance: Yuan
  bank_code: string
  /** The whole number. */
  bank_card_detail: string
  /** The phone that the bank knows. */
  mobile: string
}

/** A card that is being bound, as the pages that do so hand it on. */
export interface CardInHand {
  /** The bound card that it replaces. */
  cardId?: string
  cardNo: string
  /** As it is printed: "07/29". */
  validDate?: string
}

/** Handed to the page that checks the phone number, after a code for the new bank card was sent. */
export interface BindingExtras {
  /** 1: a new card, 5: one in place of another. */
  source: 1 | 5
  bank: string
  cardNo: string
  cardMobile: string
  /** Id of the request that sent the code. It becomes the id of the new card. */
  verifyId: string
  /** The card that is being replaced. */
  cardId?: string
  /** Only for credit cards. */
  validDate?: string
  cvn2?: string
}

declare module '@/platform/events' {
  interface AppEvents {
    /** The store holds another balance, or other data of the wallet. */
    updateBalance: undefined
    /** Bank cards have been bound or unbound; `cardId` is a new one. */
    refreshCardList: { cardId?: string } | undefined
    /** Whether any bank card is bound may have changed. */
    updateCardBindFlag: undefined
    /** The wallet has a gesture lock now, or none. */
    switchGesture: { open: boolean }
  }
}
