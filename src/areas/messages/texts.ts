/*
 * Turns the codes in notices into the texts that residents read: titles and lines of single
 * notices, and one-line summaries for the message centre. Tables map codes to texts, and a code
 * without an entry gets a fallback. `newestTexts` shares the parcel table and the service helpers,
 * but has its own wording for refunds and rebates.
 */
import type { DealMessage, DealNotifyInfo, LogisticsMessage, ServiceInfo, ServiceMessage } from './records'
import { recordFrom } from '@/components/hosting'

/** The texts of notices, by the servers' codes. */

type Texts = Record<string, string | undefined>

const deals: Texts = { 1: '支出成功提醒', 2: '充值成功提醒', 3: '提现发起提醒', 4: '退款成功提醒', 5: '返利成功提醒' }
/**
 * The spread must come first, so that entries 4 and 5 replace those of `deals`.
 */
const newestDeals: Texts = { ...deals, 4: '退款到账提醒', 5: '返利到账提醒' }
const services: Texts = {
  1: '线下消费',
  2: '线上消费',
  3: '党费',
  4: '学费',
  5: '拼购',
  6: '返利',
  7: '商城',
  8: '报名费',
}
const parcels: Texts = { [-1]: '已发货', 3: '已签收', 5: '正在派送中' }
const refunds: Texts = { 3: '商家拒绝申请', 4: '商家同意申请', 8: '退款已经成功' }
const newestRefunds: Texts = { 3: '商家拒绝退款申请', 4: '商家同意退款申请', 8: '您的退款已经成功' }

export const dealTitle = ({ money_type }: DealMessage) => deals[money_type] ?? ''

/**
 * Gives three pairs of label and value for any deal. Kinds other than 1, 3 and 4 get empty labels.
 */
export function dealLines(deal: DealMessage): [label: string, value: string | number | undefined][] {
  const { money_type: kind, service_type: service, shop_name: shop, remark } = deal
  const isWithdrawal = kind == 3
  const isPaymentOrRefund = kind == 1 || kind == 4
  if (isWithdrawal)
    return [
      ['到账账户:', `${deal.bank_name ?? ''}(${deal.bank_card ?? ''})`],
      ['提现时间:', deal.create_time],
      ['到账时间:', deal.pay_time2],
    ]
  if (isPaymentOrRefund)
    return [
      ['交易类型:', services[service] ?? '暂无'],
      ['交易商户:', shop],
      ['备注:', remark],
    ]
  // The texts of top-ups and rebates include their labels.
  return [service, shop, remark].map(text => ['', text])
}

/**
 * State 5 gives "订单正在派送中".
 */
export const parcelState = ({ state }: LogisticsMessage) => (parcels[state] ? `订单${parcels[state]}` : '物流状态有误')

export const serviceInfo = ({ service_info }: Pick<ServiceMessage, 'service_info'>) => recordFrom<ServiceInfo>(service_info)

export const isApplication = ({ type }: Pick<ServiceMessage, 'type'>) => type == 2

export const applicationText = ({ businessName = '' }: ServiceInfo) => `${businessName}办理成功`

/**
 * A missing status ends in the same fallback as an unknown one.
 */
export const refundState = ({ refund_status }: ServiceInfo) => refunds[refund_status ?? ''] ?? '退款状态有误'

/** The message centre's text for the newest notice of each category. */
export const newestTexts = {
  logistics({ logistics_message: parcel }: DealNotifyInfo) {
    if (!parcel) return '暂无物流提醒'
    return parcels[parcel.state] ? `您的商品${parcels[parcel.state]}` : '物流提醒类型错误'
  },
  deal({ deal_message: deal }: DealNotifyInfo) {
    return deal ? (newestDeals[deal.money_type] ?? '交易提醒有误') : '暂无交易提醒'
  },
  // Type 2 names the business that completed the application. Any other type counts as a refund:
  // `refund_status` 8 gives "您的退款已经成功".
  service({ service_message: service }: DealNotifyInfo) {
    if (!service) return '暂无服务提醒'
    const info = serviceInfo(service)
    return isApplication(service) ? applicationText(info) : (newestRefunds[info.refund_status ?? ''] ?? '服务提醒类型有误')
  },
}
