import { randomUUID } from 'node:crypto'
import type { City } from '../city/city'

type Account = Record<string, string | number>

const weixin = (id: string, nickname: string): Account => ({
  openid: `open-${id}`,
  unionid: id,
  nickname,
  headimgurl: '',
  sex: 0,
  province: '',
  city: '',
  language: 'zh_CN',
})

const escaped = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

const page = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title}</title>
    <link rel="stylesheet" href="/site.css" />
  </head>
  <body><h1>${title}</h1>${body}</body>
</html>`

/** What the window that opened the page hears; an empty message for one who cancels. */
interface Choice {
  account?: Account
  fault?: string
}

/** A person chooses an account. Each "new" one the city has never seen. */
function chooser(title: string, city: City, accounts: Record<string, Account>) {
  const choices: [label: string, choice: Choice][] = [
    ...Object.entries(accounts).map(([label, account]): [string, Choice] => [label, { account }]),
    ['登录，但不提供账号信息', { account: {} }],
    ['登录失败', { fault: 'company' }],
    ['取消', {}],
  ]
  const buttons = choices.map(([label, choice]) => `<button data-choice="${escaped(JSON.stringify(choice))}">${label}</button>`)
  const tell = `for (const button of document.querySelectorAll('button')) button.onclick = () =>
    (opener ?? parent).postMessage(JSON.parse(button.dataset.choice), 'http://localhost:${city.port}')`
  return page(title, `<p>Morvane 申请使用您的账号</p>${buttons.join('')}<script>${tell}</script>`)
}

/** What the phone shows of other apps, by path. */
export const phonePages: Record<string, (city: City, given: URLSearchParams) => string> = {
  '/phone/accounts/weixin': city =>
    chooser('微信登录', city, { 禾音: weixin('wx-heyin', '禾音'), 新的微信账号: weixin(randomUUID(), '微风') }),
  '/phone/accounts/apple': city =>
    chooser('Apple 登录', city, {
      'heyin@quistel.example': { openid: 'apple-heyin' },
      '新的 Apple 账号': { openid: randomUUID() },
    }),
  '/phone/settings': () => page('设置', '<p>Morvane 的权限已全部打开。返回应用，再试一次。</p>'),
  '/phone/app': (_, given) => page('已打开另一个应用', `<p>${escaped(given.get('address') ?? '')}</p>`),
}
