import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** An invoice was requested for the sessions with these ids. */
    invoiceApplied: string[]
  }
}

/** One of the accounts from which sessions are paid, in yuan. */
export interface ChargeWalletAccount {
  balance: Yuan
  /** The part of the balance that is reserved for a running session. */
  freeze_balance?: Yuan
  wallet_user: number | string
  wallet_type: number | string
}

export type ChargeWallet = Partial<Record<'general_account' | 'special_account', ChargeWalletAccount | null>>

/** A transaction on the charging accounts. */
export interface ChargeBill {
  id: Id
  /** "2026-03-05 09:30:00" */
  create_time: string
  pay_channel?: number | string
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

/** The codes of an account and of a kind of transaction; 0 for any. */
export type BillFilter = Record<'pay_channel' | 'trade_type', number>

/** A session that can have an invoice. */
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
  status: number | string
  /** 1 top-up, 2 withdrawal, 3 charging. */
  invioce_type?: number | string
  amount: Yuan
  /** Identifies the invoice when its sessions are requested. */
  order_id: Id
  /** URL of the document, once it exists. */
  c_url?: string
  buyername?: string
  taxnum?: string
  email?: string
}

/** A session on an invoice. */
export interface InvoicedOrder {
  id: Id
  site_name?: string
  eq_no?: string
  create_time?: string
  /** kWh */
  total_power?: number | string
  order_amount_total: Yuan
}
