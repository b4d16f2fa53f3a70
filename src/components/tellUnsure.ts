import { showAlert } from '@/platform/dialogs'

const recordNames = { 付款: '订单', 下单: '订单', 转账: '账单', 报名: '报名记录', 兑换: '兑换记录' }

/** Explains a payment, order or the like whose answer got lost, so that nobody does it twice. */
export const tellUnsure = (reason: string, what: keyof typeof recordNames = '付款') =>
  showAlert(`${reason}\n${what}可能已经成功，请先核对${recordNames[what]}，以免重复${what}。`)
