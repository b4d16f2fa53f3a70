/** The residents whom everybody may sign in as; a third, 13800000002, is new in the city. */
export const heyin = '13800000001'
export const nuanzhou = '13800000003'
/** This resident has signed up with an account of the city's library, and has no phone number yet. */
export const mubai = '20260004'

export interface Newcomer {
  id: number
  /** The phone number, or the account name, for signing in. */
  number: string
  /** The known resident whose data is copied. */
  like: string
}

/** Each area declares its part here, beside the function that creates it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Resident extends Newcomer {}
