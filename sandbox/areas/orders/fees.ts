/*
 * Lists party dues and tuition bills, and bundles chosen bills into one order to be paid. A bill
 * is either in no order or shown through the order that contains it, and `ofBills` checks this
 * again before a preview or a new order. `ofOrder` finds an existing order of the given service
 * for viewing or cancelling, and hands over undefined if there is none. Prices are whole cents
 * until `money` or a division by 100 turns them into yuan for the answer.
 */
import type { FeeBill, FeePreview, PaidFees, UnpaidFees } from '@/areas/orders/records'
import { yuan } from '@/shared/texts'
import { done, pageOf, refused, signedIn, type Call, type Endpoints } from '../../city/frame'
import type { Resident } from '../../city/residents'
import { timeText } from '../../times'
import { feeOrders, fullNameOf, orderBills, periodOf, billsWithoutOrder, units, type Bill } from './bills'
import { change, COURSES, DUES, linesOf, OrderStatus, totalOf, TUITION, type Line, type Order } from './book'
import { institutions } from './courses'
import { feeOf as wechatFeeOf, isPaidByWechat } from './paying'
import { schools } from './students'

/** Party dues and tuition: the bills, and the orders that pay them. */

const money = (amount: number) => yuan(amount / 100)
/**
 * Repeated names appear once: two bills of one pupil show a single name. `join` writes undefined
 * as empty text, so bills without a `person` give an empty result.
 */
const distinct = (texts: (string | undefined)[]) => [...new Set(texts)].join('、')
const unitOf = ({ shops }: Order) => distinct(shops.map(({ name }) => name))

/**
 * `status` 0 marks a bill that is in no order. `school` is filled only for bills that name a
 * `person`.
 */
const billRow = ({ id, name, price, unit, person }: Bill): FeeBill => ({
  id,
  amount_total: money(price),
  date_t: name,
  company: unit,
  school: person && unit,
  user_name: person,
  status: 0,
})

/**
 * One row stands for all bills of the order, so it needs at least one. `id` is that of the first
 * bill, and `order_id` identifies the order. `status` is 1 once paid and -1 before.
 */
function orderRow(order: Order): FeeBill {
  const bills = linesOf(order)
  return {
    id: bills[0].id,
    amount_total: money(totalOf(order)),
    date_t: periodOf(bills),
    company: unitOf(order),
    school: unitOf(order),
    user_name: distinct(bills.map(({ person }) => person)),
    status: order.paid ? 1 : -1,
    order_id: order.id,
    create_at: timeText(new Date(order.created)),
    count_total: bills.length,
  }
}

/** Lists by `type`: bills that are in no order, unpaid orders, or everything. */
const listOf = (service: number) =>
  signedIn([], ({ resident, fields }) => {
    // Type 1 shows bills, 2 unpaid orders. Any other or missing type shows both, bills first, with
    // paid orders included.
    const orders = feeOrders(resident, service)
    const bills = billsWithoutOrder(resident, service).map(billRow)
    const tabs: Record<string, FeeBill[]> = { 1: bills, 2: orders.filter(({ paid }) => !paid).map(orderRow) }
    return done(pageOf(tabs[fields.type ?? ''] ?? [...bills, ...orders.map(orderRow)], fields))
  })

const kinds: Record<string, string> = { [DUES]: '党费', [TUITION]: '学杂费' }

/** Endpoint for bills that the request names, none of which may be in another order. */
const ofBills = (answer: (bills: Bill[], call: Call<'id' | 'service_id'> & { resident: Resident }) => object) =>
  signedIn(['id', 'service_id'], call => {
    const ids = call.fields.id.split(',')
    const bills = billsWithoutOrder(call.resident, Number(call.fields.service_id)).filter(({ id }) => ids.includes(String(id)))
    // Every id must have found its bill. One that is unknown or already in an order makes the
    // counts differ and refuses the whole request, and so does a repeated id: "5,5" is two ids but
    // one bill.
    return bills.length === ids.length ? answer(bills, call) : refused('账单已在其他订单中，请返回查看')
  })

