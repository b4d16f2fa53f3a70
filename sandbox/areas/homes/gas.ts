/*
 * Makes up gas bills from the customer number and today's date, without storing anything, so the
 * same number gets the same answer all month. `billOf` prices a month, and `paidBill` adds the
 * payment to it. Unpaid bills are one and two months old and paid ones three to five, so no month
 * is in both lists.
 */
import type { GasBill } from '@/areas/homes/records'
import { openToGuests, type Endpoints } from '../../city/frame'
import { monthAgo } from './months'

const billOf = (monthsAgo: number, volume: number, lateFee = 0): GasBill => {
  const fee = volume * 3.2
  return {
    cwrq: monthAgo(monthsAgo),
    ql: String(volume),
    qf: fee.toFixed(2),
    znj: lateFee.toFixed(2),
    qfje: (fee + lateFee).toFixed(2),
  }
}

/**
 * `day` needs two digits, since it is joined as text: "202602" and "08" give "2026-02-08".
 */
const paidBill = (bill: GasBill, day: string): GasBill => ({
  ...bill,
  sfrq: `${bill.cwrq.slice(0, 4)}-${bill.cwrq.slice(4)}-${day} 10:24:08`,
  zffs: '银行代扣',
})

/** Every number of six digits is a customer of the gas company. Those that end in an even digit owe two months. */
const isCustomer = (code: string) => /^\d{6}$/.test(code)
const dueOf = (code: string) => (Number(code) % 2 ? [] : [billOf(1, 21), billOf(2, 18, 1.5)])

export const gas: Endpoints = {
  'home/gas/getArrears': openToGuests(['yhbh'], ({ fields: { yhbh } }) => {
    if (!isCustomer(yhbh)) return { code: 1 }
    const rows = dueOf(yhbh)
    // `qfje` is text and must be turned into a number before adding: 67.20 + 59.10 = "126.30".
    // With no rows the sum is "0.00".
    const yjje = rows.reduce((sum, { qfje }) => sum + Number(qfje), 0).toFixed(2)
    return { code: 0, data: { Result: { yhxm: '苏**', yhbh, yhdz: '澄湾街道云杉路18号3幢502室', yjje, rows } } }
  }),
  'home/gas/getCharge': openToGuests(['yhbh'], ({ fields: { yhbh } }) =>
    isCustomer(yhbh)
      ? {
          code: 0,
          data: { Result: [paidBill(billOf(3, 24), '08'), paidBill(billOf(4, 30), '11'), paidBill(billOf(5, 27), '06')] },
        }
      : { code: 1 },
  ),
}
