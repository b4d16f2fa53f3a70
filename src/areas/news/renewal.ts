import { onPaused, onResumed } from '@/platform/app'
import { onNetwork, state, type NetworkState } from '@/platform/network'

const HOUR = 3_600_000

/**
 * For lists of news: who comes back to the app after more than an hour is to see today's, where they have been reading; with a
 * phone that wakes without a network, as soon as it has one.
 */
export function useRenewal(renew: () => unknown) {
  let left = Date.now()
  let isDue = false

  function renewIfDue({ type }: NetworkState) {
    if (!isDue || type === 'none') return
    isDue = false
    renew()
  }

  onPaused(() => (left = Date.now()))
  onResumed(async () => {
    isDue ||= Date.now() - left > HOUR
    renewIfDue(await state())
  })
  onNetwork(renewIfDue)
}
