/** What came from outside as a text: a number passes for one, anything else counts as none. */
export const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** Whether a text, or what came in its place, says a number; an empty one says none. */
export const isNumber = (text: unknown) => !!String(text ?? '').trim() && !isNaN(Number(text))

/** What a server has joined by ",": ids, names, paths. */
export const partsOf = (text: unknown) => textOf(text).split(',').filter(Boolean)

/** Two digits: "07" for 7. */
export const twoDigits = (number: number) => (number < 10 ? `0${number}` : `${number}`)

/** A text of one character with a "0" before it; any other as it is. */
export const checkDate = (text: string) => (text.length === 1 ? `0${text}` : text)

/** Numbers are often typed, and copied, in groups. */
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

/** As posts and comments travel: an emoji as "&#128512;". */
export const utf16toEntities = (text: string) => text.replace(/[\u{10000}-\u{10ffff}]/gu, sign => `&#${sign.codePointAt(0)};`)

/** The same back. Other numbers, such as that of "<", stay as somebody has typed them. */
export const entitiesToUtf16 = (text: unknown) =>
  textOf(text).replace(/&#(\d+);/g, (written, number) =>
    number > 0xffff && number <= 0x10ffff ? String.fromCodePoint(number) : written,
  )

/** How much a field takes: a stored text beyond the limit stays whole until it is shortened. */
export const upTo = (limit: number, text: string) => Math.max(limit, [...text].length)

/** A size in bytes as "512B" or "1.50KB". */
export function formatSize(bytes: number): string {
  const size = Math.trunc(bytes)
  if (size < 1024) return `${size}B`
  const power = size < 1024 ** 2 ? 1 : size < 1024 ** 3 ? 2 : 3
  return (size / 1024 ** power).toFixed(2) + ['KB', 'MB', 'GB'][power - 1]
}

/** An amount in whole cents, in which sums are made and compared. */
export const cents = (amount: number | string) => Math.round(Number(amount) * 100)

/** An amount with its two decimals. */
export const yuan = (amount: number | string) => (cents(amount) / 100).toFixed(2)

/** What something costs, or what is taken off, as people read it: "¥48.00", "-¥6.00". '' for no number. */
export function priceText(amount: unknown) {
  if (!isNumber(amount)) return ''
  return `${Number(amount) < 0 ? '-' : ''}¥${yuan(Math.abs(Number(amount)))}`
}

/** The same, but what is no number stands as it came. */
export const priceOrText = <T>(amount: T) => priceText(amount) || amount
