import type { ApiResponse } from '@/api/records'

/** What a user has told the operator, and what came back. */
export interface FeedbackItem {
  content: string
  /** How the user can be reached. */
  concat: string
  /** Paths on the main server. */
  list_img: string[]
  /** 1: answered. */
  status: number | string
  replay?: string
  /** In seconds. */
  create_time: number
}

/** The whole answer to a request for the accounts that a user has bound. */
export interface AccountCodes {
  code: number
  data?: {
    water_code: string
    gas_yhbh: string
    spcode: string
    invitation: string
    other_invitation: string
  }
}

/** What an application for certification by identity card has said; all of it stands beside `success`. */
export interface CertificationDetails extends ApiResponse {
  true_name?: string
  creadit_card?: string
  front_pic?: string
  back_pic?: string
  main_pic?: string
  /** Of the reviewer. */
  remark?: string
}

/** The latest request for another phone number that people of the city office decide. */
export interface PhoneChangeReview {
  /** 0: under review, -1: refused; any other is settled. */
  status: number
  new_mobile: string
  front_pic: string
  reverse_pic: string
  hand_pic: string
  reason?: string
}
