import { withNumbers } from '@/api/answers'
import type { Id, Yuan } from '@/api/records'

/** A buyer asks for the money of one thing ordered, with or without sending it back. */
export interface RefundRecord {
  refund_id: Id
  order_id?: Id
  order_detail_id?: Id
  /** 1: the money alone, 2: the goods go back. */
  refund_type: number
  refund_amount: Yuan
  /** The reason's id, and its words. */
  reason?: Id
  refund_reason?: string
  refund_desc?: string
  /** Photos on the main server, joined by ",". */
  attached_files?: string
  /** How far shop and buyer have come: see `standing.ts`. */
  status: number
  /** 0: under way, 1: paid back, 2: closed. */
  refund_status: number
  create_time: string
  /** Of its last change of state, from which every deadline counts. */
  update_time: string
  refund_no?: string
  reject_reason?: string
  /** Where the goods go back to. */
  address_info?: { user_name?: string; user_phone?: string; detail_address?: string }
  /** On their way back. */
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

/** As a list of the server has it. */
export interface RefundRow extends Omit<RefundRecord, 'refund_id'> {
  id: Id
}

/** Whether it is for this thing ordered: one at a time can be under way. */
export const isFor = (orderId?: Id, lineId?: Id) => (refund: RefundRecord) =>
  String(refund.order_id) === String(orderId) && String(refund.order_detail_id) === String(lineId)

export const refundOf = <R extends RefundRecord>(sent: R) =>
  withNumbers(sent, 'refund_type', 'status', 'refund_status', 'transfer_status')

interface RefundReason {
  id: Id
  refund_reason: string
}

/** What can be asked for. */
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

/** Of one thing ordered, for the head of a refund's pages. */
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

/** The way of a parcel, its latest step first. */
export interface LogisticsTrack {
  com: string
  num: string
  detail_address?: string
  logistics_info?: { status: number | string; context: string; ftime: string }[]
}

declare module '@/platform/events' {
  interface AppEvents {
    /** A parcel service has been chosen. */
    selectCom: LogisticsCompany
    /** The number on a parcel has been scanned. */
    getDeliveryNumber: { number: string }
  }
}
