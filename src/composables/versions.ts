import { watch } from 'vue'
import { Refusal } from '@/api/answers'
import { checkUpdate } from '@/api/update'
import { useInFront } from '@/platform/pages'
import { useReading } from './requests'

/** A lost answer of which nobody is told: no tap has asked for it. */
const unheard = () => new Refusal('', () => {}, undefined, true)

/**
 * Asks once `reload` is called what the server publishes about versions and streams, and again if the answer gets lost. `known` runs
 * when it has come; a new version is offered over the calling page alone.
 */
export function useVersionCheck(known: () => void, check = checkUpdate) {
  const inFront = useInFront()
  const turn = () => inFront() || new Promise(resolve => watch(inFront, resolve, { once: true }))
  const answered = () => {
    known()
    return turn()
  }
  return useReading(async () => (await check(answered)) ?? Promise.reject(unheard()), false)
}
