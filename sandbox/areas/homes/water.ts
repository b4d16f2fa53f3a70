/*
 * Answers what a water customer owes and has used, and lets an outside page pay it. `monthsOf`
 * makes a customer's months on the first request and keeps them in `books`; payment marks those
 * same objects, so later answers show nothing due.
 */
import type { WaterMonth } from '@/areas/homes/records'
import type { Area } from '../../city/areas'
import { openToGuests, type Endpoints } from '../../city/frame'
import { payingPage } from '../../outside/page'
import { monthAgo } from './months'

/** Months by customer number. Every number of eight digits is a customer. Those that end in an odd digit owe two months. */
const books = new Map<string, WaterMonth[]>()

function monthsOf(code: string) {
  if (!/^\d{8}$/.test(code)) return
  if (!books.has(code)) {
    // For 20260731, which is odd, the two latest months are unpaid: 14 + 11 = 25, at 2.85 each
    // 71.25.
    const unpaid = Number(code) % 2 ? 2 : 0
    const months = [14, 11, 12, 9, 16, 13].map((amount, ago) => ({
      month: monthAgo(ago + 1),
      amount,
      money: (amount * 2.85).toFixed(2),
      ispay: ago >= unpaid,
    }))
    books.set(code, months)
  }
  return books.get(code)
}

const sum = (months: WaterMonth[], field: 'amount' | 'money') => months.reduce((total, month) => total + Number(month[field]), 0)

export const water: Endpoints = {
  'home/water/arrears_new': openToGuests(['code'], ({ fields: { code } }) => {
    // An empty list means all is paid and still gets `code` 0; only an unknown number gives
    // `undefined`.
    const due = monthsOf(code)?.filter(({ ispay }) => !ispay)
    if (!due) return { code: 1 }
    return {
      code: 0,
      data: { code, name: '苏**', amount: String(sum(due, 'amount')), money: sum(due, 'money').toFixed(2) },
    }
  }),
  'home/water/history_new': openToGuests(['code'], ({ fields: { code } }) => ({ data: { detail: monthsOf(code) ?? [] } })),
}

const pay = (code: string) => monthsOf(code)?.forEach(month => (month.ispay = true))

/** The payment company's page for a bill. Other sites can't show it in a frame. */
export const waterPayment: Area['outside'] = {
  'p/s/i/'({ fields: { scheme = '' } }) {
    // The bill is nested twice: `scheme` has a `url` parameter, whose own query holds `billKey`
    // and `instId`. Missing parts end in empty parameters, not an error.
    const bill = new URLSearchParams(new URLSearchParams(scheme.split('?')[1]).get('url')?.split('?')[1])
    const code = bill.get('billKey') ?? ''
    const due = monthsOf(code)?.filter(({ ispay }) => !ispay)
    const isDue = bill.get('instId') === 'QSWATER86' && due
    return payingPage('生活缴费', isDue && `水费 ${code}，应缴 ${sum(due, 'money').toFixed(2)} 元`, `/water/pay?code=${code}`)
  },
  'water/pay'({ fields: { code = '', wait } }) {
    // With a `wait` in milliseconds the answer goes out before the bill is paid.
    if (Number(wait)) setTimeout(pay, Number(wait), code)
    else pay(code)
    return {}
  },
}
