/** How the fund centre answers; whoever has nothing there gets an empty body. */
export interface FundAnswer<T> {
  code: number | string
  message?: string
  data?: {
    /** The fund's clock: "20260518093000". */
    head?: { trantime?: string }
    body?: { list?: { acc_info?: T[] } } | ''
  }
}

/** Amounts are texts, and may hold thousands commas. */
export interface FundAccount {
  spcode: string
  spname: string
  /** The balance, and that of the subsidies. */
  spmend?: string
  btye?: string
  /** The employer. */
  sncode?: string
  snname?: string
  spidno?: string
  sptel?: string
  sptel2?: string
  splxdz?: string
}

/** Something was paid in, or out. */
export interface FundRecord {
  /** The month that a deposit is for: "2026.05". */
  hjny?: string
  /** When it was booked: "2026-05-18". */
  qrrq?: string
  cllxname?: string
  /** In, out, and what was left. */
  sr?: string
  zc?: string
  ye?: string
  snname?: string
  spname?: string
}

export interface FundStatement {
  spname?: string
  /** The balance as the year began, and as it ended. */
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
  /** Still owed, of the whole loan. */
  bjye?: string
  sqje?: string
  /** A month's interest, in hundredths of a percent. */
  jkyll?: string
  spcode?: string
  /** The application: its number and day. */
  sqbh: string
  sqrq?: string
  /** How many instalments there are, and how much each is. */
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
  /** Principal, interest, penalty, all together. */
  bj?: string
  lx?: string
  fx?: string
  hj?: string
}

/** What the fund's home tells the pages of its records. */
export interface FundExtras {
  spcode: string
  /** The year by the fund's clock, and all of that clock. */
  time: string
  tranTime: string
  /** "deposite" or "extract": the tab that shows first. */
  type?: string
}
