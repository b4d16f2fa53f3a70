/** A text or number from outside as a text; '' for anything else. */
export const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** Whether a value is a number or the text of one. An empty text is none. */
export const isNumber = (text: unknown) => !!String(text ?? '').trim() && !isNaN(Number(text))

/** Splits a server's list of ids, names or paths at ",". */
export const partsOf = (text: unknown) => textOf(text).split(',').filter(Boolean)

/** Two digits: "07" for 7. */
export const twoDigits = (number: number) => (number < 10 ? `0${number}` : `${number}`)

/** Adds a "0" before a single digit of a month or day. */
export const checkDate = (text: string) => (text.length === 1 ? `0${text}` : text)

/** Removes blanks, because numbers are often typed or copied in groups. */
export const withoutBlanks = (text: string) => text.replace(/\s/g, '')

/**
 * What an amount field keeps of what was typed: digits, one point, and two digits after it. A comma is the point too, unless it
 * groups thousands, as in a pasted "1,250.00".
 */
export function onlyNumber(text: string): string {
  const [whole, ...rest] = text
    .replace(/[,，](?=\d{3}(\D|$))/g, '')
    .replace(/[。．,，]/g, '.')
    .replace(/[^\d.]/g, '')
    .replace(/^\./, '')
    .split('.')
  return rest.length ? `${whole}.${rest.join('').slice(0, 2)}` : whole
}

/** Encodes emoji for posts and comments, as in "&#128512;". */
export const utf16toEntities = (text: string) => text.replace(/[\u{10000}-\u{10ffff}]/gu, sign => `&#${sign.codePointAt(0)};`)

/** Decodes emoji. Other entities, such as that of "<", stay unchanged. */
export const restoreEmoji = (text: unknown) =>
  textOf(text).replace(/&#(\d+);/g, (written, number) =>
    number > 0xffff && number <= 0x10ffff ? String.fromCodePoint(number) : written,
  )

/** Maximum length of a field: `limit`, or the length of its stored text if that is longer, so that the text isn't cut off. */
export const maxLengthOf = (limit: number, text: string) => Math.max(limit, [...text].length)

/** A size in bytes as "512B" or "1.50KB". */
export function formatSize(bytes: number): string {
  const size = Math.trunc(bytes)
  if (size < 1024) return `${size}B`
  const power = size < 1024 ** 2 ? 1 : size < 1024 ** 3 ? 2 : 3
  return (size / 1024 ** power).toFixed(2) + ['KB', 'MB', 'GB'][power - 1]
}

/** An amount in cents, for exact sums and comparisons. */
export const cents = (amount: number | string) => Math.round(Number(amount) * 100)

/** An amount with its two decimals. */
export const yuan = (amount: number | string) => (cents(amount) / 100).toFixed(2)

/** Formats a price or a discount: "¥48.00", "-¥6.00". '' if it isn't a number. */
export function priceText(amount: unknown) {
  if (!isNumber(amount)) return ''
  return `${Number(amount) < 0 ? '-' : ''}¥${yuan(Math.abs(Number(amount)))}`
}

/** Like `priceText`, but returns anything else than a number unchanged. */
export const priceOrText = <T>(amount: T) => priceText(amount) || amount
