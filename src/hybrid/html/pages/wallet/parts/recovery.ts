import { openWindow } from '@/api/opening/openers'
import { Recovery } from '@/areas/wallet/records'
import { wallet } from '@/areas/wallet/wallet'
import { useServer } from '@/composables/requests'
import { showAlert } from '@/platform/dialogs'
import { read } from '@/platform/storage'
import { useView } from '@/platform/views'

/** The requests that send and check a code, and the `source` for the next page, `verify_id_card`. */
const password = { send: 'forgotPayPass', check: 'my/wallet/checkVerify', nextSource: 1 }
const gesture = { send: 'gestureSend', check: 'my/wallet/gestureVerifyCode', nextSource: 2 }

const recoveries: Record<number, typeof password & { tip: string }> = {
  [Recovery.passwordForgotten]: { ...password, tip: '忘记支付密码需要短信验证' },
  [Recovery.gestureForgotten]: { ...gesture, tip: '忘记手势密码需要短信验证' },
  [Recovery.gestureLocked]: { ...gesture, tip: '解锁需要短信验证', nextSource: 3 },
  [Recovery.passwordLocked]: { ...password, tip: '解锁支付密码需要短信验证' },
}

/** The first step of recovering the payment password or gesture: a code is sent to the user's phone, and checked. */
export function useRecovery(source: number) {
  const { post } = useServer()
  const { close } = useView()
  const recovery = recoveries[source] ?? recoveries[Recovery.passwordForgotten]

  return {
    tip: recovery.tip,
    async sendCode() {
      await wallet.post(recovery.send, { mobile: read('jk_mobile') }, { say: showAlert })
      return true
    },
    async checkCode(verify: string) {
      await post(recovery.check, { mobile: read('jk_mobile'), verify }, { say: showAlert, walletRequest: true })
      return async () => {
        await openWindow('wallet/verify_id_card', {
          extras: { verifyCode: verify, source: recovery.nextSource },
          evenIfOpen: true,
        })
        close()
      }
    },
  }
}
