import { ACCOUNTS } from './keptAfterSignOut'
import { read, readRecord, remove, write } from '@/platform/storage'

/** Who a resident is at the charging operator. */
export interface ChargeUser {
  e_user_id: string
  e_user_token: string
}

function accounts(): Record<string, ChargeUser | undefined> {
  const kept = readRecord<object>(ACCOUNTS, {})
  return kept instanceof Object ? { ...kept } : {}
}

/** Puts the identity of whoever is signed in in force, or none: a session that has ended leaves its resident's id behind. */
export function storeChargeUser(): ChargeUser | undefined {
  const user = read('jk_user_token') ? accounts()[read('jk_user_id')] : undefined
  // What the section keeps belongs to one resident.
  if (read('e_user_id') !== (user?.e_user_id ?? '')) remove('e_mobile', 'charge_no_secret_config')
  if (!user?.e_user_token) return void remove('e_user_id', 'e_user_token')
  write('e_user_id', user.e_user_id)
  write('e_user_token', user.e_user_token)
  return user
}

/** Keeps what the operator gave `resident`, who may have signed out meanwhile. */
export function linkChargeUser(resident: string, user: ChargeUser) {
  write(ACCOUNTS, JSON.stringify({ ...accounts(), [resident]: user }))
  storeChargeUser()
}
