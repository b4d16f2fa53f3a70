/*
 * Turns an order into labelled rows for its detail page and into a short note on fee and freight
 * for lists. Both row builders return a fixed number of rows in a fixed order, and put `false`
 * where a value doesn't apply to the order.
 */
import type { DetailRow } from '@/components/DetailRows.vue'
import { cents, priceText } from '@/shared/texts'
import { wayPaid } from '../paidRows'
import { WECHAT } from '../payWays'
import { services } from '../services'
import type { ServiceOrder } from './records'
import { isBill, isParcel, isSent } from './standing'

/** Rows of an order's detail page. */

export const orderFacts = (order: ServiceOrder): DetailRow[] => {
  // `pay_time` decides here, not `order_status`: while it is missing or empty, the four rows that
  // test `paid` get `false`.
  const paid = !!order.pay_time
  return [
    ['订单编号:', order.order_no],
    ['支付类型:', services[order.service_type]?.name ?? ''],
    ['下单时间:', order.create_time],
    ['交易单号:', paid && order.pay_no],
    ['付款时间:', paid && order.pay_time],
    ['发货时间:', paid && isParcel(order) && isSent(order) && order.send_off_time],
    ['支付方式:', paid && wayPaid(order.pay_channel, order.card_num)],
    ['配送方式:', !isBill(order) && (isParcel(order) ? '普通快递' : '自动发货')],
  ]
}

/** `total` is the label of the last row, which depends on whether the order is paid. */
export const moneyFacts = (order: ServiceOrder, total: string): DetailRow[] => {
  const { all_price, discount, pay_channel, service_charges_wechat, logistics_fee } = order
  // A missing amount that applies is priced as 0, so it stays distinct from a row that doesn't
  // apply.
  const row = (label: string, amount: number | string | undefined, shows = true): DetailRow => [
    label,
    shows && priceText(amount ?? 0),
  ]
  return [
    row(isBill(order) ? '总金额' : '商品总额', all_price),
    row('折扣金额', discount, !isBill(order)),
    row('微信手续费', service_charges_wechat, pay_channel === WECHAT),
    row('运费', logistics_fee, isParcel(order)),
    row(total, order.pay_all_money),
  ]
}

/** Fee and freight that an order's total contains, for lists. */
export function feeNote({ pay_channel, service_charges_wechat: fee = 0, logistics_fee: freight = 0 }: ServiceOrder) {
  const hasFreight = cents(freight) > 0
  // Adding in cents avoids fractions of yuan: 0.30 and 8.00 become 30 + 800 = 830, shown as ¥8.30.
  if (pay_channel === WECHAT)
    return hasFreight ? `(含运费/手续费共${priceText((cents(fee) + cents(freight)) / 100)})` : `(含手续费${priceText(fee)})`
  return hasFreight ? `(含运费${priceText(freight)})` : ''
}
