import { onPaused, onResumed } from '@/platform/app'

const HOUR = 3_600_000

/** For lists of news: who comes back to the app after more than an hour is to see today's, where they have been reading. */
export function useRenewal(renew: () => unknown) {
  let left = Date.now()
  onPaused(() => (left = Date.now()))
  onResumed(() => void (Date.now() - left > HOUR && renew()))
}
