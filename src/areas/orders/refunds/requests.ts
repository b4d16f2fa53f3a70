import { listOf, withNumbers } from '@/api/answers'
import type { Id } from '@/api/records'
import { hybrid, type Options } from '@/api/requests'
import type { Fields } from '@/platform/network'
import { textOf } from '@/shared/texts'
import { announceIfChanged, noteFirstState } from '../renewOrders'
import { refundOf, type RefundHistoryEntry, type RefundRecord, type RefundRow } from './records'

const keyOf = ({ refund_id }: RefundRecord) => `refund ${textOf(refund_id)}`
const stateOf = ({ status, refund_status }: RefundRecord) => [status, refund_status]

/** Loads a refund. If its state has changed, all pages that show orders or refunds reload. */
export async function askRefund(refund_id?: Id, options: Options = {}) {
  const record = await hybrid.get<RefundRecord>('my/order/refundDetail', { refund_id }, { ...options, needs: 'refund_id' })
  const refund = refundOf(record)
  announceIfChanged(keyOf(refund), stateOf(refund))
  return refund
}

/** One page of the resident's refunds, the latest first. */
export async function listRefunds(page: Fields, options: Options = {}): Promise<(RefundRecord | null)[]> {
  const answer = await hybrid.get<{ list?: (RefundRow | null)[] }>('my/order/refundList', page, options)
  const refunds = (answer?.list ?? []).map(row => row && refundOf({ ...row, refund_id: row.id }))
  for (const refund of refunds) if (refund) noteFirstState(keyOf(refund), stateOf(refund))
  return refunds
}

/** All of the resident's refunds, the latest first. */
export async function allRefunds(options?: Options) {
  const refunds = new Map<string, RefundRecord>()
  for (let page = 1; ; page++) {
    const before = refunds.size
    const rows = await listRefunds({ page, pageSize: 100 }, options)
    for (const refund of rows) if (refund) refunds.set(keyOf(refund), refund)
    // Some servers repeat the last page when there are no more.
    if (rows.length < 100 || refunds.size === before) return [...refunds.values()]
  }
}

/** What buyer and shop have said and done about a refund. */
export async function askHistory(refund_id?: Id, options: Options = {}) {
  const answer = await hybrid.get<{ data?: RefundHistoryEntry[] }>('my/order/getRefundHistory', { refund_id }, options)
  return listOf(answer?.data).map(entry => withNumbers(entry, 'operator_type'))
}
