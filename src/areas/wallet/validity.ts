/** The expiry date of a credit card: "2029-07" in the form, "07/29" on the card, and "2907" in requests. */

/** Converts the date on a card for the form; '' if the text isn't a date. */
export const monthOf = (printed = '') =>
  printed.replace(/^(?:(\d\d)\/(\d\d)|.*)$/s, (_, month, year) => (month ? `20${year}-${month}` : ''))
export const asPrinted = (month: string) => `${month.slice(5)}/${month.slice(2, 4)}`
export const asSent = (month: string) => month.slice(2).replace('-', '')