/** Endpoint for the order that the request names. `matches` finds it. */
const ofOrder = (answer: (order: Order | undefined, resident: Resident) => object, matches = hasId) =>
  signedIn(['service_id'], ({ resident, fields }) =>
    answer(
      feeOrders(resident, Number(fields.service_id)).find(order => matches(order, fields)),
      resident,
    ),
  )
/**
 * Has to stand above `fees`: the entries there call `ofOrder` while the module loads, and its
 * default for `matches` is read at that moment.
 */
const hasId = ({ id }: Order, { order_id }: Record<string, string | undefined>) => String(id) === order_id

export const fees: Endpoints = {
  'my/PartyCost/all': listOf(DUES),
  'my/Schooling/all': listOf(TUITION),
  'my/PartyCost/getCompany': signedIn(['type'], ({ fields }) => {
    if (fields.type === String(COURSES)) return done({ count: institutions.length, list: institutions })
    const all = fields.type === String(TUITION) ? schools : units
    const found = all.filter(name => name.includes(fields.name ?? ''))
    // The id is the place in the full list, counted from 1, so a search doesn't change it: the
    // third school keeps id 3 even when it is the only match.
    return done(pageOf(found, fields).map(name => ({ id: all.indexOf(name) + 1, shop_name: name })))
  }),
  'my/PartyCost/preview': ofBills((bills, { resident, fields }) => {
    // Only shows what would be ordered and stores nothing. Bills without a `person` are the
    // resident's own.
    const list = bills.map(({ name, price, unit, person }) => ({
      user_name: person ?? fullNameOf(resident),
      shop_name: unit,
      type: kinds[fields.service_id],
      date_t: name,
      amount: money(price),
    }))
    return done({ total_money: sumOf(bills) / 100, list } satisfies FeePreview)
  }),
  'my/PartyCost/createPay': ofBills((bills, { resident, fields }) =>
    resident.profile.certification === 1
      ? done({ order_id: orderBills(resident, Number(fields.service_id), bills).id })
      : refused('请先完成实名认证'),
  ),
  'my/PartyCost/unfinishedPay': ofOrder(order => {
    const create_time = timeText(new Date(order?.created ?? 0))
    // A missing or paid order leaves nothing to pay and gives an empty list, not a refusal. The
    // time computed above then goes unused.
    const shops = order && !order.paid ? order.shops : []
    const list = shops.flatMap(({ name: shop_name, lines }) =>
      lines.map(({ name, price, person }) => ({
        date_t: name,
        amount: money(price),
        create_time,
        shop_name,
        user_name: person,
      })),
    )
    return done({ list, count: list.length } satisfies UnpaidFees)
  }),
  'my/PartyCost/cancelParty': ofOrder(order => {
    // A missing order counts as cancelled already.
    if (!order) return refused('订单已取消')
    if (order.paid) return refused('订单已付款，不能取消')
    change(order, OrderStatus.closed)
    return done()
  }),
  'my/PartyCost/orderDetail': ofOrder(
    (order, resident) => {
      if (!order?.paid) return refused('订单已取消')
      const { paid } = order
      const bills = linesOf(order)
      // `amount` leaves out the WeChat fee, which `rate_money` gives separately, in yuan. It is 0
      // for other payment methods.
      return done({
        company: unitOf(order),
        amount: money(totalOf(order)),
        rate_money: isPaidByWechat(order) ? wechatFeeOf(totalOf(order)) / 100 : 0,
        pay_channel: Number(paid.type),
        pay_channel_describe: paid.means,
        user_name: distinct(bills.map(({ person }) => person ?? fullNameOf(resident))),
        date_t: periodOf(bills),
        pay_time: timeText(new Date(paid.at)),
      } satisfies PaidFees)
    },
    (order, fields) => (fields.id ? linesOf(order).some(bill => String(bill.id) === fields.id) : hasId(order, fields)),
  ),
}

/**
 * Wraps the lines in a made-up shop, because `totalOf` works on shops. With no freight or
 * discount, only price times count remains: 12000 and 8000 cents give 20000, shown as 200 yuan in
 * the preview.
 */
const sumOf = (lines: Line[]) => totalOf({ shops: [{ id: 0, name: '', lines }] })
