/** The expiry date of a credit card: picked as "2029-07", printed on the card as "07/29", sent as "2907". */

/** From the text of a photo; '' if that isn't a date. */
export const picked = (printed = '') =>
  printed.replace(/^(?:(\d\d)\/(\d\d)|.*)$/s, (_, month, year) => (month ? `20${year}-${month}` : ''))
export const printed = (month: string) => `${month.slice(5)}/${month.slice(2, 4)}`
export const sent = (month: string) => month.slice(2).replace('-', '')
