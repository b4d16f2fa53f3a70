import { onPaused, onResumed } from '@/platform/app'
import { onNetwork, networkState, type NetworkState } from '@/platform/network'

const HOUR = 3_600_000

/** Reloads a news list when the app returns after more than an hour in the background, as soon as there is a network. */
export function useRenewal(renew: () => unknown) {
  let leftAt = Date.now()
  let isDue = false

  function renewIfDue({ type }: NetworkState) {
    if (!isDue || type === 'none') return
    isDue = false
    renew()
  }

  onPaused(() => (leftAt = Date.now()))
  onResumed(async () => {
    isDue ||= Date.now() - leftAt > HOUR
    renewIfDue(await networkState())
  })
  onNetwork(renewIfDue)
}
