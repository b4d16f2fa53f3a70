import { computed, onScopeDispose, ref } from 'vue'
import { Refusal } from '@/api/answers'
import { $api } from '@/api/http'
import { useLoaded } from '@/composables/requests'
import { onResumed } from '@/platform/app'
import { onNetwork } from '@/platform/network'
import { onReturned } from '@/platform/pages'
import { networkTime } from '@/settings'
import { serverTime } from '@/shared/times'
import { textOf } from '@/shared/texts'

interface NetworkTime {
  /** "2026-03-05 09:30:00" */
  sysTime2?: string
  error_msg?: string
}

/** The phone's clock, which ticks every second. */
export function useNow() {
  const now = ref(Date.now())
  const ticking = setInterval(() => (now.value = Date.now()), 1000)
  onScopeDispose(() => clearInterval(ticking))
  return now
}

/**
 * How long a visit has run, in seconds. The network tells the time, for the phone's clock may be wrong; it only counts on from
 * there, also while the phone sleeps.
 */
export function useServiceTimer(start_time?: string) {
  const start = serverTime(start_time).getTime()
  const now = useNow()

  /** When the visit began, by the phone's clock. */
  const { record: begun, reload } = useLoaded(async signal => {
    if (!start) return 0
    const { sysTime2, error_msg } = await $api.get<NetworkTime>(
      networkTime,
      {},
      { thirdRequest: true, tokenRequest: false, signal },
    )
    const time = serverTime(sysTime2).getTime()
    if (!time) throw new Refusal(textOf(error_msg) || '获取服务器时间出错')
    now.value = Date.now()
    return now.value - (time - start)
  }, false)

  onReturned(reload)
  onResumed(reload)
  onNetwork(({ type }) => void (type !== 'none' && begun.value === undefined && reload()))

  return {
    /** Below 0 while the visit lies ahead of the network's time. */
    serviceTime: computed(() => (begun.value ? Math.floor((now.value - begun.value) / 1000) : 0)),
    isKnown: computed(() => begun.value !== undefined),
    getServerTime: reload,
  }
}
