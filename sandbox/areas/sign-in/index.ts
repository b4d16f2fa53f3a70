import type { Area } from '../../city/areas'
import { driverId } from '../../city/frame'
import { heyin } from '../../city/residents'
import { login } from './login'
import { outsideAccounts } from './outsideAccounts'
import { partnerApps } from './partners'

declare module '../../city/residents' {
  interface Resident {
    password: string
    /** Id of the linked WeChat account. */
    weixin?: string
    /** Id of the linked Apple account. */
    apple?: string
  }
}

const agreement = (what: string) =>
  `${what}说明您在使用Morvane时我们如何为您服务、您需要遵守什么。这是一座虚构城市的示例文本，正式文本由城市服务中心发布。`

export default {
  main: { ...login, ...partnerApps },
  outside: outsideAccounts,
  pages: {
    'protocol.html': { title: '用户协议', text: agreement('本协议') },
    'private.html': { title: '隐私政策', text: agreement('本政策') },
  },
  // `as: ''` opens a page while nobody is signed in.
  openings: {
    ...Object.fromEntries(['login', 'registe', 'forget_pwd'].map(name => [`/hybrid/html/pages/login/${name}`, { as: '' }])),
    '/hybrid/html/pages/login/edit_newpwd': { as: '', given: { telphone: '13800000002' } },
    '/hybrid/html/pages/login/bind_mobile': { as: '', given: { loginType: 'apple', openid: 'apple-new' } },
    '/hybrid/html/pages/login/authorize': { given: { appId: 'library' } },
    ...Object.fromEntries(['Login', 'Registe', 'ForgetPwd'].map(name => [`/pages/login/${name}`, { as: '' }])),
    '/pages/login/EditNewPwd': { as: '', given: { telphone: '13800000002' } },
    '/pages/login/BindMobile': { as: '', given: { openid: 'open-new', unionid: 'new', nickname: '微风' } },
  },
  controls: {
    /** Creates a resident with the initial data of the one named by `like`, and signs them in. */
    newcomer({ city, fields }) {
      const resident = city.moveIn(undefined, fields.like)
      const { number, password, id } = resident
      const signedIn = { username: number, password, uid: id, user_token: city.signIn(resident) }
      // This resident's initial data include an account at the charging operator.
      const driver = fields.like === heyin && {
        [id]: { e_user_id: driverId(resident), e_user_token: city.signInToCharging(resident) },
      }
      return { ...signedIn, e_user_account: JSON.stringify(driver || {}) }
    },
    /** Lets the sign-ins of `username` and the SMS codes sent to that number expire. */
    expire({ city, fields }) {
      city.endSessions(fields.username)
      city.codes.end(fields.username)
    },
  },
  resident: ({ number }) => ({
    password: 'city2026',
    ...(number === heyin && { weixin: 'wx-heyin', apple: 'apple-heyin' }),
  }),
} satisfies Area
