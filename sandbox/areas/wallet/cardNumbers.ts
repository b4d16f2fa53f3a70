import { banks, type BankCode } from '@/areas/wallet/banks'
import type { Area } from '../../city/areas'

/** Made-up card numbers. The first four digits tell the card type, the next two the bank. */

/** DC: debit, CC: credit, PC: prepaid. */
const typesByStart: Record<string, string> = { 6210: 'DC', 4062: 'CC', 3088: 'PC' }
const codes = Object.keys(banks) as BankCode[]

export function cardNumber(bank: BankCode, cardType: string, lastDigits: string) {
  const [start] = Object.entries(typesByStart).find(([, type]) => type === cardType)!
  return `${start}${10 + codes.indexOf(bank)}881200${lastDigits}`
}

/** Bank and type of a card, by its number. */
export function bankOfNumber(number: string): { bank?: BankCode; cardType: string } {
  const [, start, bankNumber] = /^(\d{4})(\d\d)\d{10}$/.exec(number) ?? []
  return { bank: typesByStart[start] ? codes[Number(bankNumber) - 10] : undefined, cardType: typesByStart[start] ?? '' }
}

/** What is recognised in photos of bank cards. */
let recognisedCard = { number: '', validDate: '' }

/** The outside services that recognise bank cards by their number or a photo. */
export const cardCompanies: Area['outside'] = {
  'validateAndCacheCardInfo.json': ({ fields: { cardNo = '' } }) => {
    const { bank, cardType } = bankOfNumber(cardNo)
    return bank ? { bank, cardType, validated: true, stat: 'ok' } : { validated: false, stat: 'ok' }
  },
  'rest/2.0/ocr/v1/bankcard': ({ fields: { access_token, image = '' } }) => {
    if (!access_token) return { error_code: 110, error_msg: 'Access token invalid or no longer valid' }
    const { number, validDate } = recognisedCard
    if (image.length < 200 || number === 'none') return { error_code: 216631, error_msg: 'recognize bank card error' }
    const cardNo = number || cardNumber('YSB', 'DC', '4321')
    return {
      result: {
        bank_card_number: cardNo.replace(/(.{4})(?=.)/g, '$1 '),
        bank_card_type: bankOfNumber(cardNo).cardType === 'CC' ? 2 : 1,
        valid_date: validDate || 'NO VALID',
      },
    }
  },
}

export const cardControls: Area['controls'] = {
  /** Sets what is recognised in photos of bank cards: `number` ("none": unreadable) and `validDate` ("07/29"). */
  cardPhoto({ fields: { number = '', validDate = '' } }) {
    recognisedCard = { number, validDate }
  },
}
