import type { BankCard } from '@/areas/wallet/records'
import { priceOrText } from '@/shared/texts'
import type { ServiceOrder } from './centre/records'
import { OrderStatus } from './centre/standing'
import type { PayDeskOrder } from './records'
import { GROUP_BUYING } from './services'

/** The rules of the pay desk. Totals and fees are in whole cents. */

/** Payment methods, as the servers number them. */
export const [WALLET, CARD, WECHAT] = [1, 2, 4]
/** Listed in addition to `CARD` if credit cards are accepted too. */
export const CREDIT_CARD = 20

export interface PayWay {
  key: string
  type: number
  card?: BankCard
  /** Whether the wallet holds too little for this order; `undefined` while its balance isn't known. */
  lacksMoney?: boolean
}

/** How a service can be paid, and with which cards. */
export interface PayOffer {
  /** The accepted methods, such as `WALLET`. */
  methods: number[]
  /** Fee of WeChat Pay as a share of the total. */
  rate: number
  /** `undefined` while they aren't known. */
  cards?: BankCard[]
}

export const waysOf = ({ methods, cards = [] }: Omit<PayOffer, 'rate'>, lacksMoney?: boolean): PayWay[] => [
  ...(methods.includes(WALLET) ? [{ key: 'wallet', type: WALLET, lacksMoney }] : []),
  ...cards.map(card => ({ key: `card ${card.id}`, type: CARD, card })),
  ...(methods.includes(WECHAT) ? [{ key: 'wechat', type: WECHAT }] : []),
]

/** Whether a method may be preselected. WeChat Pay may not, since it costs a fee. */
export const isPreselectable = ({ type, lacksMoney }: PayWay) => type === CARD || lacksMoney === false

/** The fee of WeChat Pay; 0 if a service doesn't accept it. */
export const wechatFeeOf = (total: number, { methods, rate }: PayOffer) =>
  methods.includes(WECHAT) && rate ? Math.max(10, Math.round(total * rate)) : 0

export const wayName = ({ type, card }: PayWay, balance: string) =>
  card ? card.name : type === WECHAT ? '微信支付' : `我的钱包（剩余${priceOrText(balance)}）`

const buysInTeam = ({ serviceId, buyType }: PayDeskOrder) => serviceId === GROUP_BUYING && buyType === 2

export const payEndpoint = (order: PayDeskOrder) => (buysInTeam(order) ? 'h5/GroupBooking/payGroup' : 'my/PartyCost/payParty')

/** Fields of a payment request. A card's check code and validity are sent back as the server sent them. */
export const paymentOf = (order: PayDeskOrder, { type, card }: PayWay, password?: string) => ({
  order_id: order.orderId,
  password,
  type,
  card_id: card?.id,
  valid_date: card && (card.valid_date ?? ''),
  cvn2: card && (card.cvn2 ?? ''),
  service_id: order.serviceId,
  act_id: order.serviceId === GROUP_BUYING ? order.activityId : undefined,
  team_id: buysInTeam(order) ? (order.teamId ?? '') : undefined,
})

/**
 * Why an order didn't need its payment by WeChat; '' if it did. WeChat also collects money for an order that was closed
 * meanwhile, that another phone has paid by another method, or whose team is full or has expired.
 */
export function surplusOf({ order_status, pay_channel }: ServiceOrder) {
  if (order_status === OrderStatus.closed) return '订单已关闭'
  if (order_status === OrderStatus.refunded) return '订单已退款'
  return pay_channel && pay_channel !== WECHAT ? '订单此前已支付' : ''
}
