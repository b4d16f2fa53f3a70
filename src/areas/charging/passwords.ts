import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { newer } from '@/api/requests'
import { charging } from './operator'

declare module '@/platform/events' {
  interface AppEvents {
    /** A new payment password counts: the pages that led to it close. */
    chargePasswordSet: undefined
  }
}

/** The account that the password guards. */
export const generalAccount = { wallet_user: 1, wallet_type: 1 }

/** The charging operator knows payment passwords by their digits from the last to the first. */
export const sealedForOperator = (password: string) => $api.encrypt([...password].reverse().join(''))

/** The operator has two words for a right one. */
const isRight = ({ error_code }: ApiResponse) => error_code == 0 || error_code == 2005

export const verifyOldPassword = async (password: string) =>
  newer.get<ApiResponse>(
    'wallet/verifyOldPassword',
    { ...generalAccount, old_password: await sealedForOperator(password) },
    { ...charging, by: isRight, whole: true },
  )

export const isShort = (password: string) => password.length < 6 && '密码输入有误，请检查'

export interface PasswordSteps {
  /** 1: a new password, 2: the old one first. */
  type?: number | string
  /** 1: the first password, 2: in place of a forgotten one. */
  fromHome?: number | string
}
