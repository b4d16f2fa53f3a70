/*
 * Checks how the fund's amounts, dates and records become display texts, including empty, null and
 * unreadable values.
 */
import { describe, expect, test } from 'vitest'
import { balanceOf, dateFormat, rowOf, monthFormat, sinceLastYear, yllFormat } from './texts'

// Both amounts are added in cents, so 0.10 and 0.20 give exactly 0.30. An empty or missing subsidy
// adds nothing, but one unreadable amount spoils the whole balance.
test.each([
  ['12,345.60', '1,000.40', '13,346.00'],
  ['999.5', '', '999.50'],
  ['1,234,567', undefined, '1,234,567.00'],
  ['0.10', '0.20', '0.30'],
  ['暂无', '1', 'Not a Number ! '],
])('a balance of %s and %s shows as %s', (spmend, btye, shown) => expect(balanceOf({ spmend, btye })).toBe(shown))

test('dates are shown by month, and a monthly interest rate as a percentage', () => {
  // Texts longer than seven characters have their month in the middle, shorter ones at the end.
  expect(['2019-05-18', '2019.05', ''].map(monthFormat)).toEqual(['5月', '5月', ''])
  expect(['2019.05', '2019.11.20', ''].map(dateFormat)).toEqual(['2019年5月', '2019年11月', ''])
  expect([yllFormat('27.08'), yllFormat('')]).toEqual(['0.27%', ''])
})

describe('records', () => {
  const deposit = { hjny: '2019.05', qrrq: '2019-06-02', cllxname: '汇缴', sr: '100.00', ye: '900.00' }
  const interest = { qrrq: '2019-06-30', cllxname: '结息', sr: '3.00', ye: '903.00' }
  // With both `sr` and `zc` it counts as a deposit and as a withdrawal, while the list of all
  // records shows its income.
  const depositAndWithdrawal = { ...deposit, cllxname: '提取-还贷', zc: '50.00' }

  test('appear in the lists of their kind', () => {
    const kinds = [deposit, interest, depositAndWithdrawal].map(record =>
      [rowOf.all(record), rowOf.deposits(record), rowOf.withdrawals(record)].map(shown => shown && shown.month + shown.amount),
    )
    expect(kinds).toEqual([
      ['5月+100.00', '5月+100.00', undefined],
      ['6月+3.00', undefined, undefined],
      ['5月+100.00', '5月+100.00', '6月-50.00'],
    ])
  })

  test('with null fields still show the other fields', () => {
    // `JSON.parse` returns `any`, which lets nulls past the record type.
    const record = JSON.parse('{ "zc": "9.00", "cllxname": null, "hjny": null, "qrrq": null }')
    expect(rowOf.all(record)).toMatchObject({ month: '', amount: '-9.00' })
  })

  test('of last year are limited to the past twelve months', () => {
    const records = ['2018-04-30', '2018-05-01', '2018-12-31', undefined].map(qrrq => ({ qrrq }))
    // The server's month is 05, so April drops out and May stays. A record without a date is
    // dropped too.
    expect(sinceLastYear(records, '20190518093000')).toEqual([{ qrrq: '2018-05-01' }, { qrrq: '2018-12-31' }])
  })
})
