import { reactive, ref, watch } from 'vue'
import { showFault } from '@/api/answers'
import { refreshProfile } from '@/api/profile'
import type { Options } from '@/api/requests'
import '@/areas/account/changes'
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
  showAuditor: !!read('jk_auditor'),
})

/**
 * State of the tab "我的": the stored values at once, then those of the server. Failed requests change nothing, and are reported
 * only while the tab is visible.
 */
export function useUserCentre(isSelected: () => boolean) {
  const inFront = useInFront()
  const isShown = () => isSelected() && inFront()
  const show = (fault: unknown) => void (isShown() && showFault(fault))
  const { get } = useServer()
  const ending = useUnmountSignal()
  const userInfo = ref(storedUser())
  const signed = ref(false)
  const orderCount = reactive({ unpay: 0, unshare: 0, unuse: 0, refund: 0 })
  const refreshing = ref(false)

  /** Refusals aren't shown. */
  const silent = { say: () => {} }
  const getPersonalAccount = (options: Options) => refreshCodes({ ...options, ...silent }, get)

  async function getPersonalBaseInfo(options: Options) {
    const { is_sign } = await refreshProfile({ ...options, ...silent }, get)
    signed.value = is_sign == 1
    if (read('jk_wallet')) getWalletInfo(options).catch(() => {})
  }

  async function getOrderCount(options: Options) {
    const orders = await get<OrderCounts>('my/order/orderList', { type: 1 }, options)
    const counts = orders?.type_info
    if (!Array.isArray(counts)) return
    const [unpay, unshare, unuse, refund] = counts
    Object.assign(orderCount, { unpay, unshare, unuse, refund })
  }

  let visit = new AbortController()
  watch(isShown, shows => {
    if (shows) return
    visit.abort()
    visit = new AbortController()
  })

  let loads = new AbortController()
  ending.addEventListener('abort', () => loads.abort())
  /** Whether the latest load brought everything. Then the next visit loads the profile alone. */
  let complete = false
  /** Whether a request of the latest load has failed. */
  let hasFailed = false

  /** Aborts the previous load, whose answers may be older than the user's latest change. */
  async function load(everything: boolean) {
    loads.abort()
    loads = new AbortController()
    const { signal } = loads
    const options = { signal }
    complete = false
    refreshing.value = everything
    userInfo.value = storedUser()
    const reported = (load: Promise<void>) =>
      load.catch(fault => {
        if (signal.aborted) return
        hasFailed = true
        show(fault)
      })
    hasFailed = false
    if (!everything) return reported(getPersonalBaseInfo(options))

    if (!read('shake')) ['shake', 'tinkle'].forEach(key => write(key, 'on'))
    await Promise.all([getPersonalAccount, getPersonalBaseInfo, getOrderCount].map(part => reported(part(options))))
    if (signal.aborted) return
    refreshing.value = false
    complete = !hasFailed
  }

  const init = (force = false) => load(force || !complete)
  onEvent('profileKnown', () => (userInfo.value = storedUser()))
  onEvent('pageflowrefresh', () => load(false))
  for (const event of ['ordersChanged', 'refreshOrderCount'] as const)
    onEvent(event, () => void getOrderCount({ signal: ending }).catch(() => {}))

  onNetwork(({ type }) => void (hasFailed && type !== 'none' && load(isShown())))

  // If created in the background, it only refreshes the stored profile, which other pages read.
  if (isShown()) init(true)
  else if (read('jk_user_token')) load(false)

  return {
    userInfo,
    signed,
    orderCount,
    refreshing,
    init,
    /** Aborted when the tab is left: what was tapped there then opens nothing any more. */
    visit: () => visit.signal,
  }
}
