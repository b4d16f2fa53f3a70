import type { Id } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** Asks the older tab bar (`index/bottom_tab`) to reload the number of unread messages. */
    setBottomCount: undefined
  }
}

/** 1: deals, 2: logistics, 3: services. */
export type NoticeCategory = 1 | 2 | 3

/** 1: do not disturb, unread notices show as a dot; 0: they show as a number. */
export type DisturbStatus = 0 | 1

/** Unread counts, switches and the newest notice of each category. */
export interface DealNotifyInfo {
  count: number
  deal_count: number
  logistics_count: number
  service_count: number
  deal_status: DisturbStatus
  logistics_status: DisturbStatus
  service_status: DisturbStatus
  deal_message?: Pick<DealMessage, 'create_time' | 'money_type'>
  logistics_message?: Pick<LogisticsMessage, 'create_time' | 'state'>
  service_message?: Pick<ServiceMessage, 'create_time' | 'type' | 'service_info'>
}

export interface DealMessage {
  /** 1: payment, 2: top-up, 3: withdrawal, 4: refund, 5: rebate. */
  money_type: number
  pay_amount: string
  pay_time: string
  /**
   * 1: shop, 2: online, 3: party dues, 4: tuition, 5: group buying, 6: rebate, 7: mall, 8: enrollment. For top-ups and rebates
   * this, `shop_name` and `remark` are complete lines of text.
   */
  service_type: number | string
  shop_name: string
  remark: string
  order_id: Id
  /** For withdrawals, the time of the request. */
  create_time: string
  bank_name?: string
  bank_card?: string
  /** When a withdrawal arrives. */
  pay_time2?: string
}

export interface LogisticsMessage {
  create_time: string
  /** -1: shipped, 3: signed for, 5: out for delivery. */
  state: number
  product_name: string
  front_cover: string
  /** Tracking number. */
  number: string
  order_id: Id
  shop_id: Id
}

export interface ServiceMessage {
  create_time: string
  /** 2: an office has completed an application. Others: a refund. */
  type: number
  /** A `ServiceInfo` as JSON text. */
  service_info: string
}

export interface ServiceInfo {
  businessName?: string
  /** 3: refused by the shop, 4: agreed, 8: paid back. */
  refund_status?: number
  refund_no?: string
  refund_id?: Id
  front_cover?: string
}

/** An announcement, with its sender's portrait and name. */
export interface NoticeMessage {
  headimgurl: string
  nickname: string
  create_time: string
  title: string
  content: string
}

/** A row of the message centre. */
export interface CategoryRow {
  title: string
  /** Text and time of the newest notice. */
  text?: string
  time: string
  unread: number
  /** Shows a dot instead of the unread count. */
  muted?: boolean
  picture: string
}
