/** Until when a credit card is good: picked as "2029-07", printed on it as "07/29", sent as "2907". */

/** What a photo shows; '' where it shows no date. */
export const picked = (printed = '') =>
  printed.replace(/^(?:(\d\d)\/(\d\d)|.*)$/s, (_, month, year) => (month ? `20${year}-${month}` : ''))
export const printed = (month: string) => `${month.slice(5)}/${month.slice(2, 4)}`
export const sent = (month: string) => month.slice(2).replace('-', '')
