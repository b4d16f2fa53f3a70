import { quietly } from '@/api/answers'
import { NO_ANSWER, RequestFailure } from '@/api/server'
import type { checkUpdate } from '@/api/update'
import { useReading, useReturn } from './requests'

/** Loaded on demand, after the tabs have been drawn. */
const checkLater: typeof checkUpdate = async (...asked) => (await import('@/api/update')).checkUpdate(...asked)

/**
 * Checks for a new version at `reload()`, and offers it while the calling page is in front. A lost answer is retried. `known` runs
 * when the answer has been stored.
 */
export function useVersionCheck(known: () => void, check: typeof checkUpdate = checkLater) {
  const isInFront = useReturn()
  const answered = () => {
    known()
    return isInFront()
  }
  return useReading(async () => (await check(answered)) ?? quietly(new RequestFailure(NO_ANSWER)), false)
}
