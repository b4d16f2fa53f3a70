import { banks, type BankCode } from '@/areas/wallet/banks'
import type { Area } from '../../city/areas'

/** Made-up card numbers. Their first digits tell the bank and card type. */

const kinds: Record<string, string> = { 6210: 'DC', 4062: 'CC', 3088: 'PC' }
const codes = Object.keys(banks) as BankCode[]

/** A valid number with these last digits. */
export function cardNumber(bank: BankCode, cardType: string, end: string) {
  const [start] = Object.entries(kinds).find(([, kind]) => kind === cardType)!
  return `${start}${10 + codes.indexOf(bank)}881200${end}`
}

export function placed(number: string): { bank?: BankCode; cardType: string } {
  const [, start, place] = /^(\d{4})(\d\d)\d{10}$/.exec(number) ?? []
  return { bank: kinds[start] ? codes[Number(place) - 10] : undefined, cardType: kinds[start] ?? '' }
}

/** The result for the next photos. */
let shown = { number: '', validDate: '' }

/** The services that recognise cards, by number or photo. */
export const cardCompanies: Area['outside'] = {
  'validateAndCacheCardInfo.json': ({ fields: { cardNo = '' } }) => {
    const { bank, cardType } = placed(cardNo)
    return bank ? { bank, cardType, validated: true, stat: 'ok' } : { validated: false, stat: 'ok' }
  },
  'rest/2.0/ocr/v1/bankcard': ({ fields: { access_token, image = '' } }) => {
    if (!access_token) return { error_code: 110, error_msg: 'Access token invalid or no longer valid' }
    const { number, validDate } = shown
    if (image.length < 200 || number === 'none') return { error_code: 216631, error_msg: 'recognize bank card error' }
    const read = number || cardNumber('YSB', 'DC', '4321')
    return {
      result: {
        bank_card_number: read.replace(/(.{4})(?=.)/g, '$1 '),
        bank_card_type: placed(read).cardType === 'CC' ? 2 : 1,
        valid_date: validDate || 'NO VALID',
      },
    }
  },
}

export const cardControls: Area['controls'] = {
  /** Sets what is recognised in photos of bank cards: `number` ("none": unreadable) and `validDate` ("07/29"). */
  cardPhoto({ fields: { number = '', validDate = '' } }) {
    shown = { number, validDate }
  },
}
