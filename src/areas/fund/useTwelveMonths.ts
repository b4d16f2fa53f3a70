import { reactive } from 'vue'
import { useLoaded } from '@/composables/requests'
import { useView } from '@/platform/views'
import { askFund } from './askFund'
import type { FundExtras, FundRecord } from './records'
import { sinceLastYear } from './texts'

/** Loads the bookings of the past twelve months, in one reading a year. `ywlx` 1: the account, 2: its subsidies. */
export function useTwelveMonths(ywlx: 1 | 2) {
  const { spcode, time, tranTime } = useView<FundExtras>().extras
  const yearOf = (ago: number) => {
    const year = Number(time) - ago
    const read = useLoaded(async signal => {
      const { records } = await askFund<FundRecord>('getPaymentInfo', { spcode, jcnf: year, ywlx }, signal)
      return ago ? sinceLastYear(records, tranTime) : records
    })
    return reactive({ year, ...read })
  }
  return [yearOf(0), yearOf(1)]
}
