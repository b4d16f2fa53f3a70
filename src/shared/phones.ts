import { textOf } from './texts'

/** Formats in order: with country code, mobile, with area code, service number, local number, hotlines. */
const NUMBERS = [
  String.raw`\+\d(?:[\s-]?\d){7,14}`,
  String.raw`1[3-9]\d(?:[\s-]?\d){8}`,
  String.raw`0\d{2,3}[\s)）—–-]{0,2}\d{3,4}[\s-]?\d{3,4}`,
  String.raw`[48]00(?:[\s-]?\d){7}`,
  String.raw`\d{7,8}`,
  String.raw`9\d{4,5}`,
  String.raw`1\d{4}`,
  String.raw`1[12]\d`,
]
const number = new RegExp(String.raw`(?:^|\D)(${NUMBERS.join('|')})(?!\d)`)
/** Any other group of digits that isn't a time of day. */
const digits = /(?:^|[^\d:：.])(\d{3,}(?:[\s-]\d{3,})*)(?![\d:：])/

/** The first phone number in a text; '' if there is none, as in "暂无". */
export function numberIn(text: unknown) {
  const given = textOf(text)
  return (number.exec(given) ?? digits.exec(given))?.[1] ?? ''
}
