import { listOf, withNumbers } from '@/api/answers'
import type { Id, Yuan } from '@/api/records'
import type { RefundRecord } from '../refunds/records'

/** An order of any service, as the server sends it for lists and for its own page. */
export interface ServiceOrder {
  order_id: Id
  order_no: string
  /** One of `OrderStatus`. */
  order_status: number
  /** The service's number in `../services.ts`. */
  service_type: number
  /** 1: virtual goods, delivered automatically; 2: sent as a parcel. */
  product_type?: number
  /** 1: redeemed by codes. */
  is_voucher?: number
  create_time: string
  pay_time?: string
  pay_no?: string
  send_off_time?: string
  /** Time of the last change of state. */
  update_time?: string
  /** The payment method, as `../payWays.ts` numbers it. */
  pay_channel?: number
  /** Name and last digits of the bank card that has paid. */
  card_num?: string
  all_price?: Yuan
  discount?: Yuan
  service_charges_wechat?: Yuan
  logistics_fee?: Yuan
  pay_all_money: Yuan
  all_count?: number | string
  /** The goods by their shops. */
  detail?: ShopBlock[]
  address_info?: Address
  last_logistics_info?: { context: string; ftime: string }
  logistics_id?: Id
  /** State of the latest refund, if there is one. 0: under way, 1: paid back, 2: closed. */
  refund_status?: number
  refund_id?: Id
  /** 1: a refund can be requested, even if `order_status` isn't one of the usual ones for that. */
  refund_state?: number
  /** The codes of a voucher order; in lists only their validity. */
  voucher_info?: Voucher[] | Validity
  /** HTML. */
  remark?: string

  /** Only orders of group buying have the fields from here on. */
  act_id?: Id
  team_id?: Id
  shop_name?: string
  title?: string
  front_cover?: string
  need_num?: number | string
  /** Hours that the team stays open. While it lacks members, `create_time` is the team's. */
  team_expire_hours?: number | string
  share_info?: { act_id: Id; team_id: Id; act_name: string; front_cover?: string }
}

export interface ShopBlock {
  shop_id?: Id
  shop_name: string
  detail?: OrderLine[]
}

export interface OrderLine {
  order_detail_id?: Id
  /** The same as `order_detail_id`, in an order's detail. */
  id?: Id
  product_name: string
  format_name?: string
  /** Paths joined by ",". */
  front_cover?: string
  /** Price of all pieces, for lists. */
  pay_money?: Yuan
  /** Price of one piece, for an order's detail. */
  product_price?: Yuan
  product_count?: number | string
  is_voucher?: number
  /** What a bill is for, and whose it is. */
  remark?: string
  user_name?: string
  /** The item's own refund, which `withRefunds` adds; `null` while it isn't known whether there is one. */
  refund?: Pick<RefundRecord, 'refund_id' | 'refund_status'> | null
}

const lineOf = (raw: OrderLine): OrderLine => ({
  ...withNumbers(raw, 'is_voucher'),
  order_detail_id: raw.order_detail_id ?? raw.id,
})

/** Prepares a server's order for the app. Shops and goods that are `null` are left out. */
export const orderOf = (raw: ServiceOrder): ServiceOrder => ({
  ...withNumbers(
    raw,
    'order_status',
    'service_type',
    'product_type',
    'is_voucher',
    'pay_channel',
    'refund_status',
    'refund_state',
  ),
  detail: listOf(raw.detail).map(shop => ({ ...shop, detail: listOf(shop.detail).map(lineOf) })),
})

export const linesOf = ({ detail = [] }: ServiceOrder) => detail.flatMap(({ detail = [] }) => detail)

interface Address {
  user_name?: string
  user_phone?: string
  detail_address?: string
}

export interface Validity {
  /** Days, "2026-05-01". */
  effect_date?: string
  expired_date?: string
}

/** A code that a shop scans when it hands out the goods. */
export interface Voucher extends Validity {
  code: string
  /** 1: used. */
  status: number
  coupon_name?: string
}

export const vouchersOf = (raw?: Voucher[]) => listOf(raw).map(voucher => withNumbers(voucher, 'status'))

/** Parameters of an order's pages. */
export interface OrderExtras {
  orderId: Id
  /** The state that the opening page knows. */
  orderStatus: number | string
  serviceType: number | string
  shopId?: Id
}
