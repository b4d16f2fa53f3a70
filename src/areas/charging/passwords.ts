import { unansweredText } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { charging } from '@/api/requests'

declare module '@/platform/events' {
  interface AppEvents {
    /** A payment password has been set: the pages that led there close. */
    chargePasswordSet: undefined
  }
}

/** The account that the password guards: the resident's own (`wallet_user` 1) general one (`wallet_type` 1). */
export const generalAccount = { wallet_user: 1, wallet_type: 1 }

/** The charging operator expects the digits of a payment password in reverse order, encrypted. */
export const sealedForOperator = (password: string) => $api.encrypt([...password].reverse().join(''))

/** Either of two codes means that the password is right. */
const isRight = ({ error_code }: ApiResponse) => error_code == 0 || error_code == 2005

/** New passwords that were sent but got no answer. One of them may be valid already. */
let unanswered: string[] = []

/** Whether the old password may have been replaced by one that got no answer. */
export const mayHaveChanged = () => unanswered.length > 0

export async function verifyOldPassword(password: string) {
  const fields = { ...generalAccount, old_password: await sealedForOperator(password) }
  const options = { by: isRight, whole: true } as const
  const answer = await charging.get<ApiResponse>('wallet/verifyOldPassword', fields, options)
  unanswered = []
  return answer
}

/** Finds the valid password among those that got no answer. */
async function findValid() {
  for (const password of [...unanswered].reverse()) {
    const answer = await verifyOldPassword(password).catch(fault => {
      if (unansweredText(fault)) throw fault
    })
    if (answer) return password
  }
}

/**
 * Sets a new payment password. The user must have proved their identity before, by the old password or a text message. The
 * operator accepts each proof once. If an earlier attempt succeeded but its answer was lost, the proof is used up; then the
 * password of that attempt serves as the new proof.
 */
export async function setPassword(password: string): Promise<ApiResponse> {
  const fields = { ...generalAccount, password: await sealedForOperator(password) }
  const send = () => charging.get<ApiResponse>('wallet/setPass', fields, { whole: true })
  try {
    const answer = await send().catch(async fault => {
      const earlier = unansweredText(fault) ? undefined : await findValid()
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

export const tooShortText = (password: string) => password.length < 6 && '密码输入有误，请检查'

export interface PasswordSteps {
  /** 1: asks for a new password, 2: asks for the old one first. */
  type?: number | string
  /** 1: the resident's first password, 2: replaces a forgotten one. */
  fromHome?: number | string
}

/** The steps for each reason to set a password. */
export const passwordSteps = {
  first: { type: 1, fromHome: 1 },
  forgotten: { type: 1, fromHome: 2 },
  changed: { type: 2 },
} satisfies Record<string, PasswordSteps>
