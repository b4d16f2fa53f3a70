import type { Area } from '../city/areas'
import type { Sent } from '../city/frame'
import { drawRoute } from './maps'
import { choicePage, escaped, page } from './page'

const payPage =
  (company: string) =>
  ({ fields: { order = '' } }: Sent) =>
    choicePage<{ paid?: boolean; fault?: string }>(company, `订单：${escaped(order)}`, {
      // `first` is requested before the app gets the answer.
      确认支付: { first: `/phone/paid?order=${encodeURIComponent(order)}`, paid: true },
      余额不足: { fault: '4000' },
      取消: {},
    })

/** Stands in for the phone's other apps. Ignores usage statistics and shared content. */
export const phone: Area['outside'] = {
  'phone/settings': () => page('设置', '<p>Morvane 的权限已全部打开。返回应用，再试一次。</p>'),
  'phone/app'({ fields: { address = '' } }) {
    if (/^(geo|maps):/.test(address)) return drawRoute(address)
    if (address.startsWith('tel:')) return page('电话', `<p>正在拨打 ${escaped(address.slice(4))}</p>`)
    // The payment app shows the linked page in its own browser.
    const linkedPage = /^(alipays|weixin):/.test(address) && new URL(address).searchParams.get('url')
    if (linkedPage)
      return page('支付宝', `<script>location.replace(${JSON.stringify(linkedPage).replaceAll('<', '\\u003c')})</script>`)
    return page('已打开另一个应用', `<p>${escaped(address)}</p>`)
  },
  'phone/pay/alipay': payPage('支付宝'),
  'phone/pay/weixin': payPage('微信支付'),
  'phone/paid': ({ city, fields: { order = '' } }) => {
    city.completePayment(order)
    return {}
  },
  'phone/statistics': () => ({}),
  'phone/share': () => ({}),
  // The app asks for this before it offers apps to share with.
  'phone/targets': () => ({}),
}
