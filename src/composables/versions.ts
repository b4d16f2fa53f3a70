import { failQuietly } from '@/api/answers'
import { NO_ANSWER, RequestFailure } from '@/api/server'
import type { checkUpdate } from '@/api/update'
import { useManualLoad, useWaitForFront } from './requests'

/** The code of the check is loaded on demand, after the tabs have been drawn. */
const checkLater: typeof checkUpdate = async (...input) => (await import('@/api/update')).checkUpdate(...input)

/**
 * Checks for a new version at `reload()`, and offers it while the calling page is in front. A lost answer is retried. The
 * answer, which also names the city's streams, is stored. `onStored` runs after that, and at once for an answer stored earlier.
 */
export function useVersionCheck(onStored: () => void, check: typeof checkUpdate = checkLater) {
  const waitForFront = useWaitForFront()
  onStored()
  const onAnswer = () => {
    onStored()
    return waitForFront()
  }
  return useManualLoad(async () => (await check(onAnswer)) ?? failQuietly(new RequestFailure(NO_ANSWER)), false)
}
