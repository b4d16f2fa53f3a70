/*
 * Joins the endpoints for water, gas, customer numbers and market prices into one area, and adds
 * simple outside pages for television, electricity and prices. It also gives each page of the app
 * sample data to open with, and supplies the customer numbers of a resident.
 */
import type { Area } from '../../city/areas'
import { site } from '../services/partners'
import { gas } from './gas'
import { customerNumbers, customerNumbersOf } from './numbers'
import { prices } from './prices'
import { water, waterPayment } from './water'

/**
 * Agrees with the price in `billOf`: 24 × 3.2 = 76.80. The opening of `gas_detail` blanks `sfrq`
 * and `zffs` to show the same bill as unpaid.
 */
const bill = {
  cwrq: '202605',
  ql: '24',
  qf: '76.80',
  znj: '0.00',
  qfje: '76.80',
  sfrq: '2026-06-08 10:24:08',
  zffs: '银行代扣',
}
const user = { yhxm: '苏**', yhbh: '300512', yhdz: '澄湾街道云杉路18号3幢502室' }

const opening = (page: string, given: object) => [`/hybrid/html/pages/${page}`, { given }] as const

/**
 * The codes and `codeId` values in the openings repeat those in `customerNumbersOf`, and 25 and
 * 71.25 are what the water endpoint works out for 20260731 before payment, so change them
 * together. The television page keeps only the digits of `userCode`, because the text goes
 * straight into its markup.
 */
export default {
  main: { ...customerNumbers, ...water, ...gas, ...prices },
  outside: {
    ...waterPayment,
    'pay/wappay/wapOrder.jspx': ({ fields: { userCode = '' } }) =>
      site('有线电视缴费', `<p>客户证号 ${userCode.replace(/\D/g, '')}</p><h2>本月 26.00 元</h2><button>去缴费</button>`),
    'grid/livingpay/': () => site('生活缴费', '<p>请输入您的用电户号，查询并缴纳电费。</p>'),
    'prices/wholesale.html': () => site('批发价', '<p>上海青 每公斤2.60元，今日上市42吨。</p>'),
    'prices/markets.html': () => site('农贸市场价格', '<p>番茄 每500克4.90元，较昨日持平。</p>'),
    'prices/shops.html': () => site('平价商店价格', '<p>土豆 每500克1.98元，每人限购5公斤。</p>'),
  },
  openings: Object.fromEntries([
    opening('life_housekeeper/user_water_default', { group: '我家' }),
    opening('life_housekeeper/user_water_bind', { group: '我家', code: '20260418', codeId: 1 }),
    opening('life_housekeeper/user_water_query', { code: '20260731' }),
    opening('life_housekeeper/water_query', {
      data: { code: '20260731', name: '苏**', amount: '25', money: '71.25' },
    }),
    opening('life_housekeeper/water_detail', { code: '20260731' }),
    opening('life_housekeeper/gas_default', { group: '我家' }),
    opening('life_housekeeper/gas_bind', { group: '我家', code: '300512', codeId: 3 }),
    opening('life_housekeeper/gas_query', { code: '300512' }),
    opening('life_housekeeper/gas_detail', { code: '300512', user, row: [{ ...bill, sfrq: '', zffs: '' }] }),
    opening('life_housekeeper/gas_detail-info', { detailInfo: bill, user }),
    opening('life_housekeeper/vegetable_query', { dataId: 1, title: '澄湾农贸市场' }),
    opening('my/cable-tv', { group: '奶奶家' }),
    opening('my/cable-tv-edit', { group: '奶奶家', code: '8601181200351', codeId: 4 }),
  ]),
  // `customerNumbersOf` builds new lists on each call, so one resident's changes don't reach
  // another's.
  resident: ({ like }) => ({ customerNumbers: customerNumbersOf(like) }),
} satisfies Area
