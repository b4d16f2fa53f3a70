import type { Area } from '../city/areas'

export const escaped = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

export const page = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title}</title>
    <link rel="stylesheet" href="/site.css" />
  </head>
  <body><h1>${title}</h1>${body}</body>
</html>`

/** What the phone shows of other apps. Usage statistics and what is shared go nowhere. */
export const phone: Area['outside'] = {
  'phone/settings': () => page('设置', '<p>Morvane 的权限已全部打开。返回应用，再试一次。</p>'),
  'phone/app': ({ fields }) => page('已打开另一个应用', `<p>${escaped(fields.address ?? '')}</p>`),
  'phone/statistics': () => ({}),
  'phone/share': () => ({}),
}
