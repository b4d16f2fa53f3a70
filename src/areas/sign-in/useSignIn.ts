import { useServer, useTask } from '@/composables/requests'
import { enterApp, getNoticeEnableStatus, registerDevice, storeCoupons, storePortrait, storeSession } from './login'
import type { SignedIn } from './records'
import { alert, signInOptions, guestOptions } from './steps'

/** Signs in by password and enters the app. If the user name is unknown, calls `focusPhone`. */
export function useSignIn(focusPhone: () => void) {
  const { post } = useServer()
  const unknownName = { otherwise: '该用户名不存在,请重新输入', say: (text: string) => alert(text).then(focusPhone) }
  const wrongPassword = { otherwise: '账号密码有误，请重新输入', say: alert }
  return useTask(async (username: string, password: string) => {
    await post('login/front_user/checkUserIsExist', { username }, { ...guestOptions, ...unknownName })
    const user = await post<SignedIn>('login/front_user/login', { username, password }, { ...signInOptions, ...wrongPassword })
    return () => enter(user)
  })
}

function enter(user: SignedIn) {
  storeSession(user)
  storePortrait(user)
  storeCoupons(user)
  // Stores whether notices about deals are muted.
  getNoticeEnableStatus()
  registerDevice(user.uid)
  return enterApp()
}
