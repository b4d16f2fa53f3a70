import type { DetailRow } from '@/components/DetailRows.vue'
import { CARD, WALLET, WECHAT } from './payWays'
import type { Receipt } from './records'

/** What a payment's result says of it. Each service calls the payee by another name. */
export const paidRows = ({ pay_name, pay_money, pay_type, type, shop_name }: Receipt, payee: string): DetailRow[] => [
  ['支付类型', pay_name],
  ['实付金额', pay_money],
  ['付款方式', { [WALLET]: '钱包支付', [CARD]: `银行卡支付(${pay_type ?? ''})`, [WECHAT]: '微信支付' }[type]],
  [payee, shop_name],
]
