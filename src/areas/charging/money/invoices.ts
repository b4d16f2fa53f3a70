import { dayText } from '@/shared/times'
import type { TagColour } from '@/components/Tag.vue'
import type { ChargeInvoice, InvoiceMore } from './records'

const standings: { text: string; colour: TagColour; codes: number[] }[] = [
  { text: '开票中', colour: 'blue', codes: [0, -1, 20, 21] },
  { text: '已开票', colour: 'green', codes: [2] },
  { text: '开票失败', colour: 'red', codes: [3, 22, 24] },
]

/** `undefined` for an unknown status. */
export const statusFormat = ({ status }: ChargeInvoice) => standings.find(({ codes }) => codes.includes(Number(status)))

const invoicedServices: Record<string, string | undefined> = { 1: '充值', 2: '提现', 3: '充电' }
export const invoicedServiceOf = ({ invioce_type = '' }: ChargeInvoice) => invoicedServices[invioce_type] ?? '其他'

/** Optional fields of an invoice, in display order. */
export const moreFields: Record<keyof InvoiceMore, string> = {
  address: '地址',
  telephone: '电话',
  bank: '开户行',
  accout: '开户行账号',
  message: '备注',
}
export const filledFields = (more: InvoiceMore) => (Object.keys(moreFields) as (keyof InvoiceMore)[]).filter(field => more[field])

/** Invoices are available for charging sessions that were paid in the last seven days, including today. */
export function invoiceDays(now = new Date()) {
  const first = new Date(now)
  first.setDate(now.getDate() - 6)
  return { minDate: dayText(first), currentDate: dayText(now) }
}

export const isEmail = (text: string) => /^[a-z\d]+([-_.][a-z\d]+)*@[a-z\d]+([-_.][a-z\d]+)*\.[a-z\d]{2,}$/i.test(text)

/** A landline with its area code, or a mobile. */
export const isTelephone = (text: string) => /^(0\d{2,3}-\d{5,10}|1[3-9]\d{9})$/.test(text)
