/**
 * A facility of the phone has failed. Two codes are common: `unavailable` (this phone or build lacks the facility) and `missing`
 * (no page, file or place has the given name).
 */
export class PhoneError extends Error {
  override name = 'PhoneError'

  constructor(
    readonly code: string,
    message = code,
  ) {
    super(message)
  }
}
