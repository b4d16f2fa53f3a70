import type { ApiResponse } from '@/api/records'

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
  grid_administrators_id?: number | string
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
  wallet?: number | string
  /** The wallet's key for payment passwords. */
  public_key?: string
}

export interface WalletInfo {
  balance: string
  sub_acc: string
  payment_code: string
  is_bind: number | string
  name: string
  public_key: string
  no_secret: number | string
  no_secret_limit: number | string
  /** 1: the wallet opens by a gesture. */
  open_gesture: number | string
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

/** What every way of signing in answers; some leave out a part. */
export interface SignedIn {
  uid: number | string
  user_token: string
  nickname: string
  headimgurl?: string
  invitation?: string
  coupons?: unknown[]
  first_login?: number | string
}

/** How many orders wait for payment, for sharing, for receipt or use, and how many refunds there are. */
export interface OrderCounts {
  type_info: [unpaid: number, unshared: number, unused: number, refunds: number]
}

/** 10: article, 20: link, 30: pictures, 40: video. */
export type ArticleType = 10 | 20 | 30 | 40

export interface FavouriteItem {
  id: number | string
  title: string
  update_time: string
  articleType: ArticleType
  globalId: string
  channal_id: number | string
  /** Address of a link. */
  href?: string
}
