type Id = number | string
type Yuan = number | string

/** An order of any service, as lists and its own page get it. Money is in yuan. */
export interface ServiceOrder {
  order_id: Id
  order_no: string
  /** 0: to be paid, 1: paid, 2 and 3: sent, 6: refunded, 7: closed, 9: complete, 10: waits for others to join. */
  order_status: number | string
  /** 3: party dues, 4: tuition, 5: group buying, 7: mall, 8: enrollment. */
  service_type: number | string
  /** 1: delivered at once, 2: by a parcel service. */
  product_type?: number | string
  /** 1: redeemed by codes. */
  is_voucher?: number | string
  create_time: string
  pay_time?: string
  pay_no?: string
  send_off_time?: string
  /** Of its last change of state. */
  update_time?: string
  pay_channel?: number | string
  /** The card that has paid, as a text. */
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
  /** Of its refund, if there is one. 0: under way, 1: paid back, 2: closed. */
  refund_status?: number | string
  refund_id?: Id
  refund_state?: number | string
  /** A list says only from when to when they are valid. */
  voucher_info?: Voucher[] | Validity
  /** Markup. */
  remark?: string

  /** The rest is group buying's. */
  act_id?: Id
  team_id?: Id
  shop_name?: string
  title?: string
  front_cover?: string
  need_num?: number | string
  /** How long a team stays open from the order on. */
  team_expire_hours?: number | string
  share_info?: { act_id: Id; team_id: Id; act_name: string; front_cover?: string }
}

export interface ShopBlock {
  shop_id?: Id
  shop_name: string
  detail?: OrderLine[]
}

export interface OrderLine {
  /** As a list calls it; an order's detail says `id`. */
  order_detail_id?: Id
  id?: Id
  product_name: string
  format_name?: string
  /** Paths joined by ",". */
  front_cover?: string
  /** For the whole line, in lists. */
  pay_money?: Yuan
  /** For one, in an order's detail. */
  product_price?: Yuan
  product_count?: number | string
  is_voucher?: number | string
  /** What a bill is for, and whose it is. */
  remark?: string
  user_name?: string
}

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

/** A code that a shop scans for its goods. */
export interface Voucher extends Validity {
  code: string
  /** 1: used. */
  status: number | string
  coupon_name?: string
}

/** What the pages of an order are told of it. */
export interface OrderExtras {
  orderId: Id
  /** As who opens the page knows it. */
  orderStatus: number | string
  serviceType: number | string
  shopId?: Id
}
