import { cents, textOf, yuan } from '@/shared/texts'
import type { FundAccount, FundRecord } from './records'

/** Formats the housing fund's amounts, dates and records. */

/** An amount in cents. Commas between its thousands are ignored. */
const mathCount = (amount?: string) => cents(textOf(amount).replace(/,/g, ''))

/** Puts commas between the thousands. */
const formatCurrency = (amount: number) => (isNaN(amount) ? 'Not a Number ! ' : yuan(amount).replace(/\B(?=(\d{3})+\.)/g, ','))

/** The total balance, including subsidies. */
export const balanceOf = ({ spmend, btye }: Pick<FundAccount, 'spmend' | 'btye'>) =>
  formatCurrency((mathCount(spmend) + mathCount(btye)) / 100)

/** "5月" for "2026-05-18" and for "2026.05". */
export function monthFormat(day?: string) {
  const date = textOf(day)
  return date && `${Number(date.length > 7 ? date.slice(5, 7) : date.slice(-2))}月`
}

/** Drops the details after a "-", as in "提取-租房". */
const nameFormat = (name?: string) => textOf(name).split('-')[0]

/** "2026年5月" for "2026.05" and for "2026.05.20". */
export function dateFormat(day?: string) {
  const date = textOf(day)
  const [year, month] = date.split('.')
  return date && `${year}年${Number(month)}月`
}

/** "0.27%" for a monthly interest rate of "27.08" hundredths of a percent. */
export const yllFormat = (rate = '') => rate && `${yuan(Number(rate) / 100)}%`

/** Keeps those of last year's records that belong to the past twelve months. `serverTime`: "20260518093000". */
export const sinceLastYear = (records: FundRecord[], serverTime: string) =>
  records.filter(({ qrrq }) => qrrq && Number(qrrq.slice(5, 7)) >= Number(serverTime.slice(4, 6)))

/** A change of the balance, as lists show it. */
export interface Change {
  month: string
  balance?: string
  kind?: string
  amount?: string
}

const incomeOf = ({ hjny, qrrq, ye, cllxname, sr }: FundRecord): Change => ({
  month: monthFormat(hjny || qrrq),
  balance: ye,
  kind: cllxname,
  amount: `+${sr}`,
})

const withdrawalOf = ({ qrrq, ye, cllxname, zc }: FundRecord): Change => ({
  month: monthFormat(qrrq),
  balance: ye,
  kind: nameFormat(cllxname),
  amount: `-${zc}`,
})

/** What each list shows of a record. `undefined` leaves the record out. */
export const rowOf = {
  all(record: FundRecord): Change {
    if (record.sr) return incomeOf(record)
    const month = monthFormat(record.hjny || record.qrrq)
    return record.zc ? { ...withdrawalOf(record), month } : { month, balance: record.ye }
  },
  deposits: (record: FundRecord) => (isDeposit(record) ? incomeOf(record) : undefined),
  withdrawals: (record: FundRecord) => (record.zc ? withdrawalOf(record) : undefined),
  subsidies: (record: FundRecord) => (record.sr ? incomeOf(record) : undefined),
}

/** Only deposits have a details page. */
export const isDeposit = ({ sr, hjny }: FundRecord) => !!sr && !!hjny
