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

export interface BankCard {
  id: number | string
  bank_code: string
  bank_code_name: string
  /** DC: debit, CC: credit. */
  card_type: string
  card_type_name: string
  /** Its last four digits. */
  bank_card: string
  /** How much one payment may be, in yuan. */
  one_balance: number | string
  available_balance?: number | string
  /** Sent back with a payment, as is `valid_date`. */
  cvn2?: string | null
  valid_date?: string | null
}

declare module '@/platform/events' {
  interface AppEvents {
    /** The store holds another balance. */
    updateBalance: undefined
    /** Bank cards have been bound or unbound; `cardId` is a new one. */
    refreshCardList: { cardId?: number | string } | undefined
    updateCardBindFlag: undefined
  }
}
