import { randomUUID } from 'node:crypto'
import type { Area } from '../../city/areas'
import { escaped, page } from '../../outside/phone'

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

/** What the window that opened the page hears; an empty message for one who cancels. */
interface Choice {
  account?: Account
  fault?: string
}

/** A person chooses an account. Each "new" one the city has never seen. */
function chooser(title: string, accounts: Record<string, Account>) {
  const choices: [label: string, choice: Choice][] = [
    ...Object.entries(accounts).map(([label, account]): [string, Choice] => [label, { account }]),
    ['登录，但不提供账号信息', { account: {} }],
    ['登录失败', { fault: 'company' }],
    ['取消', {}],
  ]
  const buttons = choices.map(([label, choice]) => `<button data-choice="${escaped(JSON.stringify(choice))}">${label}</button>`)
  const tell = `for (const button of document.querySelectorAll('button')) button.onclick = () =>
    (opener ?? parent).postMessage(JSON.parse(button.dataset.choice), 'http://localhost:PORT')`
  return page(title, `<p>Morvane 申请使用您的账号</p>${buttons.join('')}<script>${tell}</script>`)
}

export const outsideAccounts: Area['outside'] = {
  'phone/accounts/weixin': () =>
    chooser('微信登录', { 禾音: weixin('wx-heyin', '禾音'), 新的微信账号: weixin(randomUUID(), '微风') }),
  'phone/accounts/apple': () =>
    chooser('Apple 登录', {
      'heyin@quistel.example': { openid: 'apple-heyin' },
      '新的 Apple 账号': { openid: randomUUID() },
    }),
}
