import { reactive, ref } from 'vue'
import { report } from '@/api/answers'
import type { ApiRequestOptions } from '@/api/http'
import { refreshProfile } from '@/api/profile'
import '@/areas/account/changes'
import { storedGender } from '@/areas/account/gender'
import { refreshCodes } from '@/areas/account/profile'
import type { OrderCounts } from '@/areas/orders/records'
import { getWalletInfo } from '@/areas/wallet/wallet'
import { useEnding, useServer } from '@/composables/requests'
import { onEvent } from '@/platform/events'
import { onNetwork } from '@/platform/network'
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
 * What "我的" shows: at once what the store knows, then what the server says. A load that fails changes nothing, and tells so
 * only while the tab shows: over another nobody has asked.
 */
export function useUserCentre(isShown: () => boolean) {
  const tell = (fault: unknown) => void (isShown() && report(fault))
  const { get } = useServer()
  const ending = useEnding()
  const userInfo = ref(storedUser())
  const signed = ref(false)
  const orderCount = reactive({ unpay: 0, unshare: 0, unuse: 0, refund: 0 })
  const refreshing = ref(false)

  /** A refusal says nothing that the user has to know. */
  const silent = { say: () => {} }
  const getPersonalAccount = (options: ApiRequestOptions) => refreshCodes({ ...options, ...silent }, get)

  async function getPersonalBaseInfo(options: ApiRequestOptions) {
    const { is_sign } = await refreshProfile({ ...options, ...silent }, get)
    signed.value = is_sign == 1
    if (read('jk_wallet')) getWalletInfo({ ...options, quiet: true }).catch(() => {})
  }

  async function getOrderCount(options: ApiRequestOptions) {
    const orders = await get<OrderCounts>('my/order/orderList', { type: 1 }, { ...options })
    const counts = orders?.type_info
    if (!Array.isArray(counts)) return
    const [unpay, unshare, unuse, refund] = counts
    Object.assign(orderCount, { unpay, unshare, unuse, refund })
  }

  let loads = new AbortController()
  ending.addEventListener('abort', () => loads.abort())
  /** Visits take turns: after one that loaded everything, the next asks for the profile alone. */
  let complete = false
  /** Something got lost. */
  let lacks = false

  /** Overtakes loads that are still under way: their answers may be older than what the user has just changed. */
  async function load(everything: boolean) {
    loads.abort()
    loads = new AbortController()
    const { signal } = loads
    const options = { signal, quiet: !isShown() }
    complete = false
    refreshing.value = everything
    userInfo.value = storedUser()
    const told = (load: Promise<void>) =>
      load.catch(fault => {
        if (signal.aborted) return
        lacks = true
        tell(fault)
      })
    lacks = false
    if (!everything) return told(getPersonalBaseInfo(options))

    if (!read('shake')) ['shake', 'tinkle'].forEach(key => write(key, 'on'))
    await Promise.all([getPersonalAccount, getPersonalBaseInfo, getOrderCount].map(part => told(part(options))))
    if (signal.aborted) return
    refreshing.value = false
    complete = !lacks
  }

  const init = (force = false) => load(force || !complete)
  onEvent('profileKnown', () => (userInfo.value = storedUser()))
  onEvent('pageflowrefresh', () => load(false))
  for (const event of ['ordersChanged', 'refreshOrderCount'] as const)
    onEvent(event, () => void getOrderCount({ signal: ending, quiet: true }).catch(() => {}))

  onNetwork(({ type }) => void (lacks && type !== 'none' && load(isShown())))

  // Made in the background, it only brings the profile that other pages read up to date.
  if (isShown()) init(true)
  else if (read('jk_user_token')) load(false)

  return { userInfo, signed, orderCount, refreshing, init }
}
