import type { Id } from '@/api/records'

/** What every way of signing in answers; some leave out a part. */
export interface SignedIn {
  uid: Id
  user_token: string
  nickname: string
  headimgurl?: string
  invitation?: string
  coupons?: unknown[]
  first_login?: number | string
}
