import { randomUUID } from 'node:crypto'
import type { Area } from '../../city/areas'
import { choicePage } from '../../outside/page'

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

/** What a button of the page tells the app. Nothing if the user cancels. */
interface Choice {
  account?: Account
  /** Code of an error. */
  fault?: string
}

/** A page to choose an account. Those called "新的" aren't linked to any resident. */
function chooser(title: string, accounts: Record<string, Account>) {
  const choices: Record<string, Choice> = {
    ...Object.fromEntries(Object.entries(accounts).map(([label, account]) => [label, { account }])),
    '登录，但不提供账号信息': { account: {} },
    登录失败: { fault: 'company' },
    取消: {},
  }
  return choicePage(title, 'Morvane 申请使用您的账号', choices)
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
