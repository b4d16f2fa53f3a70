import { getCurrentScope, inject, onScopeDispose, ref, watch, type MaybeRef, type Ref } from 'vue'
import { doubtOf, Refusal, report } from '@/api/answers'
import { hybrid, newer } from '@/api/requests'
import { onResumed } from '@/platform/app'
import { toast, toasted, wait } from '@/platform/dialogs'
import { onEvent } from '@/platform/events'
import { onNetwork } from '@/platform/network'
import { onBack, pageKey, useInFront, useIsSeen, viewKey } from '@/platform/pages'
import { pause } from '@/shared/times'

/**
 * What a page does with requests: it reads (`useReading`, `useLoaded`), and does what a tap asks for (`useTask`). Both speak, open and
 * close only while their page is in front, and never once their component has been unmounted.
 */

declare module '@/platform/events' {
  interface AppEvents {
    /** "重试" was tapped, or the page was pulled: all that has failed on it is asked for again. */
    triedAgain: undefined
  }
}

/** Aborted when the component that calls it ends. */
export function useEnding() {
  const ending = new AbortController()
  onScopeDispose(() => ending.abort())
  return ending.signal
}

const usePlace = () => inject(viewKey, undefined) ?? inject(pageKey, undefined)

/** `get` and `post` as the layer asks that the page belongs to. */
export const useServer = () => (inject(viewKey, undefined) ? hybrid : newer)

/**
 * Asks again for what has failed, while its page is in front: once the resident has proved who they are, by "重试", and, where only the
 * answer was missing, also when the network returns or the page comes to the front.
 */
export function useSecondTries(hasFailed: () => 'refused' | 'unanswered' | undefined, again: () => unknown) {
  const inFront = useInFront()
  // What the page itself asks for anew at that moment comes first.
  const anyway = () => setTimeout(() => inFront() && hasFailed() && again())
  const ifUnanswered = () => void (hasFailed() === 'unanswered' && anyway())
  for (const event of ['signedIn', 'walletUnlocked', 'chargeLinked', 'triedAgain'] as const) onEvent(event, anyway)
  onNetwork(({ type }) => type !== 'none' && ifUnanswered())
  onResumed(ifUnanswered)
  watch(inFront, ifUnanswered)
}

/**
 * Reads at `reload()`. Only the latest call's answer counts, and the signal ends requests that it has overtaken; a failed
 * reload keeps what is shown. The indicator shows while there is nothing else to show, and leaves the way back open; `false`: never.
 */
export function useReading<T>(load: (signal: AbortSignal) => Promise<T | undefined>, waiting: string | false = '') {
  const record = ref() as Ref<T | undefined>
  const loading = ref(false)
  const failed = ref(false)
  /** Why the server has refused, which another try may not change; '' if it hasn't. */
  const reason = ref('')
  let isUnanswered = false
  const place = usePlace()
  const ending = useEnding()
  const isSeen = useIsSeen()
  let latest: AbortController | undefined
  let indicator: { end(): void } | undefined
  const hide = () => indicator?.end()
  ending.addEventListener('abort', () => latest?.abort())

  async function reload() {
    latest?.abort()
    const { signal } = (latest = new AbortController())
    signal.addEventListener('abort', hide)
    loading.value = true
    if (waiting !== false && record.value === undefined) indicator = wait(waiting, { blocks: false, place })
    let refused = ''
    isUnanswered = false
    const answer = await load(signal).catch(fault => {
      isUnanswered = !!doubtOf(fault)
      if (fault instanceof Refusal && fault.answer) refused = fault.message
      if (!signal.aborted && isSeen()) report(fault)
    })
    if (signal.aborted) return
    hide()
    reason.value = refused
    loading.value = false
    failed.value = answer === undefined
    if (answer !== undefined) record.value = answer
  }
  useSecondTries(() => (!failed.value || loading.value ? undefined : isUnanswered ? 'unanswered' : 'refused'), reload)
  return { record, loading, failed, reason, reload }
}

/** The same, and reads as the page opens. */
export function useLoaded<T>(...reading: Parameters<typeof useReading<T>>) {
  const read = useReading<T>(...reading)
  read.reload()
  return read
}

/**
 * Reads again after a moment, and twice later, unless all is well by then: others may take their time with what this page waits
 * for.
 */
export function useAskingAgain(reload: () => Promise<unknown>, isWell: () => boolean) {
  const ending = useEnding()
  let asking = false
  return async () => {
    if (asking) return
    asking = true
    for (const rest of [1000, 5000, 30_000]) {
      await pause(rest)
      if (ending.aborted || isWell()) break
      await reload()
    }
    asking = false
  }
}

type Work<A extends unknown[]> = (...input: A) => Promise<unknown>

/**
 * What a tap starts. A second tap while it runs is ignored, and its page is covered until it has ended; with `false` it isn't. What was
 * sent runs on when its page has gone. A function that the task returns runs once it has ended and the page is in front.
 */
export function useTask<A extends unknown[]>(task: Work<A>, waiting: MaybeRef<string> | false = '') {
  const place = usePlace()
  return useWork(task, () => (waiting === false ? undefined : wait(waiting, { place })))
}

/**
 * The same for what nobody may miss the end of: payments, orders, bookings, refunds, passwords, certification, publication. It covers
 * everything, and the back key waits too.
 */
export function useHeldTask<A extends unknown[]>(task: Work<A>, waiting: MaybeRef<string> = '') {
  let isHeld = false
  onBack(() => isHeld)
  return useWork(task, () => {
    const { end } = wait(waiting)
    isHeld = true
    return {
      end() {
        isHeld = false
        end()
      },
    }
  })
}

function useWork<A extends unknown[]>(task: Work<A>, show: () => { end(): void } | undefined) {
  const running = ref(false)
  const ending = useEnding()
  const isInFront = useReturn()

  async function watched(asked: Promise<unknown>) {
    const indicator = show()
    const hide = () => indicator?.end()
    ending.addEventListener('abort', hide)
    return asked.finally(hide)
  }

  async function run(...input: A) {
    if (running.value || ending.aborted) return
    running.value = true
    try {
      const lastWord = await watched(task(...input))
      if (typeof lastWord === 'function' && !ending.aborted) {
        await isInFront()
        const before = toasted.value
        const said = lastWord()
        // Nobody has to wait for a toast.
        if (toasted.value === before) await said
      }
    } catch (fault) {
      if (!ending.aborted) isInFront().then(() => report(fault))
    }
    running.value = false
  }
  return { run, running }
}

/** Settles once the page that calls it is in front, and never after its end. */
export function useReturn() {
  const scope = getCurrentScope()!
  const inFront = useInFront()
  return async () => {
    while (!inFront()) await new Promise(resolve => scope.run(() => watch(inFront, resolve, { once: true })))
  }
}

/** The checks of a form in their order: the first that fails is told, and nothing is sent. */
export function checksPass(faults: (string | false | undefined)[], tell: (text: string) => unknown = toast) {
  const fault = faults.find(Boolean)
  if (fault) tell(fault)
  return !fault
}
