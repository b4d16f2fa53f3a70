import { expect, test } from 'vitest'
import { feeOf, isPreselectable, paymentOf, waysOf } from './payWays'

const card = (id: number, more = {}) => ({
  id: String(id),
  name: '澄湾银行储蓄卡（6021）',
  bank_code: 'QSB',
  bank_code_name: '澄湾银行',
  card_type: 'DC',
  card_type_name: '储蓄卡',
  bank_card: '6021',
  one_balance: '5000.00',
  ...more,
})
const offer = (methods: string[], rate = 0.006, cards = [card(71), card(72)]) => ({ methods, rate, cards })

test.each([
  ['the wallet that covers the total', ['1', '2', '4'], false, 'wallet'],
  ['the first card if the wallet does not cover the total', ['1', '2', '4'], true, 'card 71'],
  ['a card if the balance of the wallet is unknown', ['1', '2', '4'], undefined, 'card 71'],
  ['a card if the wallet is not accepted', ['2', '4'], false, 'card 71'],
])('the preselected payment method is %s', (_, methods, lacksMoney, key) => {
  expect(waysOf(offer(methods), lacksMoney).find(isPreselectable)?.key).toBe(key)
})

test('WeChat Pay is never preselected', () => {
  expect(waysOf(offer(['1', '4'], 0.006, []), true).find(isPreselectable)).toBeUndefined()
})

test.each([
  [1000, 0.006, 10],
  [10000, 0.006, 60],
  [3001, 0.006, 18],
  [1000, 0, 0],
])('WeChat Pay of %i cents at a rate of %f costs a fee of %i', (total, rate, fee) => {
  expect(feeOf(total, offer(['4'], rate))).toBe(fee)
})

test('a payment request has the fields that its payment method and its service need', () => {
  const fieldsOf = (order: object, way = { key: '', type: 1 }, password?: string) =>
    JSON.parse(JSON.stringify(paymentOf({ serviceId: 3, orderId: 9, totalMoney: 1, ...order }, way, password)))
  expect(fieldsOf({}, undefined, 'sealed')).toEqual({ order_id: 9, password: 'sealed', type: 1, service_id: 3 })
  const byCard = { key: '', type: 2, card: card(71, { cvn2: '316', valid_date: null }) }
  expect(fieldsOf({}, byCard)).toEqual({ order_id: 9, type: 2, card_id: '71', valid_date: '', cvn2: '316', service_id: 3 })
  const group = { serviceId: 5, activityId: 7, buyType: 2 }
  expect(fieldsOf(group)).toEqual({ order_id: 9, type: 1, service_id: 5, act_id: 7, team_id: '' })
  expect(fieldsOf({ ...group, buyType: 1 })).toEqual({ order_id: 9, type: 1, service_id: 5, act_id: 7 })
})
