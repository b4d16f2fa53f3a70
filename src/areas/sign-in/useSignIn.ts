import { accepted } from '@/api/answers'
import { myAjax } from '@/api/hybridClient'
import type { ApiResponse } from '@/api/records'
import { useTask } from '@/composables/requests'
import { enterApp, getNoticeEnableStatus, registerDevice, storeCoupons, storePortrait, storeSession } from './login'
import type { SignedIn } from './records'
import { alert, userOf } from './steps'

/** Signs in by password and enters the app. An unknown account gets the phone field back. */
export const useSignIn = (focusPhone: () => void) =>
  useTask(async (username: string, password: string) => {
    const known = await myAjax('login/front_user/checkUserIsExist', 'post', { username })
    accepted(known, { otherwise: '该用户名不存在,请重新输入', say: text => alert(text).then(focusPhone) })
    const answer = await myAjax<ApiResponse<SignedIn>>('login/front_user/login', 'post', { username, password })
    const user = userOf(answer, '账号密码有误，请重新输入')
    return () => enter(user)
  })

function enter(user: SignedIn) {
  storeSession(user)
  storePortrait(user)
  storeCoupons(user)
  getNoticeEnableStatus()
  registerDevice(user.uid)
  return enterApp()
}
