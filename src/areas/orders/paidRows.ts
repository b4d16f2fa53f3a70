import type { DetailRow } from '@/components/DetailRows.vue'
import { priceOrText } from '@/shared/texts'
import { CARD, WALLET, WECHAT } from './payWays'
import type { Receipt } from './records'

/** The way of a payment, and the card where there was one. */
export const wayPaid = (type?: number | string, card = '') =>
  ({ [WALLET]: '钱包支付', [CARD]: card ? `银行卡支付(${card})` : '银行卡支付', [WECHAT]: '微信支付' })[Number(type)]

/**
 * The rows of a payment's receipt. `payee` is the label of who was paid, which differs by service; without one the order's number
 * is told.
 */
export const paidRows = ({ order_number, ...paid }: Receipt, payee?: string): DetailRow[] => [
  ['支付类型', paid.pay_name],
  ['订单编号', !payee && order_number],
  ['实付金额', priceOrText(paid.pay_money)],
  ['付款方式', wayPaid(paid.type, paid.pay_type)],
  [payee ?? '', !!payee && paid.shop_name],
]
