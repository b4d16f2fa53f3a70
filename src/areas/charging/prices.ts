/*
 * Works out the current price: the server's clock time selects a period, whose prices, or else the
 * base ones, are added up.
 */
import { isNumber, textOf, yuan } from '@/shared/texts'
import type { Priced, PricePeriod, Prices } from './records'

/** A period may last beyond midnight. */
function covers({ start_time: start, end_time: end }: PricePeriod, clock: string) {
  // Text comparison works because "HH:MM:SS" has a fixed width. From 22:00:00 to 06:00:00,
  // 23:30:00 passes by the start and 03:00:00 by the end.
  return start <= end ? start <= clock && clock <= end : start <= clock || clock <= end
}

/** '' if no price is known. */
export function totalPrice({ electricity_price, service_price }: Prices) {
  const parts = [electricity_price, service_price].filter(isNumber).map(Number)
  // `reduce` has no initial value and would throw on an empty list.
  return parts.length ? yuan(parts.reduce((sum, price) => sum + price)) : ''
}

/** The price of a kilowatt-hour at the server's current time. */
export function currentPrice(priced: Priced) {
  const clock = textOf(priced.server_time).slice(11)
  const periods = (Array.isArray(priced.price_info) ? priced.price_info : []).filter(
    period => period?.start_time && period.end_time,
  )
  // An empty clock sorts before any time, so it would match a period beyond midnight.
  const period = clock ? periods.find(period => covers(period, clock)) : undefined
  const { electricity_price = '', service_price = '' } = period ?? priced
  return {
    current_time: period ? `${period.start_time}-${period.end_time}` : textOf(priced.open_time),
    current_electricity_price: electricity_price,
    current_service_price: service_price,
    totalPrice: totalPrice({ electricity_price, service_price }),
  }
}
