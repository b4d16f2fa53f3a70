/** Anybody may sign in with these accounts, and with 13800000002, a resident who is new in the city. */

/** A resident with a wallet, orders, messages and favourites. */
export const heyin = '13800000001'
/** A care worker. */
export const nuanzhou = '13800000003'
/** A resident who has signed up with an account of the city's library, and has no phone number yet. */
export const mubai = '20260004'

export interface Newcomer {
  id: number
  /** The phone number, or the account name, for signing in. */
  number: string
  /** The number of the account above whose data this resident gets a copy of; '' for none. */
  like: string
}

/** Each area declares its part here, beside the function that creates it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Resident extends Newcomer {}
