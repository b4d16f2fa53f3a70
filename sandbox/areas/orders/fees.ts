import type { FeeBill, FeePreview, PaidFees, UnpaidFees } from '@/areas/orders/records'
import { yuan } from '@/shared/texts'
import { done, pageOf, refused, signedIn, type Call, type Family } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { cancel, makeOrder, periodOf, settle, totalOf, units, type FeeOrder, type Fees } from './bills'
import { feeOf } from './paying'

declare module '../../city/residents' {
  interface Resident {
    fees: Fees
  }
}

const money = (amount: number) => yuan(amount / 100)

const personOf = ({ wallet, application, profile }: Resident) => wallet?.holder ?? application?.true_name ?? profile.nickname

const orderRow = (unit: string, { id, bills, created, paid }: FeeOrder): FeeBill => ({
  id: bills[0].id,
  amount_total: money(totalOf(bills)),
  date_t: periodOf(bills),
  company: unit,
  status: paid ? 1 : -1,
  order_id: id,
  create_at: timeText(new Date(created)),
  count_total: bills.length,
})

/** To be paid, in an order that waits for its payment, all. */
function rowsOf({ unit, unpaid, orders }: Fees, tab?: string): FeeBill[] {
  const bills = unpaid.map(({ id, period, amount }): FeeBill => ({
    id,
    amount_total: money(amount),
    date_t: period,
    company: unit,
    status: 0,
  }))
  const open = orders.filter(({ paid }) => !paid)
  if (tab === '1') return bills
  if (tab === '2') return open.map(order => orderRow(unit, order))
  return [...bills, ...orders.map(order => orderRow(unit, order))]
}

/** The bills that a request names; nothing where one of them is not to be paid. */
function billsNamed({ unpaid }: Fees, ids: string) {
  const bills = ids.split(',').flatMap(id => unpaid.find(bill => String(bill.id) === id) ?? [])
  return bills.length === ids.split(',').length ? bills : undefined
}

const ofFees = <F extends string>(needs: F[], answer: (fees: Fees, call: Call<F> & { resident: Resident }) => object) =>
  signedIn(needs, call => answer(settle(call.resident.fees), call))

let lastOrder = 62000

export const fees: Family = {
  'my/PartyCost/all': ofFees([], (fees, { fields }) => done(pageOf(rowsOf(fees, fields.type), fields))),
  'my/PartyCost/getCompany': signedIn(['type'], ({ fields }) => {
    const named = units.filter(name => name.includes(fields.name ?? ''))
    return done(pageOf(named, fields).map(name => ({ id: units.indexOf(name) + 1, shop_name: name })))
  }),
  'my/PartyCost/preview': ofFees(['id', 'service_id'], (fees, { resident, fields }) => {
    const bills = billsNamed(fees, fields.id)
    if (!bills) return refused('账单已在其他订单中，请返回查看')
    const about = { user_name: personOf(resident), shop_name: fees.unit, type: '党费' }
    const list = bills.map(({ period, amount }) => ({ ...about, date_t: period, amount: money(amount) }))
    return done({ total_money: totalOf(bills) / 100, list } satisfies FeePreview)
  }),
  'my/PartyCost/createPay': ofFees(['id', 'service_id'], (fees, { resident, fields }) => {
    const bills = billsNamed(fees, fields.id)
    if (!bills) return refused('账单已在其他订单中，请返回查看')
    if (resident.profile.certification !== 1) return refused('请先完成实名认证')
    return done({ order_id: makeOrder(fees, bills, ++lastOrder).id })
  }),
  'my/PartyCost/unfinishedPay': ofFees(['order_id', 'service_id'], ({ orders }, { fields }) => {
    const order = orders.find(({ id, paid }) => String(id) === fields.order_id && !paid)
    const create_time = timeText(new Date(order?.created ?? 0))
    const list = order?.bills.map(({ period, amount }) => ({ date_t: period, amount: money(amount), create_time })) ?? []
    return done({ list, count: list.length } satisfies UnpaidFees)
  }),
  'my/PartyCost/cancelParty': ofFees(['order_id', 'service_id'], (fees, { fields }) => {
    const order = fees.orders.find(({ id }) => String(id) === fields.order_id)
    if (!order) return refused('订单已取消')
    if (order.paid) return refused('订单已付款，不能取消')
    cancel(fees, order)
    return done()
  }),
  'my/PartyCost/orderDetail': ofFees(['service_id'], ({ unit, orders }, { resident, fields }) => {
    const isAsked = ({ id, bills }: FeeOrder) =>
      fields.id ? bills.some(bill => String(bill.id) === fields.id) : String(id) === fields.order_id
    const order = orders.find(order => order.paid && isAsked(order))
    if (!order) return refused('订单已取消')
    const { bills, paid } = order
    return done({
      company: unit,
      amount: money(totalOf(bills)),
      rate_money: paid!.type === '4' ? feeOf(totalOf(bills)) / 100 : 0,
      pay_channel: Number(paid!.type),
      pay_channel_describe: paid!.means,
      user_name: personOf(resident),
      date_t: periodOf(bills),
      pay_time: paid!.time,
    } satisfies PaidFees)
  }),
}
