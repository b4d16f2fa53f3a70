import { expect, test } from 'vitest'
import { quantityFault, type Supply } from './quantity'
import { UNLIMITED } from './records'

const cases: [count: number | string, supply: Supply, fault: string | false][] = [
  ['', {}, '至少购买一件'],
  [0, {}, '至少购买一件'],
  [99998, { limit: UNLIMITED }, false],
  [5, { limit: '5' }, false],
  [6, { limit: '5', left: 3 }, '限购5件'],
  ['4', { limit: 5, left: '3' }, '库存不足'],
  // A single piece can always be ordered, because the stock may have changed.
  [1, { left: 0 }, false],
  [2, { left: 0 }, '库存不足'],
]
test.each(cases)('buying %j with the supply %j: %j', (count, supply, fault) => {
  expect(quantityFault(count, supply)).toBe(fault)
})
