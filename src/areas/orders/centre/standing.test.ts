/*
 * Checks how an order's state and kind decide its texts, deadline, refundability and price note.
 * Cases override a few fields of the unpaid mall parcel that `order` builds. Times are mostly set
 * relative to the present with `ago`, because the results are measured against the running clock.
 */
import { expect, test } from 'vitest'
import { timeOf } from '@/shared/times'
import { feeNote } from './orderFacts'
import type { ServiceOrder } from './records'
import { WALLET, WECHAT } from '../payWays'
import { DUES, GROUP_BUYING, MALL } from '../services'
import { canBeRefunded, deadlineOf, isExpired, OrderStatus, standingOf, statusFormat } from './standing'

const DAY = 86_400_000
/** Values of `product_type`. */
const [VIRTUAL, PARCEL] = [1, 2]
/**
 * `timeOf` is given seconds, hence the division of the milliseconds.
 */
const ago = (time: number) => timeOf((Date.now() - time) / 1000)
const order = (more: Partial<ServiceOrder>): ServiceOrder => ({
  order_id: 1,
  order_no: 'QS1',
  order_status: OrderStatus.unpaid,
  service_type: MALL,
  product_type: PARCEL,
  create_time: ago(0),
  pay_all_money: '1.00',
  ...more,
})

// `undefined` marks states without an entry in `standings`, which only lists can name. Paid dues
// already read as complete, and a closed group order reads as cancelled in lists because
// `showsAsTeam` is tested before `standingOf`.
test.each([
  [{ order_status: OrderStatus.paid }, '买家已付款', '买家已付款'],
  [{ order_status: OrderStatus.paid, service_type: DUES }, '交易成功', '交易成功'],
  [{ order_status: OrderStatus.unreceived, product_type: VIRTUAL, is_voucher: 1 }, '卖家已发货', '待使用'],
  [{ order_status: OrderStatus.closed }, '交易关闭', '交易关闭'],
  [{ order_status: OrderStatus.closed, service_type: GROUP_BUYING }, '交易关闭', '已取消'],
  [{ order_status: OrderStatus.unpaid, service_type: GROUP_BUYING }, '等待买家付款', '待付款'],
  [{ order_status: OrderStatus.unshared, service_type: GROUP_BUYING, need_num: 2 }, undefined, '待分享，差2人'],
  [{ order_status: OrderStatus.refunded }, undefined, '已退款'],
])('an order with %o is called %s on its own page and %s in a list', (more, onPage, inList) => {
  expect(standingOf(order(more))?.text).toBe(onPage)
  expect(statusFormat(order(more))).toBe(inList)
})

test('an order has a deadline for its payment, its team members or the confirmation of its receipt', () => {
  // Rounding to minutes absorbs the moments that pass between building the order and reading the
  // clock. `NaN` keeps a missing deadline from passing as a number.
  const minutesLeft = (more: Partial<ServiceOrder>) => Math.round(((deadlineOf(order(more)) ?? NaN) - Date.now()) / 60_000)
  expect(minutesLeft({ create_time: ago(10 * 60_000) })).toBe(20)
  // The team had 72 hours and 24 are gone, which leaves 48.
  expect(minutesLeft({ order_status: OrderStatus.unshared, create_time: ago(DAY), team_expire_hours: 72 })).toBe(48 * 60)
  const sentOrder = { order_status: OrderStatus.unreceived, pay_time: ago(3 * DAY), send_off_time: ago(DAY) }
  // A parcel's ten days run from its dispatch one day ago, so nine are left; virtual goods count
  // from the payment three days ago, which leaves seven.
  expect(minutesLeft(sentOrder)).toBe(9 * 24 * 60)
  expect(minutesLeft({ ...sentOrder, product_type: VIRTUAL })).toBe(7 * 24 * 60)
  // An empty time yields no deadline, since `after` turns a falsy sum into `undefined`.
  expect(deadlineOf(order({ order_status: OrderStatus.unreceived, send_off_time: '' }))).toBeUndefined()
  expect(deadlineOf(order({ order_status: OrderStatus.complete }))).toBeUndefined()
})

test('only parcels can be refunded, until a week after their receipt', () => {
  // 6.9 and 7.1 days lie on either side of the limit, over two hours away from it, so a slow run
  // can't tip the result.
  const received = { order_status: OrderStatus.complete, update_time: ago(6.9 * DAY) }
  expect(canBeRefunded(order(received))).toBe(true)
  expect(canBeRefunded(order({ ...received, update_time: ago(7.1 * DAY) }))).toBe(false)
  expect(canBeRefunded(order({ order_status: OrderStatus.paid }))).toBe(true)
  expect(canBeRefunded(order({ order_status: OrderStatus.paid, product_type: VIRTUAL }))).toBe(false)
  expect(canBeRefunded(order({ order_status: OrderStatus.unpaid }))).toBe(false)
})

test('a voucher is valid until the end of its last day', () => {
  const voucher = { code: '1', status: 0, expired_date: '2026-05-01' }
  // Without a zone in the text, `Date` reads it as local time.
  const at = (time: string) => new Date(`2026-05-${time}`).getTime()
  expect(isExpired(voucher, at('01T23:59:58'))).toBe(false)
  expect(isExpired(voucher, at('02T00:00:00'))).toBe(true)
  expect(isExpired({ ...voucher, status: 1 }, at('02T00:00:00'))).toBe(false)
  // The number is truthy and gets past the check for a missing date, so this also covers what
  // `endOfDay` makes of a value that isn't text.
  for (const expired_date of [undefined, 20260501 as never]) expect(isExpired({ code: '1', status: 0, expired_date })).toBe(false)
})

// Zero freight goes unmentioned whether it comes as '0.00' or 0.
test.each([
  [WECHAT, '0.30', '8.00', '(含运费/手续费共¥8.30)'],
  [WECHAT, '0.30', '0.00', '(含手续费¥0.30)'],
  [WALLET, '0.00', '8.00', '(含运费¥8.00)'],
  [WALLET, '0.00', 0, ''],
])(
  'an order paid by method %i, with a fee of %s and a freight of %s, has the note %s',
  (pay_channel, fee, logistics_fee, note) => {
    expect(feeNote(order({ pay_channel, service_charges_wechat: fee, logistics_fee }))).toBe(note)
  },
)
