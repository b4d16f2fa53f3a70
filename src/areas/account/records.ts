import type { ApiResponse, Id } from '@/api/records'

/** -1: none, 0: under review, 1: passed, 2: refused. */
export type CertificationState = -1 | 0 | 1 | 2

/** 1: identity card, 2: bank card, 3: face. */
export type CertificationMethod = 1 | 2 | 3

/** The whole answer to a request for one's own profile. */
export interface SelfProfile extends ApiResponse<Profile> {
  certification?: CertificationState
  /** 1: care worker. */
  is_zhyl_attendant?: number | string
  /** Only grid administrators have one. */
  grid_administrators_id?: Id
}

export interface Profile {
  username: string
  nickname: string
  headimgurl?: string
  /** 0: not set, 1: male, 2: female. */
  sex: number | string
  signature?: string
  mobile?: string
  email?: string
  /** Code and name of the province, code and name of the city, joined by "|". */
  city?: string
  address?: string
  /** 1: signed in for today's points. */
  is_sign: number | string
  score: number
  coupons_count: number
  qrcode?: string
  certification: CertificationState
  certificate_method?: CertificationMethod
  card?: string
  /** As certified. */
  real_name?: string
  wallet?: number | string
  /** The wallet's key for payment passwords. */
  public_key?: string
}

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
