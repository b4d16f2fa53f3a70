import { nextTick } from 'vue'
import { report } from '@/api/answers'
import { certificationState, storeCertification } from '@/api/certification'
import { askToCertify, CERTIFICATION, checkCertificate } from '@/api/gates'
import { openHosted, openWindow } from '@/api/opening'
import { ask, during, tell, toast } from '@/platform/dialogs'
import { fire } from '@/platform/events'
import { askBack } from '@/platform/pages'
import { read } from '@/platform/storage'
import { top } from '@/platform/views'
import { isNumber } from '@/shared/texts'
import { askProfile, ownPhone } from './profile'

/**
 * Whether a feature is free for this user, who must be certified. `records`: the feature shows what offices know of a person,
 * so it wants the newest state and a phone number too, and its page goes when the user declines. `lookUps`: the same without a
 * phone number. `pay`: orders and the mall. `open`: entries of menus, which say nothing of the feature.
 */
export async function certification(what: string, form: 'pay' | 'open' | 'records' | 'lookUps' = 'records') {
  if (form === 'open') return checkCertificate()
  if (form === 'records' || form === 'lookUps') return mayReadRecords(what, form === 'records')
  const page = top()
  if ((await during(certificationState()).catch(() => {})) === '1') return true
  if (top() === page && (await askToCertify(`您尚未进行实名认证，无法${what}`))) openHosted(CERTIFICATION)
  return false
}

async function mayReadRecords(what: string, needsPhone: boolean) {
  if (read('jk_certification') === '1' && (!needsPhone || ownPhone())) return true
  // A page may ask as it is being made, and shows right after.
  await nextTick()
  const page = top()
  const refuse = (reason: string) => tell(reason, { title: '错误' }).then(askBack)
  const answer = await askProfile({ say: refuse }).catch(fault => void (top() === page && report(fault)))
  // Who has left meanwhile is asked nothing about a page that has ended.
  if (!answer || top() !== page) return false
  storeCertification(answer)
  fire('my/my', 'refreshPage')

  const state = String(answer.certification)
  const hasPhone = isNumber(answer.data?.mobile)
  if (state === '1' && (!needsPhone || hasPhone)) return true
  const wish = wishes[state]
  if (!wish) toast(answer.error_msg || '接口请求异常')
  else if (await wish(what)) {
    await openWindow(hasPhone ? CERTIFICATION : '/hybrid/html/pages/my/user-4-1')
    page?.close()
  } else askBack()
  return false
}

/** By the state of the certification: whether the user goes on to what is missing. */
const wishes: Record<string, (what: string) => Promise<boolean>> = {
  '-1': what => askToCertify(`您尚未进行实名认证，无法进行${what}`),
  0: () => tell('您的实名认证正在审核中，请耐心等待。', { title: '实名认证' }).then(() => false),
  1: () => ask('您尚未绑定手机号，暂时无法使用该功能。', { title: '手机号绑定', yes: '立即绑定', no: '稍后绑定' }),
  2: () => askToCertify('您的实名认证未通过，请重新认证。'),
}
