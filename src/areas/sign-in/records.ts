import type { Id } from '@/api/records'

/** The answer to every kind of sign-in. Some lack the optional fields. */
export interface SignedIn {
  uid: Id
  user_token: string
  nickname: string
  headimgurl?: string
  invitation?: string
  coupons?: unknown[]
  first_login?: number | string
}
