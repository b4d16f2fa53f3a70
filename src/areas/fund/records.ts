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
  spcode: string
  spname: string
  /** The balance of the account, and that of its subsidies. */
  spmend?: string
  btye?: string
  /** The employer's number and name. */
  sncode?: string
  snname?: string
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
  cllxname?: string
  /** Amount paid in, amount paid out, balance afterwards. */
  sr?: string
  zc?: string
  ye?: string
  snname?: string
  spname?: string
}

export interface FundStatement {
  spname?: string
  /** The balance at the start and at the end of the year. */
  qcye?: string
  qmye?: string
  /** Paid in, interest, paid out. */
  jc?: string
  lx?: string
  tq?: string
  /** The period, in words. */
  rqfw?: string
}

export interface FundLoan {
  /** The outstanding principal, and the full amount of the loan. */
  bjye?: string
  sqje?: string
  /** The monthly interest rate, in hundredths of a percent. */
  jkyll?: string
  spcode?: string
  /** Number and date of the application. */
  sqbh: string
  sqrq?: string
  /** The number of instalments, and the amount of each. */
  sqqx?: string
  yhje?: string
  ocidname?: string
  hkzh?: string
  xykh?: string
  hkms?: string
}

export interface Repayment {
  /** "2026.05.20" */
  hkrq?: string
  /** Principal, interest, penalty, total. */
  bj?: string
  lx?: string
  fx?: string
  hj?: string
}

/** Parameters that `my/fund` passes to the pages below it. */
export interface FundExtras {
  spcode: string
  /** The fund's server time: the year alone, and in full. */
  time: string
  tranTime: string
  /** The initial tab: "deposite" or "extract". */
  type?: string
}
