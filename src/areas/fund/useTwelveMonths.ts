import { reactive } from 'vue'
import { useLoaded } from '@/composables/requests'
import { useView } from '@/platform/views'
import { askFund } from './askFund'
import type { FundExtras, FundRecord } from './records'
import { sinceLastYear } from './texts'

/** Loads the deposits and withdrawals of the past twelve months, year by year. `ywlx` 1: of the account, 2: of its subsidies. */
export function useTwelveMonths(ywlx: 1 | 2) {
  const { spcode, time, tranTime } = useView<FundExtras>().extras
  const yearOf = (yearsAgo: number) => {
    const year = Number(time) - yearsAgo
    const request = useLoaded(async signal => {
      const { records } = await askFund<FundRecord>('getPaymentInfo', { spcode, jcnf: year, ywlx }, signal)
      return yearsAgo ? sinceLastYear(records, tranTime) : records
    })
    return reactive({ year, ...request })
  }
  return [yearOf(0), yearOf(1)]
}
