import { withNumbers } from '@/api/answers'
import type { Id, Yuan } from '@/api/records'

/** A request to refund one ordered item. */
export interface RefundRecord {
  refund_id: Id
  order_id?: Id
  order_detail_id?: Id
  /** 1: refund only, 2: return and refund. */
  refund_type: number
  refund_amount: Yuan
  /** Id of the reason. */
  reason?: Id
  refund_reason?: string
  refund_desc?: string
  /** Photos on the main server, joined by ",". */
  attached_files?: string
  /** One of `RefundStatus`; 1, 3 and 7: refused. */
  status: number
  /** 0: under way, 1: paid back, 2: closed. */
  refund_status: number
  create_time: string
  /** Time of the last change of state, from which every deadline counts. */
  update_time: string
  refund_no?: string
  reject_reason?: string
  /** Address to which the goods go back. */
  address_info?: { user_name?: string; user_phone?: string; detail_address?: string }
  /** Parcel in which the goods go back. */
  logistics_info?: { num: string; context?: string; ftime?: string }
  /** 1: the money has arrived. */
  transfer_status?: number
  transfer_time?: string
  product_name: string
  format_name?: string
  front_cover?: string
  shop_name?: string
  product_money?: Yuan
  product_count?: number | string
}

/** A refund in the server's list, where its id has another name. */
export interface RefundRow extends Omit<RefundRecord, 'refund_id'> {
  id: Id
}

/** Whether a refund is for this ordered item. An item can have several, but only one under way. */
export const isFor = (orderId?: Id, lineId?: Id) => (refund: RefundRecord) =>
  String(refund.order_id) === String(orderId) && String(refund.order_detail_id) === String(lineId)

export const refundOf = <R extends RefundRecord>(raw: R) =>
  withNumbers(raw, 'refund_type', 'status', 'refund_status', 'transfer_status')

interface RefundReason {
  id: Id
  refund_reason: string
}

/** The highest possible amount of a refund, and the reasons that the buyer can choose from. */
export interface RefundInfo {
  all_money: Yuan
  reason: RefundReason[]
}

export interface RefundHistoryEntry {
  /** 1: the buyer, others: the shop. */
  operator_type: number
  user_name?: string
  user_head_image?: string
  shop_name?: string
  shop_head_image?: string
  create_time: string
  context: string
  attached_files?: string
}

/** An ordered item, as the pages of a refund show it. */
export interface ProductInfo {
  product_name: string
  format_name?: string
  front_cover?: string
  order_detail_id?: Id
}

export interface LogisticsCompany {
  com: string
  com_code: string
}

/** Tracking of a parcel, the latest step first. */
export interface LogisticsTrack {
  com: string
  num: string
  detail_address?: string
  logistics_info?: { status: number | string; context: string; ftime: string }[]
}
