import { textOf } from '@/shared/texts'

/** Hides the last four characters of an identity number. */
export const withoutEnd = (number: unknown) => textOf(number).replace(/.{4}$/, '****')
