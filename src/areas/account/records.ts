import type { ApiResponse } from '@/api/records'

/** A user's feedback on the app, with the reply. */
export interface FeedbackItem {
  content: string
  /** Contact details. */
  concat: string
  /** Paths on the main server. */
  list_img: string[]
  /** 1: answered. */
  status: number | string
  replay?: string
  /** In seconds. */
  create_time: number
}

/** The whole answer to a request for the user's linked accounts. */
export interface AccountCodes {
  code: number
  /** Numbers of the accounts for water, gas and the housing fund; the resident's and the inviter's invitation codes. '': none. */
  data?: {
    water_code: string
    gas_yhbh: string
    spcode: string
    invitation: string
    other_invitation: string
  }
}

/** An application for certification by identity card. Its fields stand beside `success` in the answer, not in `data`. */
export interface CertificationDetails extends ApiResponse {
  true_name?: string
  /** The identity number. */
  creadit_card?: string
  /** Photos of the identity card: its front, its back, and its owner holding it. */
  front_pic?: string
  back_pic?: string
  main_pic?: string
  /** The reviewer's remark. */
  remark?: string
}

/** A request to change the phone number, which the city office reviews. */
export interface PhoneChangeReview {
  /** 0: under review, -1: refused. Any other value: done. */
  status: number
  new_mobile: string
  /** Photos of the identity card: its front, its back, and its owner holding it. */
  front_pic: string
  reverse_pic: string
  hand_pic: string
  reason?: string
}
