import type { Id } from '@/api/records'
import { announce } from '@/platform/events'
import { toast } from '@/platform/dialogs'
import { notify, onPush, onTap } from '@/platform/system/push'
import { baseUrl, parkingSite } from '@/settings'
import { isWeb } from '@/shared/addresses'
import { $api } from '../http'
import { openHosted, openRoute } from './openers'
import { signInOpened } from './signIn'
import { jumpPage, openOutsidePage } from './targets'

declare module '@/platform/events' {
  interface AppEvents {
    /** The charging section has new messages. */
    refreshMessage: undefined
  }
}

export interface PushPayload {
  /** Decides which page a tap opens. */
  type?: number | string
  title?: string
  message?: string
  /** "LocalMSG": posted by the app itself. */
  source?: string
  message_id?: Id
  /** A web address, a page of the hybrid layer or a route. */
  url?: string
  /** 3: a withdrawal. */
  money_type?: number | string
  /** Id of the transaction in the wallet. */
  log_id?: Id
  order_id?: Id
  shop_id?: Id
  /** JSON of a refund. */
  service_info?: string
}

/** Opens the page of a tapped message. */
function routePushClick(message: PushPayload) {
  const { url } = message
  // On Android all fields are texts.
  switch (Number(message.type)) {
    case 1:
      return url && jumpPage(url)
    case 2:
      return message.money_type == 3
        ? openHosted('/hybrid/html/pages/message/dealmsg.html')
        : openHosted('/hybrid/html/pages/wallet/bill_detail.html', { orderId: message.log_id })
    case 3:
      return openHosted(`${baseUrl}static/h5/page/mall/order_detail.html`, {
        orderId: message.order_id,
        shopId: message.shop_id,
        // A sent order of the city's shops.
        orderStatus: 2,
        serviceType: 7,
      })
    case 4:
      return openRefund(message.service_info)
    case 5:
      return url && (isWeb(url) ? openOutsidePage({ title: '详情', link: url }) : jumpPage(url))
    case 6:
      return openHosted('/hybrid/html/pages/message/servicemsg.html')
    case 11:
      return openRoute('/pages/electric/e_message/dealmsg')
    case 12:
      return openRoute('/pages/electric/e_message/servermsg')
    case 13:
      return openRoute('/pages/electric/e_my/feedbackList')
    case 14:
      if (!parkingSite) return toast('服务暂未开通')
      return openOutsidePage({
        title: 'Quistel智慧停车',
        link: `${parkingSite}/park/index.html#/?jumpPage=/pages/message/servermsg`,
      })
  }
}

/** If the refund can't be read, nothing opens. */
function openRefund(service = '') {
  try {
    const { refund_id } = JSON.parse(service)
    return openHosted(`${baseUrl}static/h5/page/mall/refund_detail.html`, { refundId: refund_id })
  } catch {
    return
  }
}

const markPushRead = (message_id: Id, type?: number | string) =>
  $api.request('my/DealNotify/sign', { message_id, type }).catch(() => {})

/** A message that comes while the app runs is shown by the app itself, unless the system has done so. */
function receive(message: PushPayload, shown: boolean) {
  if (shown) return
  const { source, title, message: text = '', type } = message
  if (source !== 'LocalMSG') notify({ title: title || 'Morvane', text, payload: { ...message, source: 'LocalMSG' } })
  if (type == 11 || type == 12) announce('refreshMessage')
}

export function listenToPushes() {
  onPush(receive)
  onTap(async (message: PushPayload) => {
    if (message.message_id) markPushRead(message.message_id, message.type)
    // Without a session the request above has opened sign-in, and the page must open over it.
    await signInOpened()
    routePushClick(message)
  })
}
