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
  ['else the first card', ['1', '2', '4'], true, 'card 71'],
  ['a card where nobody knows what the wallet holds', ['1', '2', '4'], undefined, 'card 71'],
  ['a card where the wallet is not accepted', ['2', '4'], false, 'card 71'],
])('an order starts with %s', (_, methods, short, key) => {
  expect(waysOf(offer(methods), short).find(isPreselectable)?.key).toBe(key)
})

test('WeChat Pay is never chosen for anybody', () => {
  expect(waysOf(offer(['1', '4'], 0.006, []), true).find(isPreselectable)).toBeUndefined()
})

test.each([
  [1000, 0.006, 10],
  [10000, 0.006, 60],
  [3001, 0.006, 18],
  [1000, 0, 0],
])('%i cents at a rate of %f cost %i on top', (total, rate, fee) => {
  expect(feeOf(total, offer(['4'], rate))).toBe(fee)
})

test('a payment names what its way and its service need', () => {
  const sent = (order: object, way = { key: '', type: 1 }, password?: string) =>
    JSON.parse(JSON.stringify(paymentOf({ serviceId: 3, orderId: 9, totalMoney: 1, ...order }, way, password)))
  expect(sent({}, undefined, 'sealed')).toEqual({ order_id: 9, password: 'sealed', type: 1, service_id: 3 })
  const byCard = { key: '', type: 2, card: card(71, { cvn2: '316', valid_date: null }) }
  expect(sent({}, byCard)).toEqual({ order_id: 9, type: 2, card_id: '71', valid_date: '', cvn2: '316', service_id: 3 })
  const group = { serviceId: 5, activityId: 7, buyType: 2 }
  expect(sent(group)).toEqual({ order_id: 9, type: 1, service_id: 5, act_id: 7, team_id: '' })
  expect(sent({ ...group, buyType: 1 })).toEqual({ order_id: 9, type: 1, service_id: 5, act_id: 7 })
})
