import { textOf } from '@/shared/texts'

/** Of an identity number that has been confirmed, its owner knows the end. */
export const withoutEnd = (number: unknown) => textOf(number).replace(/.{4}$/, '****')
