import { openWindow } from '@/api/opening/openers'
import { useServer, useTask } from '@/composables/requests'
import { signIn, type OutsideAccount, type Service } from '@/platform/companies/accounts'
import { showAlert } from '@/platform/dialogs'
import { PhoneError } from '@/platform/errors'
import { countUse } from '@/platform/companies/statistics'
import { enterApp, enterSignedOut, getNoticeEnableStatus, registerDevice, storeInvitation, storeSession } from './login'
import type { SignedIn } from './records'
import { userinfo } from './steps'

const countedNames = { weixin: '微信登录', apple: '苹果登录' }
const messages: Record<string, string> = { unavailable: '无效的登录认证通道！', account: '获取用户信息失败！' }

/** Signs in with WeChat or Apple. If no resident is linked, WeChat users bind a phone number, and Apple users go on as guests. */
export function useOutsideSignIn() {
  const { post } = useServer()
  const proceed = useTask(async (service: Service, account: OutsideAccount) => {
    // Signs in, unless no resident is linked to the account.
    const user = await userinfo(post, service, account, '请求失败，请稍后重试')
    if (user === 'first') return () => (service === 'weixin' ? bindPhone(account) : enterSignedOut())
    return () => enter(user)
  })

  return async function login(id: Service) {
    countUse('login', { type: countedNames[id] })
    try {
      const account = await signIn(id)
      if (account) await proceed.run(id, account)
    } catch (fault) {
      const code = fault instanceof PhoneError ? fault.code : ''
      showAlert(messages[code] ?? '登录认证失败！', { title: '登录失败' })
    }
  }
}

function enter(user: SignedIn) {
  storeSession(user)
  storeInvitation(user)
  // Stores whether notices about deals are muted.
  getNoticeEnableStatus()
  registerDevice(user.uid)
  return enterApp()
}

const bindPhone = (account: OutsideAccount) =>
  openWindow('login/bind_mobile', { name: 'bind_mobile.html', evenIfOpen: true, extras: { ...account, loginType: 'weixin' } })
