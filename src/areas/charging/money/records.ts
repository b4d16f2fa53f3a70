import type { Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    billFilter: BillFilter
    /** What else an invoice is to say. */
    invoiceMore: InvoiceMore
    /** These sessions have their invoice. */
    invoiceApplied: string[]
  }
}

/** One of the accounts from which sessions are paid, in yuan. */
export interface ChargeWalletAccount {
  balance: Yuan
  /** Part of the balance that is kept for a session that runs. */
  freeze_balance?: Yuan
  wallet_user: number | string
  wallet_type: number | string
}

export type ChargeWallet = Partial<Record<'general_account' | 'special_account', ChargeWalletAccount | null>>

/** What has come into the charging accounts, or has left them. */
export interface ChargeBill {
  id: Id
  /** "2026-03-05 09:30:00" */
  create_time: string
  pay_channel?: number | string
  trade_type?: number | string
  /** What has left begins with "-". */
  amount: string
  remark?: string
  order_no?: number | string
}

export interface BillMonth {
  /** "2026-03" */
  ym: string
  data?: ChargeBill[]
}

/** 0: any */
export type BillFilter = Record<'pay_channel' | 'trade_type', number>

/** A session that can have an invoice. */
export interface InvoiceOrder {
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
  /** What it is for: 1 a top-up, 2 money given back, 3 charging. */
  invioce_type?: number | string
  amount: Yuan
  /** By it the operator finds the invoice's sessions. */
  order_id: Id
  /** Where the document is, once there is one. */
  c_url?: string
  buyername?: string
  taxnum?: string
  email?: string
}

/** A session that an invoice is for. */
export interface InvoicedOrder {
  id: Id
  site_name?: string
  eq_no?: string
  create_time?: string
  /** kWh */
  total_power?: number | string
  order_amount_total: Yuan
}
