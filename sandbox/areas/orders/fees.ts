import type { FeeBill, FeePreview, PaidFees, UnpaidFees } from '@/areas/orders/records'
import { yuan } from '@/shared/texts'
import { done, pageOf, refused, signedIn, type Family } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { billsOf, feeOrders, makeOrder, periodOf, personOf, units, type Fees } from './bills'
import { change, totalOf, type Line, type Order } from './book'
import { feeOf } from './paying'

const money = (amount: number) => yuan(amount / 100)

const orderRow = (order: Order): FeeBill => ({
  id: billsOf(order)[0].id,
  amount_total: money(totalOf(order)),
  date_t: periodOf(billsOf(order)),
  company: order.shops[0].name,
  status: order.paid ? 1 : -1,
  order_id: order.id,
  create_at: timeText(new Date(order.created)),
  count_total: billsOf(order).length,
})

/** To be paid, in an order that waits for its payment, all. */
function rowsOf(resident: Resident, tab?: string): FeeBill[] {
  const orders = feeOrders(resident)
  const { unit, unpaid } = resident.fees
  const bills = unpaid.map(({ id, name, price }): FeeBill => ({
    id,
    amount_total: money(price),
    date_t: name,
    company: unit,
    status: 0,
  }))
  if (tab === '1') return bills
  if (tab === '2') return orders.filter(({ paid }) => !paid).map(orderRow)
  return [...bills, ...orders.map(orderRow)]
}

/** The bills that a request names; nothing where one of them is not to be paid. */
function billsNamed({ unpaid }: Fees, ids: string) {
  const bills = ids.split(',').flatMap(id => unpaid.find(bill => String(bill.id) === id) ?? [])
  return bills.length === ids.split(',').length ? bills : undefined
}

const sumOf = (lines: Line[]) => totalOf({ shops: [{ id: 0, name: '', lines }] })

export const fees: Family = {
  'my/PartyCost/all': signedIn([], ({ resident, fields }) => done(pageOf(rowsOf(resident, fields.type), fields))),
  'my/PartyCost/getCompany': signedIn(['type'], ({ fields }) => {
    const named = units.filter(name => name.includes(fields.name ?? ''))
    return done(pageOf(named, fields).map(name => ({ id: units.indexOf(name) + 1, shop_name: name })))
  }),
  'my/PartyCost/preview': signedIn(['id', 'service_id'], ({ resident, fields }) => {
    feeOrders(resident)
    const bills = billsNamed(resident.fees, fields.id)
    if (!bills) return refused('账单已在其他订单中，请返回查看')
    const about = { user_name: personOf(resident), shop_name: resident.fees.unit, type: '党费' }
    const list = bills.map(({ name, price }) => ({ ...about, date_t: name, amount: money(price) }))
    return done({ total_money: sumOf(bills) / 100, list } satisfies FeePreview)
  }),
  'my/PartyCost/createPay': signedIn(['id', 'service_id'], ({ resident, fields }) => {
    feeOrders(resident)
    const bills = billsNamed(resident.fees, fields.id)
    if (!bills) return refused('账单已在其他订单中，请返回查看')
    if (resident.profile.certification !== 1) return refused('请先完成实名认证')
    return done({ order_id: makeOrder(resident, bills).id })
  }),
  'my/PartyCost/unfinishedPay': signedIn(['order_id', 'service_id'], ({ resident, fields }) => {
    const order = feeOrders(resident).find(({ id, paid }) => String(id) === fields.order_id && !paid)
    const create_time = timeText(new Date(order?.created ?? 0))
    const list = order ? billsOf(order).map(({ name, price }) => ({ date_t: name, amount: money(price), create_time })) : []
    return done({ list, count: list.length } satisfies UnpaidFees)
  }),
  'my/PartyCost/cancelParty': signedIn(['order_id', 'service_id'], ({ resident, fields }) => {
    const order = feeOrders(resident).find(({ id }) => String(id) === fields.order_id)
    if (!order) return refused('订单已取消')
    if (order.paid) return refused('订单已付款，不能取消')
    change(order, 7)
    return done()
  }),
  'my/PartyCost/orderDetail': signedIn(['service_id'], ({ resident, fields }) => {
    const isAsked = (order: Order) =>
      fields.id ? billsOf(order).some(bill => String(bill.id) === fields.id) : String(order.id) === fields.order_id
    const order = feeOrders(resident).find(order => order.paid && isAsked(order))
    if (!order) return refused('订单已取消')
    const { paid } = order
    return done({
      company: order.shops[0].name,
      amount: money(totalOf(order)),
      rate_money: paid!.type === '4' ? feeOf(totalOf(order)) / 100 : 0,
      pay_channel: Number(paid!.type),
      pay_channel_describe: paid!.means,
      user_name: personOf(resident),
      date_t: periodOf(billsOf(order)),
      pay_time: timeText(new Date(paid!.at)),
    } satisfies PaidFees)
  }),
}
