/** A facility of the phone failed. `unavailable`: this phone or build lacks it; `missing`: what was named does not exist. */
export class PhoneError extends Error {
  override name = 'PhoneError'

  constructor(
    readonly code: string,
    message = code,
  ) {
    super(message)
  }
}
