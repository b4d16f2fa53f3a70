import { dataOf } from '@/api/answers'
import { ajaxRequest } from '@/api/getApiToken'
import type { ApiResponse } from '@/api/records'
import type { BankCard } from '@/areas/wallet/records'
import { read } from '@/platform/storage'
import type { PayDeskOrder, PayMethods } from './records'

/** Ways to pay, as the servers number them. */
export const [WALLET, CARD, WECHAT] = [1, 2, 4]

export interface PayWay {
  key: string
  type: number
  card?: BankCard
  /** The wallet holds too little for this order. */
  short?: boolean
}

export interface Offer {
  methods: string[]
  rate: number
  cards: BankCard[]
}

export async function loadOffer(service: number, signal: AbortSignal): Promise<Offer> {
  const asked = ajaxRequest<ApiResponse<PayMethods>>('my/wallet/payMethod', 'get', { service_id: service }, { signal })
  const { ids, rate } = dataOf(await asked, { by: 'error_code' })
  const methods = (ids ?? []).map(String)
  return { methods, rate: Number(rate) || 0, cards: methods.includes('2') ? await loadCards(methods.includes('20'), signal) : [] }
}

/** Who is refused the list has no card to pay with. */
async function loadCards(creditToo: boolean, signal: AbortSignal) {
  const fields = { wallet_id: read('jk_wallet'), type: creditToo ? undefined : 1 }
  const { error_code, data } = await ajaxRequest<ApiResponse<BankCard[]>>('my/wallet/getCardList', 'get', fields, { signal })
  return error_code == 0 && Array.isArray(data) ? data.filter(Boolean) : []
}

/** The first that will do is the one that an order starts with, but for WeChat Pay, which costs more. */
export const waysOf = ({ methods, cards }: Offer, walletCovers: boolean): PayWay[] => [
  ...(methods.includes('1') ? [{ key: 'wallet', type: WALLET, short: !walletCovers }] : []),
  ...cards.map(card => ({ key: `card ${card.id}`, type: CARD, card })),
  ...(methods.includes('4') ? [{ key: 'wechat', type: WECHAT }] : []),
]

export const isUsual = ({ type, short }: PayWay) => !short && type !== WECHAT

/** What WeChat Pay costs on top of a total, in whole cents: ten at least. */
export const feeOf = (total: number, { methods, rate }: Offer) =>
  methods.includes('4') && rate ? Math.max(10, Math.round(total * rate)) : 0

export const cardName = ({ bank_code_name, card_type_name, bank_card }: BankCard) =>
  `${bank_code_name}${card_type_name}（${bank_card}）`

const GROUP_BUYING = 5
const isTeam = ({ serviceId, buyType }: PayDeskOrder) => serviceId == GROUP_BUYING && buyType == 2

export const payEndpoint = (order: PayDeskOrder) => (isTeam(order) ? 'h5/GroupBooking/payGroup' : 'my/PartyCost/payParty')

/** What is sent to pay. The check code goes back as it came. */
export const paymentOf = (order: PayDeskOrder, { type, card }: PayWay, password?: string) => ({
  order_id: order.orderId,
  password,
  type,
  card_id: card?.id,
  valid_date: card && (card.valid_date ?? ''),
  cvn2: card && (card.cvn2 ?? ''),
  service_id: order.serviceId,
  act_id: order.serviceId == GROUP_BUYING ? order.activityId : undefined,
  team_id: isTeam(order) ? (order.teamId ?? '') : undefined,
})
