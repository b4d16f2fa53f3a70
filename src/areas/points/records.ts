import type { ApiResponse, Id, Yuan } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** For the older user centre. `is_sign` is 1 once the day's sign-in is done. */
    refreshScore: { is_sign: number; score: number | string }
  }
}

/** Results of the daily sign-in: done now, or earlier today. Any other is a failure. */
export const SIGNED = 'success'
export const SIGNED_BEFORE = '已签到'

/** The points shop. With `toSign` the request also does the daily sign-in. */
export interface PointsShop extends ApiResponse {
  sign?: string
  data: {
    /** The resident's points. */
    now: number | string
    score: number | string
    product: PointsProduct[]
  }
}

/** The whole answer about a resident's points. A list that is missing has not changed. */
export interface PointsInfo {
  score: number | string
  /** Consecutive days with a sign-in. */
  lian?: number | string
  /** Points for the sign-in of today and of tomorrow. */
  sign_integral?: { integral: number | string }[]
  /** For new residents, for each day, for achievements. */
  task_list1?: PointsTask[]
  task_list2?: PointsTask[]
  task_list3?: PointsTask[]
}

export interface PointsTask {
  name: string
  per_integral: number | string
  /** 1: for new residents, 2: for each day, 3: an achievement. */
  task_type: number
  finish_count: number | string
  /** How often it counts in a day. */
  times_limit?: number | string
  /** The name of the task that comes first. */
  pre?: string
  /** Where it is done: a path relative to the points page, a URL, or the number of a tab. */
  app_url: string
  /** 1: a tab. */
  app_url_type?: number | string
}

export interface PointsProduct {
  id: Id
  imgpath: string
  title: string
  left: number | string
  /** Price in points. */
  price: Yuan
}

export interface PointsProductDetail extends Omit<PointsProduct, 'id'> {
  /** The resident's points. */
  score: number | string
  content: string
}

export interface ExchangeRecord {
  record_id: Id
  product_img: string
  product_name: string
  /** Unix seconds. */
  create_time: number | string
  /** The points spent. */
  content: number | string
}

export interface ExchangeDetail extends Omit<ExchangeRecord, 'record_id' | 'product_img'> {
  status: string
  num: number | string
  name: string
  phone: string
  remark: string
}

/** A voucher for a shop, or for admission. */
export interface Coupon {
  /** 1: for shopping, 2: for entry. */
  coupon_type: number | string
  shop_name: string
  coupon_name: string
  /** "2024-03-05 00:00:00" */
  effect_date: string
  expired_date: string
  remark?: string
  /** 1: used. */
  status: number | string
  coupon_code: string
}
