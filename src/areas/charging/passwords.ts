import { doubtOf } from '@/api/answers'
import { $api } from '@/api/http'
import type { ApiResponse } from '@/api/records'
import { charging } from '@/api/requests'
import { read } from '@/platform/storage'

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

/** New passwords to which no answer came: one of them may count already. */
let unanswered: { resident: string; password: string }[] = []
const ownUnanswered = () => unanswered.filter(({ resident }) => resident === read('jk_user_id')).map(({ password }) => password)

/** For who types the old password: there may be a newer one, of which nobody was told. */
export const mayHaveChanged = () => ownUnanswered().length > 0

export async function verifyOldPassword(password: string) {
  const fields = { ...generalAccount, old_password: await sealedForOperator(password) }
  const options = { by: isRight, whole: true } as const
  const answer = await charging.get<ApiResponse>('wallet/verifyOldPassword', fields, options)
  unanswered = []
  return answer
}

/** Which of the new passwords without an answer counts. */
async function findSet() {
  for (const password of ownUnanswered().reverse()) {
    const answer = await verifyOldPassword(password).catch(fault => {
      if (doubtOf(fault)) throw fault
    })
    if (answer) return password
  }
}

/**
 * Sets it once, however often it is tried. The operator wants proof before each new password. An earlier one whose answer got lost
 * has used that up, and is the proof for this one.
 */
export async function setPassword(password: string): Promise<ApiResponse> {
  const fields = { ...generalAccount, password: await sealedForOperator(password) }
  const send = () => charging.get<ApiResponse>('wallet/setPass', fields, { whole: true })
  try {
    const answer = await send().catch(async fault => {
      const earlier = doubtOf(fault) ? undefined : await findSet()
      if (!earlier) throw fault
      return earlier === password ? {} : send()
    })
    unanswered = []
    return answer
  } catch (fault) {
    if (doubtOf(fault) && !ownUnanswered().includes(password)) unanswered.push({ resident: read('jk_user_id'), password })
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
