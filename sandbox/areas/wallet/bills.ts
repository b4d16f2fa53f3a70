/*
 * Turns the stored bills of a wallet into the list and the detail view of the app. Both endpoints
 * require an unlocked wallet and share the same helpers for sign and status, so a bill looks alike
 * in both. Nothing here changes a bill.
 */
import type { WalletBill, WalletBillDetail } from '@/areas/wallet/records'
import { cents, yuan } from '@/shared/texts'
import { done, pageOf, refused, type Endpoints } from '../../city/frame'
import { deals } from '../messages/notices'
import { ofUnlockedWallet } from './asked'
import { BillKind, type Bill } from './books'

/** Endpoints for the bills of a wallet, which list money that came in and money that went out. */

const kinds: Record<number, string> = {
  [BillKind.payment]: '支出',
  [BillKind.transferIn]: '转入',
  [BillKind.transferOut]: '转出',
  [BillKind.refund]: '退款',
  [BillKind.rebate]: '返利',
}
const channels: Record<string, string> = { 1: '我的钱包', 2: '银行卡', 4: '微信支付' }
/**
 * Every other kind counts as income and gets a plus sign.
 */
const isExpense = ({ kind }: Bill) => kind === BillKind.payment || kind === BillKind.transferOut
/**
 * Bills hold positive cents, so the sign comes from the kind alone: a payment of 6000 is shown as
 * minus 60 yuan.
 */
const signedAmount = (bill: Bill) => `${isExpense(bill) ? '-' : '+'}${yuan(bill.amount / 100)}`

/** Transfers to a card take a day. */
const isOnItsWay = ({ kind, time }: Bill) => kind === BillKind.transferOut && Date.parse(time) > Date.now() - 24 * 3600_000
/**
 * Worked out anew for each request. A transfer to a card therefore turns from "处理中" to "交易成功"
 * after 24 hours without any write.
 */
const statusOf = (bill: Bill) => (isOnItsWay(bill) ? '处理中' : '交易成功')

const rowOf = (bill: Bill): WalletBill => ({
  id: bill.id,
  order_type: kinds[bill.kind],
  create_time: bill.time,
  amount: signedAmount(bill),
  status: statusOf(bill),
  order_status: isOnItsWay(bill) ? 1 : 3,
  pay_status: 1,
})

/**
 * Bills without a `type`, such as refunds and the earlier bills, are shown as paid through the
 * wallet. A missing fee counts as 0.
 */
const detailOf = (bill: Bill): WalletBillDetail => ({
  real_money: signedAmount(bill),
  pay_amount_total: yuan(bill.amount / 100),
  pay_channel: channels[bill.type ?? '1'],
  rate_money: yuan((bill.fee ?? 0) / 100),
  status: statusOf(bill),
  order_type_name: kinds[bill.kind],
  remark: bill.remark ?? '',
  shop_name: bill.payee ?? '',
  order_no: `QS8801${bill.id}`,
  create_time: bill.time,
})

/** The bills that exist from the start. They match the resident's messages about payments. */
export const earlierBills = (): Bill[] =>
  deals().map(({ order_id, money_type, pay_amount, pay_time, shop_name, remark }) => ({
    id: Number(order_id),
    kind: money_type,
    amount: cents(pay_amount),
    payee: shop_name,
    remark,
    time: pay_time,
  }))

export const bills: Endpoints = {
  'my/WalletOrder/logList': ofUnlockedWallet([], ({ wallet: { bills }, fields }) =>
    done({ list: pageOf(bills.map(rowOf), fields) }),
  ),
  'my/WalletOrder/logDetail': ofUnlockedWallet(['order_id'], ({ wallet: { bills }, fields }) => {
    // Ids are stored as numbers but arrive as text, hence the conversion.
    const bill = bills.find(({ id }) => String(id) === fields.order_id)
    return bill ? done(detailOf(bill)) : refused('没有找到这笔账单')
  }),
}
