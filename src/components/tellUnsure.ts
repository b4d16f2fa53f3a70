import { RequestFailure } from '@/api/server'
import { ask, showAlert } from '@/platform/dialogs'

const recordNames = {
  付款: '订单',
  下单: '订单',
  转账: '账单',
  报名: '报名记录',
  兑换: '兑换记录',
  申请: '申请记录',
  反馈: '反馈记录',
  开始服务: '进行中的服务',
  结束服务: '服务记录',
  预约: '“我的预约”',
  评论: '“我评论的”',
  保存: '收货地址',
}

type What = keyof typeof recordNames

const unsureText = (reason: string, what: What) =>
  `${reason}\n${what}可能已经成功，请先核对${recordNames[what]}，以免重复${what}。`

/** Explains a payment, order or the like whose answer got lost, so that nobody does it twice. */
export const tellUnsure = (reason: string, what: What = '付款') => showAlert(unsureText(reason, what))

/** Asks before a second try whether to go on, where nobody can tell what has become of the first one. */
export const askUnsure = (what: What) => ask(unsureText('没有收到答复。', what), { yes: `再次${what}`, no: '返回' })

/** Like `askUnsure`, but rejects without a message if the answer is no, so that nothing is sent. */
export async function confirmUnsure(what: What) {
  if (!(await askUnsure(what))) throw new RequestFailure()
}
