/*
 * Takes payments for orders of different services through one handler, `collect`. It first turns
 * away orders that can't be paid, then follows one of two paths: for WeChat Pay it starts a trade
 * and settles the order in a callback, for other methods it charges at once. Either way the order
 * is marked as paid after the money has been booked. Amounts stay in cents until `resultOf` writes
 * them as yuan.
 */
import { randomUUID } from 'node:crypto'
import type { PayMethods, PayResult } from '@/areas/orders/records'
import { services } from '@/areas/orders/services'
import { yuan } from '@/shared/texts'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import { book, deliverAnswer, pay, payBack, type Due, type Wallet } from '../wallet/books'
import { isSoldOut, linesOf, numberOf, orderOf, OrderStatus, payFor, totalOf, type Order } from './book'
import { isOpen } from './teams'

/** Payments of orders. WeChat Pay adds a fee. */

const RATE = 0.006
/** The fee of WeChat Pay. */
export const feeOf = (total: number) => Math.max(10, Math.round(total * RATE))

export const isPaidByWechat = ({ paid }: Order) => paid?.type === '4'

/** Name of a payment method. */
const meansOf = ({ cards }: Wallet, type: string, card?: string) => {
  // Without a matching card the fields are undefined instead of throwing. The texts of the three
  // methods are built before one is picked, so types 1 and 4 need this too.
  const { bank_code_name, card_type_name, bank_card } = cards.find(({ id }) => String(id) === card) ?? {}
  return { 1: '我的钱包', 2: `${bank_code_name}${card_type_name}（${bank_card}）`, 4: '微信支付' }[type] ?? ''
}

/** What the app passes to WeChat Pay. */
const payloadOf = (trade: string) =>
  JSON.stringify({
    appid: 'wxquistel',
    partnerid: '1600000001',
    prepayid: trade,
    package: 'Sign=WXPay',
    noncestr: randomUUID(),
    timestamp: Math.floor(Date.now() / 1000),
    sign: 'sandbox',
  })

/** States of a payment. */
const [PAID, TO_PAY_IN_WECHAT] = [1, 3]

/**
 * The fee is added both before and after a WeChat payment, so the two answers show the same
 * amount. A card name such as 澄湾银行储蓄卡（6021） loses its brackets for `pay_type`.
 */
const resultOf = (order: Order, { amount, payee }: Due, status: number): PayResult => ({
  status,
  pay_money: yuan((amount + (isPaidByWechat(order) || status === TO_PAY_IN_WECHAT ? feeOf(amount) : 0)) / 100),
  pay_name: services[order.service].name || '报名费',
  pay_type: order.paid?.type === '2' ? order.paid.means.replace(/[（）]/g, '') : '',
  shop_name: payee,
  order_number: numberOf(order),
})

/** Pays an order of any service. The control `wallet` can delay or lose the answer. */
const collect = signedIn(['order_id', 'type', 'service_id'], ({ city, resident, fields }) => {
  const { wallet } = resident
  if (!wallet) return refused('您还没有开通钱包')
  const order = orderOf(resident, fields.order_id)
  if (!order || order.status === OrderStatus.closed) return refused('订单已取消，请重新下单')

  const remark = linesOf(order)
    .map(({ name }) => name)
    .join('、')
  const due = { order: `${order.id}`, amount: totalOf(order), payee: order.shops[0].name, remark, service: order.service }
  const settle = (type: string) =>
    order.status === OrderStatus.unpaid && payFor(order, type, meansOf(wallet, type, fields.card_id))
  // A repeated request for a paid order gets the success answer without a second charge. This
  // stands before the checks of stock and team, which could otherwise refuse an order that is
  // already paid.
  if (order.paid) return done(resultOf(order, due, PAID))
  if (isSoldOut(order)) return refused('来晚了一步，商品已经售完')
  if (order.team && !isOpen(order.team)) return refused('来晚了一步，该团已满或已结束，您可以发起新的拼团')
  if (fields.type === '4') {
    // `??=` keeps the first trade, so a second tap doesn't start another payment. An order of
    // 26000 cents is booked at 26156 with the fee, and the same 26156 goes back if the order is no
    // longer unpaid.
    order.trade ??= city.startPayment(() => {
      const amount = due.amount + feeOf(due.amount)
      book(wallet, { ...due, amount }, '4')
      // By now the order may have been closed, or paid by another method.
      if (orderOf(resident, fields.order_id)?.status === OrderStatus.unpaid) settle('4')
      else payBack(wallet, { amount, payee: due.payee, remark: '重复付款退回', service: order.service })
    })
    return deliverAnswer(wallet, done({ ...resultOf(order, due, TO_PAY_IN_WECHAT), auth_code: payloadOf(order.trade) }))
  }
  // `resultOf` must come after `settle` because it reads `order.paid`. If the answer gets lost,
  // the order stays paid, and the next request ends at the check of `order.paid` above.
  const fault = pay(wallet, due, fields)
  if (!fault) settle(fields.type)
  return deliverAnswer(wallet, fault ?? done(resultOf(order, due, PAID)))
})

export const paying: Endpoints = {
  'my/wallet/payMethod': signedIn(['service_id'], () =>
    // "20" allows credit cards.
    done({ ids: ['1', '2', '4', '20'], rate: String(RATE), config: [] } satisfies PayMethods & { config: unknown[] }),
  ),
  'my/PartyCost/payParty': collect,
  'h5/GroupBooking/payGroup': collect,
}
