import { textOf } from './texts'

/** With its country, a mobile phone, with its area, a service's, one of the city, a hotline. */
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
/** Whatever else may be one, but no time of day. */
const digits = /(?:^|[^\d:：.])(\d{3,}(?:[\s-]\d{3,})*)(?![\d:：])/

/** The first phone number in what an office gives as its number, as it is written there; '' for none, as in "暂无". */
export function numberIn(text: unknown) {
  const given = textOf(text)
  return (number.exec(given) ?? digits.exec(given))?.[1] ?? ''
}
