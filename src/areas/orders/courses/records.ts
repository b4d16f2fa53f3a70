import { withNumbers } from '@/api/answers'
import type { Id, Yuan } from '@/api/records'

export interface Course {
  id: Id
  shop_id: Id
  shop_name: string
  project_name: string
  front_cover?: string
  /** Price of one place. */
  project_price: Yuan
  start_time?: string
  end_time?: string
  /** Free places. */
  left: number
  signup_count?: number | string
  /** HTML, like `project_condition`. */
  project_desc?: string
  project_condition?: string
  contact_phone?: string
  /** 1: one sign-up may take several places. */
  select_number?: number
  /** 1: it costs a fee. */
  pay_fee?: number
  /** What else the institution wants to know: `CourseField[]` as JSON. */
  fields?: string
}

export const courseOf = (raw: Course) => withNumbers(raw, 'left', 'select_number', 'pay_fee')

export interface CourseField {
  field_name: string
  /** 1: a number, 2: a text, 3: a picture. */
  field_type: number
  /** 1: it must be filled in. */
  is_required?: number
  /** For a picture its URL. */
  value: string
}

/** The server's answer to a sign-up. */
export interface SignupResult {
  record_id: Id
  order_id?: Id
  amount?: Yuan
  /** 1: signed up. For a course with a fee, the order has to be paid first. */
  status?: number
}

export interface SignupRecord {
  shop_name: string
  project_name: string
  front_cover?: string
  project_price: Yuan
  product_count: number | string
  user_name: string
  id_card: string
  mobile: string
  /** What was paid. Only in lists, like `pay_fee`. */
  amount?: Yuan
  /** 1: a fee was paid. */
  pay_fee?: number
}

/** A sign-up, as the page that shows it takes it. */
export interface EnrollmentDetail {
  shopName: string
  frontCover?: string
  projectName: string
  projectPrice: Yuan
  productCount: number | string
  userName: string
  idCard: string
  mobile: string
  amount?: Yuan
  /** 1: a fee was paid at the sign-up. */
  payFee?: number | string
}

/** What the sign-up form needs to know of a course. */
export interface CourseOffer {
  shopId: Id
  /** The course's id. */
  classId: Id
  left: number
  fields?: string
  selectNumber?: number
  /** 1: the course costs a fee, in spite of the name. */
  payFree?: number
  projectPrice: Yuan
}

/** What was entered in the sign-up form. */
export interface EnteredSignup {
  userName: string
  idCard: string
  mobile: string
  productCount: number
  shopId: Id
  /** The course's id. */
  projectId: Id
  fields: CourseField[]
  /** Price of all places, if the course costs a fee. */
  paynumber?: number
}
