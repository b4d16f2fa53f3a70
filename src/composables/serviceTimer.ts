import { computed, onScopeDispose, ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { networkTime } from '@/api/networkTime'
import { onResumed } from '@/platform/app'
import { onNetwork } from '@/platform/network'
import { onReturned } from '@/platform/pages'
import { serverTime } from '@/shared/times'
import { useManualLoad } from './requests'

/** The phone's clock, which ticks every second. */
export function useNow() {
  const now = ref(Date.now())
  const timer = setInterval(() => (now.value = Date.now()), 1000)
  onScopeDispose(() => clearInterval(timer))
  return now
}

/** Start and end as the server sends them: "2026-03-05 09:30:00". */
interface Service {
  start_time?: string | null
  end_time?: string | null
}

/**
 * Seconds that a home visit or a charging session has lasted. The start is compared with the network's time, because the phone's
 * clock may be wrong. After the end the timer stands still.
 */
export function useServiceTimer(service: MaybeRefOrGetter<Service | undefined>) {
  const now = useNow()
  const start = computed(() => serverTime(toValue(service)?.start_time).getTime() || 0)
  const end = computed(() => serverTime(toValue(service)?.end_time).getTime() || 0)
  const isRunning = computed(() => !!start.value && !end.value)

  /** `offset` is the network's time minus the phone's, in ms. */
  const { record: offset, reload } = useManualLoad(async signal => {
    const time = await networkTime(signal)
    now.value = Date.now()
    return time - now.value
  }, false)
  const getServerTime = async () => void (isRunning.value && (await reload()))

  watch(start, getServerTime, { immediate: true })
  onReturned(getServerTime)
  onResumed(getServerTime)
  onNetwork(({ type }) => void (type !== 'none' && offset.value === undefined && getServerTime()))

  const isKnown = computed(() => !isRunning.value || offset.value !== undefined)
  return {
    /** Negative before the start. Based on the phone's clock until the network's time `isKnown`. */
    serviceTime: computed(() => {
      if (!start.value) return 0
      return Math.floor(((end.value || now.value + (offset.value ?? 0)) - start.value) / 1000)
    }),
    isKnown,
    /** Loads the network's time again. */
    getServerTime,
  }
}
