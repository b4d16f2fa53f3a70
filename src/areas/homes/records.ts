import type { Id, Yuan } from '@/api/records'

/** A customer number that the resident has saved. */
export interface BoundAccount {
  id: Id
  code: string
  /** Whose home it is for, such as "我家", or a name that the resident has made up. */
  group: string
}

/** What a customer number owes for water. */
export interface WaterArrears {
  code: string
  name: string
  /** In tonnes. */
  amount: number | string
  money: Yuan
}

export interface WaterMonth {
  /** Year and month: "202605". */
  month: string
  /** In tonnes. */
  amount: number | string
  money: Yuan
  /** Whether the month is paid. */
  ispay?: unknown
}

/** What a customer owes for gas. The gas company's field names are pinyin initials. */
export interface GasArrears extends GasCustomer {
  /** The sum due. */
  yjje: string
  /** Unpaid bills. */
  rows?: GasBill[]
}

export interface GasCustomer {
  /** Name, number and address. */
  yhxm: string
  yhbh: string
  yhdz: string
}

export interface GasBill {
  /** Year and month: "202605". */
  cwrq: string
  /** Used, in cubic metres. */
  ql: string
  /** The fee for the gas, the fee for late payment, and their sum. */
  qf: string
  znj: string
  qfje: string
  /** When and how it was paid. */
  sfrq?: string
  zffs?: string
}

export interface VegetableMarket {
  id: Id
  name: string
  images?: string
}

export interface VegetablePrice {
  goods_name: string
  price?: string
  unit?: string
  style?: string
  get_time?: string
  remark?: string
}
