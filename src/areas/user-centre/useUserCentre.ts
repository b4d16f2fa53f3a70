import { reactive, ref, watch } from 'vue'
import { showFault } from '@/api/answers'
import { refreshProfile } from '@/api/profile'
import type { Options } from '@/api/requests'
// Declares the event `pageflowrefresh`: a change of the profile has been saved.
import type {} from '@/areas/account/changes'
import { storedGender } from '@/areas/account/gender'
import { refreshCodes } from '@/areas/account/profile'
import type { OrderCounts } from '@/areas/orders/records'
import { getWalletInfo } from '@/areas/wallet/wallet'
import { useUnmountSignal, useServer } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import { onNetwork } from '@/platform/network'
import { useInFront } from '@/platform/pages'
import { has, read, write } from '@/platform/storage'

const storedUser = () => ({
  headImg: read('jk_headimgurl'),
  nickname: read('jk_nickname'),
  username: read('jk_username'),
  gender: storedGender(),
  score: read('jk_score'),
  coupons: read('jk_coupons_count'),
  identify: has('jk_certification') ? read('jk_certification') === '1' : undefined,
  showOldageCare: !!read('zhyl_attendant') && read('zhyl_attendant') === read('jk_user_id'),
  // Grid administrators, each of whom looks after a few streets of the city.
  showAuditor: !!read('jk_auditor'),
})

/**
 * State of the tab "我的": the stored values at once, then those of the server. Failed requests change nothing, and are reported
 * only while the tab is visible.
 */
export function useUserCentre(isSelected: () => boolean) {
  const inFront = useInFront()
  const isShown = () => isSelected() && inFront()
  const report = (fault: unknown) => void (isShown() && showFault(fault))
  const { get } = useServer()
  const unmountSignal = useUnmountSignal()
  const userInfo = ref(storedUser())
  /** Whether the resident has checked in today, for points. */
  const signed = ref(false)
  const orderCount = reactive({ unpay: 0, unshare: 0, unuse: 0, refund: 0 })
  const refreshing = ref(false)

  const withoutMessage = { say: () => {} }
  /** Loads the invitation codes and the linked accounts for water, gas and the housing fund. */
  const getPersonalAccount = (options: Options) => refreshCodes({ ...options, ...withoutMessage }, get)

  async function getPersonalBaseInfo(options: Options) {
    const { is_sign } = await refreshProfile({ ...options, ...withoutMessage }, get)
    signed.value = is_sign == 1
    if (read('jk_wallet')) getWalletInfo(options).catch(() => {})
  }

  async function getOrderCount(options: Options) {
    // The user centre sends `type` 1, lists of orders send 0.
    const orders = await get<OrderCounts>('my/order/orderList', { type: 1 }, options)
    const counts = orders?.type_info
    if (!Array.isArray(counts)) return
    const [unpay, unshare, unuse, refund] = counts
    Object.assign(orderCount, { unpay, unshare, unuse, refund })
  }

  let visit = new AbortController()
  watch(isShown, isVisible => {
    if (isVisible) return
    visit.abort()
    visit = new AbortController()
  })

  let latestLoad = new AbortController()
  unmountSignal.addEventListener('abort', () => latestLoad.abort())
  /** Whether the latest load has brought everything. In that case the next visit only loads the profile. */
  let isComplete = false
  /** Whether a request of the latest load has failed. */
  let hasFailed = false

  /** Aborts the previous load, whose answers may be older than the user's latest change. */
  async function load(what: 'everything' | 'profile') {
    latestLoad.abort()
    latestLoad = new AbortController()
    const { signal } = latestLoad
    const options = { signal }
    isComplete = false
    refreshing.value = what === 'everything'
    userInfo.value = storedUser()
    const reportFaultOf = (request: Promise<void>) =>
      request.catch(fault => {
        if (signal.aborted) return
        hasFailed = true
        report(fault)
      })
    hasFailed = false
    if (what === 'profile') return reportFaultOf(getPersonalBaseInfo(options))

    // Messages sound and vibrate until the resident switches that off.
    if (!read('shake')) ['shake', 'tinkle'].forEach(key => write(key, 'on'))
    await Promise.all([getPersonalAccount, getPersonalBaseInfo, getOrderCount].map(request => reportFaultOf(request(options))))
    if (signal.aborted) return
    refreshing.value = false
    isComplete = !hasFailed
  }

  const reload = () => load('everything')
  const init = (force = false) => load(force || !isComplete ? 'everything' : 'profile')
  onEvent('profileKnown', () => (userInfo.value = storedUser()))
  onEvent('pageflowrefresh', () => load('profile'))
  for (const event of ['ordersChanged', 'refreshOrderCount'] as const)
    onEvent(event, () => void getOrderCount({ signal: unmountSignal }).catch(() => {}))

  // Without a session this would open sign-in, which nobody has asked for.
  onNetwork(
    ({ type }) => void (hasFailed && type !== 'none' && read('jk_user_token') && load(isShown() ? 'everything' : 'profile')),
  )

  // A tab that is created in the background only refreshes the stored profile, which other pages read.
  if (isShown()) reload()
  else if (read('jk_user_token')) load('profile')

  return {
    userInfo,
    signed,
    orderCount,
    refreshing,
    reload,
    /** Loads everything, or only the profile if the latest load was complete. With `force` it always loads everything. */
    init,
    /** A signal for what a tap starts. It aborts when the user leaves the tab, so that no page opens afterwards. */
    visitSignal: () => visit.signal,
  }
}
