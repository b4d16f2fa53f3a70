import { useServer, useTask } from '@/composables/requests'
import { enterApp, getNoticeEnableStatus, registerDevice, storeCoupons, storePortrait, storeSession } from './login'
import type { SignedIn } from './records'
import { alert, beginsSession, signedOut } from './steps'

/** Signs in by password and enters the app. After an unknown name, focuses the phone field again. */
export function useSignIn(focusPhone: () => void) {
  const { post } = useServer()
  const unknown = { otherwise: '该用户名不存在,请重新输入', say: (text: string) => alert(text).then(focusPhone) }
  const refused = { otherwise: '账号密码有误，请重新输入', say: alert }
  return useTask(async (username: string, password: string) => {
    await post('login/front_user/checkUserIsExist', { username }, { ...signedOut, ...unknown })
    const user = await post<SignedIn>('login/front_user/login', { username, password }, { ...beginsSession, ...refused })
    return () => enter(user)
  })
}

function enter(user: SignedIn) {
  storeSession(user)
  storePortrait(user)
  storeCoupons(user)
  getNoticeEnableStatus()
  registerDevice(user.uid)
  return enterApp()
}
