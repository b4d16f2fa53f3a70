import { computed, onScopeDispose, ref, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { networkTime } from '@/api/networkTime'
import { onResumed } from '@/platform/app'
import { onNetwork } from '@/platform/network'
import { onReturned } from '@/platform/pages'
import { serverTime } from '@/shared/times'
import { useReading } from './requests'

/** The phone's clock, which ticks every second. */
export function useNow() {
  const now = ref(Date.now())
  const ticking = setInterval(() => (now.value = Date.now()), 1000)
  onScopeDispose(() => clearInterval(ticking))
  return now
}

/** What a server has begun, and perhaps ended: "2026-03-05 09:30:00". */
interface Service {
  start_time?: string | null
  end_time?: string | null
}

/**
 * How long a service has run, in seconds: a home visit, a charging session. While it runs the network tells the time, and the
 * phone's clock only counts on from there, also while the phone sleeps. One that has ended stands still.
 */
export function useServiceTimer(service: MaybeRefOrGetter<Service | undefined>) {
  const now = useNow()
  const start = computed(() => serverTime(toValue(service)?.start_time).getTime() || 0)
  const end = computed(() => serverTime(toValue(service)?.end_time).getTime() || 0)
  const runs = computed(() => !!start.value && !end.value)

  /** By how much the phone's clock is slow, in ms. */
  const { record: behind, reload } = useReading(async signal => {
    const time = await networkTime(signal)
    now.value = Date.now()
    return time - now.value
  }, false)
  const getServerTime = async () => void (runs.value && (await reload()))

  watch(start, getServerTime, { immediate: true })
  onReturned(getServerTime)
  onResumed(getServerTime)
  onNetwork(({ type }) => void (type !== 'none' && behind.value === undefined && getServerTime()))

  const isKnown = computed(() => !runs.value || behind.value !== undefined)
  return {
    /** Below 0 while the start lies ahead. Until the network's time `isKnown`, the phone's clock stands in. */
    serviceTime: computed(() => {
      if (!start.value) return 0
      return Math.floor(((end.value || now.value + (behind.value ?? 0)) - start.value) / 1000)
    }),
    isKnown,
    /** Asks the network anew. */
    getServerTime,
  }
}
