import { reactive } from 'vue'
import { useLoaded } from '@/composables/requests'
import { useView } from '@/platform/views'
import { askFund } from './askFund'
import type { FundExtras, FundRecord } from './records'
import { sinceLastYear } from './texts'

/** The fund's codes for the two parts of an account. */
const codes = { savings: 1, subsidies: 2 }

/** Loads the deposits and withdrawals of the past twelve months, year by year. */
export function useTwelveMonths(part: keyof typeof codes) {
  // `tranTime` is the time at the fund's server, `time` the year in it.
  const { spcode, time, tranTime } = useView<FundExtras>().extras
  const yearOf = (yearsAgo: number) => {
    const year = Number(time) - yearsAgo
    const request = useLoaded(async signal => {
      const { records } = await askFund<FundRecord>('getPaymentInfo', { spcode, jcnf: year, ywlx: codes[part] }, signal)
      return yearsAgo ? sinceLastYear(records, tranTime) : records
    })
    return reactive({ year, ...request })
  }
  return [yearOf(0), yearOf(1)]
}
