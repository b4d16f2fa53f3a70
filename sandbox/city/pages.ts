/** The main server's own pages, which the app shows in its web views or in a browser window. */
interface Page {
  title: string
  text?: string
  /** Fills the page with the resident's own orders or refunds. */
  orders?: 'orders' | 'refunds'
}

const agreement = (what: string) =>
  `${what}说明您在使用Morvane时我们如何为您服务、您需要遵守什么。这是一座虚构城市的示例文本，正式文本由城市服务中心发布。`

const pages: Record<string, Page> = {
  'platform/protocol.html': { title: '用户协议', text: agreement('本协议') },
  'platform/private.html': { title: '隐私政策', text: agreement('本政策') },
  'platform/static/h5/page/mall/order_list.html': { title: '我的订单', orders: 'orders' },
  'platform/static/h5/page/mall/order_detail.html': { title: '订单详情', orders: 'orders' },
  'platform/static/h5/page/mall/refund_list.html': { title: '退款', orders: 'refunds' },
  'platform/static/h5/page/mall/refund_detail.html': { title: '退款详情', orders: 'refunds' },
  'platform/static/h5/page/livelihood/business_process.html': {
    title: '办件进度',
    text: '您的申请已办结，证件可到云杉社区服务站领取。',
  },
  'platform/static/h5/page/forum/comment_list.html': { title: '评论', text: '还没有人评论您的帖子。' },
  'platform/static/h5/page/forum/praise_list.html': { title: '获赞', text: '还没有人为您的帖子点赞。' },
  'platform/static/h5/grid/index.html': { title: '网格员', text: '今日没有待办事项。' },
  'platform/static/h5/page/live.html': { title: '直播', text: '现在没有直播，晚上七点见。' },
}

export function pageAt(path: string): string | undefined {
  if (!Object.hasOwn(pages, path)) return
  const { title, text = '', orders = '' } = pages[path]
  return `<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover" />
    <title>${title}</title>
    <link rel="stylesheet" href="/platform/static/page.css" />
    <script src="/platform/static/bridge.js"></script>
    <script src="/platform/static/page.js" defer></script>
  </head>
  <body data-orders="${orders}">
    <header><button id="back" aria-label="返回" hidden></button><h1>${title}</h1></header>
    <main><p>${text}</p></main>
    <footer id="given"></footer>
  </body>
</html>`
}
