import type { ApiResponse } from '@/api/records'
import type { SignedIn } from './records'
import { refused, useTask } from '@/components/requests'
import { alert, userOf } from './steps'
import { myAjax } from '@/api/getApiToken'
import { enterApp, getNoticeEnableStatus, registerDevice, storeCoupons, storePortrait, storeSession } from './login'

/** Signs in by password and enters the app. An unknown account gets the phone field back. */
export const useSignIn = (focusPhone: () => void) =>
  useTask(async (username: string, password: string) => {
    const known = await myAjax('login/front_user/checkUserIsExist', 'post', { username })
    if (!known) return
    if (!known.success) return refused(known, '该用户名不存在,请重新输入', text => alert(text).then(focusPhone))

    const answer = await myAjax<ApiResponse<SignedIn>>('login/front_user/login', 'post', { username, password })
    const user = userOf(answer, '账号密码有误，请重新输入')
    if (user) await enter(user)
  })

function enter(user: SignedIn) {
  storePortrait(user)
  storeCoupons(user)
  storeSession(user)
  getNoticeEnableStatus()
  registerDevice(user.uid)
  return enterApp()
}
