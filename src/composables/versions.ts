import { watch } from 'vue'
import { quietly } from '@/api/answers'
import { NO_ANSWER, RequestFailure } from '@/api/server'
import type { checkUpdate } from '@/api/update'
import { useInFront } from '@/platform/pages'
import { useReading } from './requests'

/** The tabs stand before this is loaded. */
const checkLater: typeof checkUpdate = async (...asked) => (await import('@/api/update')).checkUpdate(...asked)

/**
 * Asks once `reload` is called what the server publishes about versions and streams, and again if the answer gets lost. `known` runs
 * when it has come; a new version is offered over the calling page alone.
 */
export function useVersionCheck(known: () => void, check: typeof checkUpdate = checkLater) {
  const inFront = useInFront()
  const turn = () => inFront() || new Promise(resolve => watch(inFront, resolve, { once: true }))
  const answered = () => {
    known()
    return turn()
  }
  return useReading(async () => (await check(answered)) ?? quietly(new RequestFailure(NO_ANSWER)), false)
}
