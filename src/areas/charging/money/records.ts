import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** An invoice was requested for the charging sessions with these ids. */
    invoiceApplied: string[]
  }
}

/** One of the accounts from which charging sessions are paid. */
export interface ChargeWalletAccount {
  balance: Yuan
  /** The part of the balance that is reserved for a running session. */
  freeze_balance?: Yuan
  /** 1: the resident's own account, others: a company's. */
  wallet_user: number | string
  /** 1: the general account, 2: the special one, which residents can neither top up nor withdraw from. */
  wallet_type: number | string
}

export type ChargeWallet = Partial<Record<'general_account' | 'special_account', ChargeWalletAccount | null>>

/** A transaction on the charging accounts. */
export interface ChargeBill {
  id: Id
  /** "2026-03-05 09:30:00" */
  create_time: string
  /** 1 general account, 2 special account, 3 WeChat, 4 Alipay. */
  pay_channel?: number | string
  /** 1 expense, 2 top-up, 3 withdrawal, 4 refund. */
  trade_type?: number | string
  /** Expenses begin with "-". */
  amount: string
  remark?: string
  order_no?: number | string
}

export interface BillMonth {
  /** "2026-03" */
  ym: string
  data?: ChargeBill[]
}

/** The bills to list, by the codes of `ChargeBill`; 0 for any. */
export type BillFilter = Record<'pay_channel' | 'trade_type', number>

/** A charging session that can have an invoice. */
export interface UninvoicedOrder {
  id: Id
  create_time?: string
  site_name?: string
  charge_seq?: string
  order_amount_total: Yuan
}

export type InvoiceMore = Partial<Record<'address' | 'telephone' | 'bank' | 'accout' | 'message', string>>

export interface ChargeInvoice extends InvoiceMore {
  invoicedate?: string
  /** 0, -1, 20, 21 in progress; 2 issued; 3, 22, 24 failed. */
  status: number | string
  /** 1 top-up, 2 withdrawal, 3 charging. */
  invioce_type?: number | string
  amount: Yuan
  /** Identifies the invoice when its charging sessions are requested. */
  order_id: Id
  /** URL of the document, once it exists. */
  c_url?: string
  buyername?: string
  taxnum?: string
  email?: string
}

/** A charging session on an invoice. */
export interface InvoicedOrder {
  id: Id
  site_name?: string
  eq_no?: string
  create_time?: string
  /** kWh */
  total_power?: number | string
  order_amount_total: Yuan
}
