import type { ApiResponse, Id } from '@/api/records'

declare module '@/platform/events' {
  interface AppEvents {
    /** Tells the page `my/my` how many points the resident has. `is_sign` is 1 once the daily sign-in is done. */
    refreshScore: { is_sign: number; score: number | string }
  }
}

/** Results of the daily sign-in, which earns points: done now, or done before on the same day. Any other result is a failure. */
export const SIGNED = 'success'
export const SIGNED_BEFORE = '已签到'

/** The points shop. A request with `toSign` also does the daily sign-in, whose result is `sign`. */
export interface PointsShop extends ApiResponse {
  sign?: string
  data: {
    /** The points that the resident has. */
    now: number | string
    /** All points that the resident has ever earned. The shop shows it after `now`. */
    score: number | string
    product: PointsProduct[]
  }
}

/** A resident's points, and the tasks that earn some. A list of tasks that is missing has not changed. */
export interface PointsInfo {
  score: number | string
  /** Consecutive days with a sign-in. */
  lian?: number | string
  /** Points for the sign-in of today and of tomorrow. */
  sign_integral?: { integral: number | string }[]
  /** Tasks for new residents. */
  task_list1?: PointsTask[]
  /** Tasks for each day. */
  task_list2?: PointsTask[]
  /** Achievements. */
  task_list3?: PointsTask[]
}

export interface PointsTask {
  name: string
  /** The points that it earns each time. */
  per_integral: number | string
  /** 1: for new residents, 2: for each day, 3: an achievement. */
  task_type: number
  /** How often it has been done; tasks for each day: today. */
  finish_count: number | string
  /** How often the task earns points in a day. */
  times_limit?: number | string
  /** The name of another task, which has to be done before this one. */
  pre?: string
  /** Where the task is done: a path relative to the points page, a URL, or the index of a tab. */
  app_url: string
  /** 1: `app_url` is a tab. */
  app_url_type?: number | string
}

export interface PointsProduct {
  id: Id
  imgpath: string
  title: string
  /** Pieces in stock. */
  left: number | string
  /** Price in points. */
  price: number | string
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
