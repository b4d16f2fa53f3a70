/*
 * Checks which price period a clock time selects and what a kilowatt-hour then costs. The one
 * terminal used leaves 20:00 to 22:00 uncovered and has a period that runs past midnight.
 */
import { expect, test } from 'vitest'
import { currentPrice } from './prices'

/**
 * The null entry must be skipped, and numbers mixed with strings must still add up: 0.9 and '0.5'
 * give 1.40.
 */
const terminal = {
  open_time: '全天',
  electricity_price: 0.9,
  service_price: '0.5',
  price_info: [
    null as never,
    { start_time: '06:00:00', end_time: '17:00:00', electricity_price: 0.8, service_price: 0.45 },
    { start_time: '17:00:00', end_time: '20:00:00', electricity_price: 1.2, service_price: 0.6 },
    { start_time: '22:00:00', end_time: '06:00:00', electricity_price: 0.3, service_price: 0 },
  ],
}

// 17:00:00 lies in two periods; the first listed wins, so 0.8 + 0.45 = 1.25.
test.each([
  ['where two periods meet, the earlier one applies', '2026-03-05 17:00:00', '06:00:00-17:00:00', '1.25'],
  ['a period beyond midnight applies before midnight', '2026-03-05 23:30:00', '22:00:00-06:00:00', '0.30'],
  ['a period beyond midnight applies after midnight', '2026-03-05 03:00:00', '22:00:00-06:00:00', '0.30'],
  ['outside all periods the base prices apply', '2026-03-05 21:00:00', '全天', '1.40'],
  ['without a server time the base prices apply', undefined, '全天', '1.40'],
])('%s', (_, server_time, period, price) => {
  expect(currentPrice({ ...terminal, server_time })).toMatchObject({ current_time: period, totalPrice: price })
})
