import { ACCOUNTS } from './keptAfterSignOut'
import { read, readRecord, remove, write } from '@/platform/storage'

/** A resident's account at the charging operator. */
export interface ChargeUser {
  e_user_id: string
  e_user_token: string
}

function accounts(): Record<string, ChargeUser | undefined> {
  const record = readRecord<object>(ACCOUNTS, {})
  return record instanceof Object ? { ...record } : {}
}

/** Makes the charging account of the signed-in resident the current one. While nobody is signed in, there is none. */
export function selectChargeUser(): ChargeUser | undefined {
  const user = read('jk_user_token') ? accounts()[read('jk_user_id')] : undefined
  // Everything that the charging section has stored belongs to the previous resident.
  if (read('e_user_id') !== (user?.e_user_id ?? '')) remove('e_mobile', 'charge_no_secret_config')
  if (!user?.e_user_token) return void remove('e_user_id', 'e_user_token')
  write('e_user_id', user.e_user_id)
  write('e_user_token', user.e_user_token)
  return user
}

/** Stores the linked account of `resident`, who may have signed out since the request. */
export function linkChargeUser(resident: string, user: ChargeUser) {
  write(ACCOUNTS, JSON.stringify({ ...accounts(), [resident]: user }))
  selectChargeUser()
}
