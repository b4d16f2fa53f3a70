/*
 * Checks the pay desk's rules on plain data, without a server. Offers built by `offer` go through
 * `waysOf`, and the first entry that `isPreselectable` accepts is identified by its key. Fees and
 * the fields of payment requests are compared as plain values.
 */
import { expect, test } from 'vitest'
import { CARD, isPreselectable, paymentOf, WALLET, waysOf, WECHAT, wechatFeeOf } from './payWays'
import { DUES, GROUP_BUYING } from './services'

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
const offer = (methods: number[], rate = 0.006, cards = [card(71), card(72)]) => ({ methods, rate, cards })

test.each([
  ['the wallet that covers the total', [WALLET, CARD, WECHAT], false, 'wallet'],
  ['the first card if the wallet does not cover the total', [WALLET, CARD, WECHAT], true, 'card 71'],
  ['a card if the balance of the wallet is unknown', [WALLET, CARD, WECHAT], undefined, 'card 71'],
  ['a card if the wallet is not accepted', [CARD, WECHAT], false, 'card 71'],
])('the preselected payment method is %s', (_, methods, lacksMoney, key) => {
  // An unknown balance is `undefined` and not `false`, so the wallet is passed over for card 71,
  // the first of the two.
  expect(waysOf(offer(methods), lacksMoney).find(isPreselectable)?.key).toBe(key)
})

test('WeChat Pay is never preselected', () => {
  expect(waysOf(offer([WALLET, WECHAT], 0.006, []), true).find(isPreselectable)).toBeUndefined()
})

// 1000 * 0.006 gives 6, which the minimum raises to 10; 3001 * 0.006 = 18.006 is rounded to 18. A
// rate of 0 skips the minimum.
test.each([
  [1000, 0.006, 10],
  [10000, 0.006, 60],
  [3001, 0.006, 18],
  [1000, 0, 0],
])('WeChat Pay of %i cents at a rate of %f costs a fee of %i', (total, rate, fee) => {
  expect(wechatFeeOf(total, offer([WECHAT], rate))).toBe(fee)
})

test('a payment request has the fields that its payment method and its service need', () => {
  // The trip through JSON drops undefined fields, such as `card_id` for the wallet.
  const fieldsOf = (order: object, way = { key: '', type: WALLET }, password?: string) =>
    JSON.parse(JSON.stringify(paymentOf({ serviceId: DUES, orderId: 9, totalMoney: 1, ...order }, way, password)))
  expect(fieldsOf({}, undefined, 'encrypted')).toEqual({ order_id: 9, password: 'encrypted', type: WALLET, service_id: DUES })
  const byCard = { key: '', type: CARD, card: card(71, { cvn2: '316', valid_date: null }) }
  expect(fieldsOf({}, byCard)).toEqual({ order_id: 9, type: CARD, card_id: '71', valid_date: '', cvn2: '316', service_id: DUES })
  const [ALONE, IN_TEAM] = [1, 2]
  const group = { serviceId: GROUP_BUYING, activityId: 7 }
  const groupFields = { order_id: 9, type: WALLET, service_id: GROUP_BUYING, act_id: 7 }
  // Without a `teamId`, a team purchase still sends `team_id`, but empty.
  expect(fieldsOf({ ...group, buyType: IN_TEAM })).toEqual({ ...groupFields, team_id: '' })
  expect(fieldsOf({ ...group, buyType: ALONE })).toEqual(groupFields)
})
