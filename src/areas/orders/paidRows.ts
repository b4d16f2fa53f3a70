import type { DetailRow } from '@/components/DetailRows.vue'
import { priceOrText } from '@/shared/texts'
import { CARD, WALLET, WECHAT } from './payWays'
import type { Receipt } from './records'

/** Name of a payment method, with its card if there is one. */
export const wayPaid = (type?: number | string, card = '') =>
  ({ [WALLET]: '钱包支付', [CARD]: card ? `银行卡支付(${card})` : '银行卡支付', [WECHAT]: '微信支付' })[Number(type)]

/**
 * Rows of a receipt. `payee` is the label of the organisation that was paid, which differs by service. Without it the order's
 * number shows instead. The receipt's `pay_type` names the bank card.
 */
export const paidRows = ({ order_number, ...paid }: Receipt, payee?: string): DetailRow[] => [
  ['支付类型', paid.pay_name],
  ['订单编号', !payee && order_number],
  ['实付金额', priceOrText(paid.pay_money)],
  ['付款方式', wayPaid(paid.type, paid.pay_type)],
  [payee ?? '', !!payee && paid.shop_name],
]
