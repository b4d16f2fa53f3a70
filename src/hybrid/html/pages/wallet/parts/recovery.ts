import { openWindow } from '@/api/opening/openers'
import { wallet } from '@/areas/wallet/wallet'
import { useServer } from '@/composables/requests'
import { showAlert } from '@/platform/dialogs'
import { read } from '@/platform/storage'
import { useView } from '@/platform/views'

/** By `source`: the requests that send and check a code, and the `source` of `verify_id_card`, which comes next. */
const password = { send: 'forgotPayPass', check: 'my/wallet/checkVerify', next: 1 }
const gesture = { send: 'gestureSend', check: 'my/wallet/gestureVerifyCode', next: 2 }
const roads: Record<number, typeof password & { tip: string }> = {
  2: { ...password, tip: '忘记支付密码需要短信验证' },
  3: { ...gesture, tip: '忘记手势密码需要短信验证' },
  4: { ...gesture, tip: '解锁需要短信验证', next: 3 },
  6: { ...password, tip: '解锁支付密码需要短信验证' },
}

/** The first step of recovering the payment password or gesture. A code is sent to the user's phone as the page opens. */
export function useRecovery(source: number) {
  const { post } = useServer()
  const { close } = useView()
  const road = roads[source] ?? roads[2]

  return {
    tip: road.tip,
    async send() {
      await wallet.post(road.send, { mobile: read('jk_mobile') }, { say: showAlert })
      return true
    },
    async check(verify: string) {
      await post(road.check, { mobile: read('jk_mobile'), verify }, { say: showAlert, walletRequest: true })
      return async () => {
        await openWindow('wallet/verify_id_card', { extras: { verifyCode: verify, source: road.next }, fresh: true })
        close()
      }
    },
  }
}
