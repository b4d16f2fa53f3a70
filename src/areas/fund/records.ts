/** An answer of the housing fund centre. `body` is '' if there are no records. */
export interface FundAnswer<T> {
  code: number | string
  message?: string
  data?: {
    /** Server time: "20260518093000". */
    head?: { trantime?: string }
    body?: { list?: { acc_info?: T[] } } | ''
  }
}

/** Amounts are strings, sometimes with commas between thousands. */
export interface FundAccount {
  /** Number of the account. */
  spcode: string
  /** Name of the owner. */
  spname: string
  /** Balance without the subsidies. */
  spmend?: string
  /** Balance of the subsidies. */
  btye?: string
  /** Number of the employer. */
  sncode?: string
  /** Name of the employer. */
  snname?: string
  /** Identity number, phone numbers and address of the owner. */
  spidno?: string
  sptel?: string
  sptel2?: string
  splxdz?: string
}

/** A deposit or a withdrawal. */
export interface FundRecord {
  /** The month that a deposit is for: "2026.05". */
  hjny?: string
  /** Date of booking: "2026-05-18". */
  qrrq?: string
  /** The kind of record: "汇缴". */
  cllxname?: string
  /** Amount paid in. */
  sr?: string
  /** Amount paid out. */
  zc?: string
  /** Balance afterwards. */
  ye?: string
  /** Names of the employer and of the account's owner. */
  snname?: string
  spname?: string
}

export interface FundStatement {
  spname?: string
  /** Balance at the start of the year. */
  qcye?: string
  /** Balance at the end of the year. */
  qmye?: string
  /** Deposits of the year. */
  jc?: string
  /** Interest of the year. */
  lx?: string
  /** Withdrawals of the year. */
  tq?: string
  /** The period: "2025-01-01至2025-12-31". */
  rqfw?: string
}

export interface FundLoan {
  /** Outstanding principal. */
  bjye?: string
  /** Full amount of the loan. */
  sqje?: string
  /** The monthly interest rate, in hundredths of a percent. */
  jkyll?: string
  spcode?: string
  /** Number of the application. */
  sqbh: string
  /** Date of the application. */
  sqrq?: string
  /** Number of instalments. */
  sqqx?: string
  /** Amount of each instalment. */
  yhje?: string
  /** Name of the bank. */
  ocidname?: string
  /** Account for the repayments. */
  hkzh?: string
  /** Card for the repayments. */
  xykh?: string
  /** Needed to request the repayments. */
  hkms?: string
}

export interface Repayment {
  /** Date: "2026.05.20". */
  hkrq?: string
  /** Principal. */
  bj?: string
  /** Interest. */
  lx?: string
  /** Penalty interest. */
  fx?: string
  /** Total. */
  hj?: string
}

/** Parameters that `my/fund` passes to the pages that it opens. */
export interface FundExtras {
  spcode: string
  /** Year of the fund's server time: "2026". */
  time: string
  /** The fund's server time: "20260518093000". */
  tranTime: string
  /** The initial tab: "deposite" or "extract". */
  type?: string
}
