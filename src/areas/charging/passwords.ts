import { unansweredText } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { charging } from '@/api/requests'

declare module '@/platform/events' {
  interface AppEvents {
    /** A new payment password counts: the pages that led to it close. */
    chargePasswordSet: undefined
  }
}

/** The account that the password guards. */
export const generalAccount = { wallet_user: 1, wallet_type: 1 }

/** The charging operator expects the digits of a payment password in reverse order, encrypted. */
export const sealedForOperator = (password: string) => $api.encrypt([...password].reverse().join(''))

/** The operator accepts a password with either of two codes. */
const isRight = ({ error_code }: ApiResponse) => error_code == 0 || error_code == 2005

/** New passwords whose answer was lost. One of them may be valid already. */
let unanswered: string[] = []

/** Whether the old password may have been replaced by one whose answer was lost. */
export const mayHaveChanged = () => unanswered.length > 0

export async function verifyOldPassword(password: string) {
  const fields = { ...generalAccount, old_password: await sealedForOperator(password) }
  const options = { by: isRight, whole: true } as const
  const answer = await charging.get<ApiResponse>('wallet/verifyOldPassword', fields, options)
  unanswered = []
  return answer
}

/** Finds the valid password among those whose answer was lost. */
async function findSet() {
  for (const password of [...unanswered].reverse()) {
    const answer = await verifyOldPassword(password).catch(fault => {
      if (unansweredText(fault)) throw fault
    })
    if (answer) return password
  }
}

/**
 * Sets a new payment password. Each needs a proof of identity beforehand, which the operator accepts once. If an earlier attempt
 * succeeded but its answer was lost, the proof is used up, and that password serves as the new proof.
 */
export async function setPassword(password: string): Promise<ApiResponse> {
  const fields = { ...generalAccount, password: await sealedForOperator(password) }
  const send = () => charging.get<ApiResponse>('wallet/setPass', fields, { whole: true })
  try {
    const answer = await send().catch(async fault => {
      const earlier = unansweredText(fault) ? undefined : await findSet()
      if (!earlier) throw fault
      return earlier === password ? {} : send()
    })
    unanswered = []
    return answer
  } catch (fault) {
    if (unansweredText(fault) && !unanswered.includes(password)) unanswered.push(password)
    throw fault
  }
}

export const isShort = (password: string) => password.length < 6 && '密码输入有误，请检查'

export interface PasswordSteps {
  /** 1: a new password, 2: the old one first. */
  type?: number | string
  /** 1: the first password, 2: in place of a forgotten one. */
  fromHome?: number | string
}
