import { quietly } from '@/api/answers'
import { NO_ANSWER, RequestFailure } from '@/api/server'
import type { checkUpdate } from '@/api/update'
import { useReading, useReturn } from './requests'

/** The tabs stand before this is loaded. */
const checkLater: typeof checkUpdate = async (...asked) => (await import('@/api/update')).checkUpdate(...asked)

/**
 * Asks once `reload` is called what the server publishes about versions and streams, and again if the answer gets lost. `known` runs
 * when it has come; a new version is offered over the calling page alone.
 */
export function useVersionCheck(known: () => void, check: typeof checkUpdate = checkLater) {
  const isInFront = useReturn()
  const answered = () => {
    known()
    return isInFront()
  }
  return useReading(async () => (await check(answered)) ?? quietly(new RequestFailure(NO_ANSWER)), false)
}
