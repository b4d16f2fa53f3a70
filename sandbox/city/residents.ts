/** The residents whom everybody may sign in as; a third, 13800000002, is new in the city. */
export const heyin = '13800000001'
export const nuanzhou = '13800000003'
/** Came with an account of the city's library, and has bound no phone number yet. */
export const mubai = '20260004'

export interface Newcomer {
  id: number
  /** Of the phone, by which one signs in. */
  number: string
  /** The known resident whose data this one begins with. */
  like: string
}

/** Each area adds what it knows about a resident, beside the function that gives the first day's data. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface Resident extends Newcomer {}
