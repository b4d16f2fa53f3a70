import { computed, getCurrentScope, inject, onScopeDispose, ref, watch, type MaybeRef, type Ref } from 'vue'
import { isRetried, Refusal, showFault } from '@/api/answers'
import { hybrid, newer } from '@/api/requests'
import { onResumed } from '@/platform/app'
import { toast, currentToast, wait } from '@/platform/dialogs'
import { onEvent } from '@/platform/events'
import { onNetwork } from '@/platform/network'
import { onBack, pageKey, useInFront, viewKey } from '@/platform/pages'
import { pause } from '@/shared/times'

/**
 * How pages use requests. `useManualLoad` and `useLoaded` load data, `useTask` and `useHeldTask` run what a tap starts. They show messages
 * and open or close pages only while their own page is in front, and never after their component has been unmounted.
 */

declare module '@/platform/events' {
  interface AppEvents {
    /** The user has tapped "重试" or pulled the page down: everything that has failed on it is retried. */
    triedAgain: undefined
  }
}

/** Aborted when the calling component is unmounted. */
export function useUnmountSignal() {
  const ending = new AbortController()
  onScopeDispose(() => ending.abort())
  return ending.signal
}

const useViewOrPage = () => inject(viewKey, undefined) ?? inject(pageKey, undefined)

/** The client, with `get` and `post`, for the layer that the calling page belongs to. */
export const useServer = () => (inject(viewKey, undefined) ? hybrid : newer)

export type Failure = 'refused' | 'unanswered'

/**
 * Retries a failed request while its page is in front: once the resident has signed in, unlocked the wallet or linked the charging
 * account, and when the user retries anything on the page. A request without an answer is also retried when the network returns, and
 * when the page comes to the front.
 */
export function useRetries(failure: () => Failure | undefined, retry: () => unknown) {
  const inFront = useInFront()
  /** The resident has signed in, unlocked the wallet or linked the account while another page covered this one. */
  let isDue = false
  function retryIfInFront() {
    if (!inFront()) return
    isDue = false
    if (failure()) retry()
  }
  // Later, because the page itself may reload on the same event.
  const retryLater = () => setTimeout(retryIfInFront)
  const retryUnanswered = () => void ((isDue || failure() === 'unanswered') && retryLater())
  function retryAfterSignIn() {
    isDue = true
    retryLater()
  }
  for (const event of ['signedIn', 'walletUnlocked', 'chargeLinked'] as const) onEvent(event, retryAfterSignIn)
  onEvent('triedAgain', retryLater)
  onNetwork(({ type }) => type !== 'none' && retryUnanswered())
  onResumed(retryUnanswered)
  watch(inFront, retryUnanswered)
}

/** The toast that the latest task has ended with, such as "地址保存成功". */
let outcome: typeof currentToast.value

/**
 * Shows why data couldn't be loaded. While the page keeps its earlier data, a missing answer doesn't replace the outcome of a task:
 * the resident would save the address again.
 */
export function showLoadFault(fault: unknown, keepsData: boolean) {
  const showsOutcome = !!currentToast.value && currentToast.value === outcome
  if (!(showsOutcome && keepsData && isRetried(fault))) showFault(fault)
}

/**
 * Loads data at each `reload()`. A newer call aborts the `signal` of the one before, and both settle once the newer one has ended. A
 * failed reload keeps the earlier data. The waiting indicator shows until there is data, and blocks nothing; with `false` there is none.
 */
export function useManualLoad<T>(load: (signal: AbortSignal) => Promise<T | undefined>, waiting: string | false = '') {
  const record = ref() as Ref<T | undefined>
  const loading = ref(false)
  const failure = ref<Failure>()
  /** The server's reason for a refusal, else ''. */
  const reason = ref('')
  const place = useViewOrPage()
  const inFront = useInFront()
  let latest: AbortController | undefined
  let latestLoad: Promise<void> | undefined
  useUnmountSignal().addEventListener('abort', () => latest?.abort())

  const reload = () => (latestLoad = loadAnew())
  async function loadAnew(): Promise<void> {
    latest?.abort()
    const { signal } = (latest = new AbortController())
    loading.value = true
    const isEmpty = waiting !== false && record.value === undefined
    const indicator = isEmpty ? wait(waiting, { blocksTaps: false, place, shows: inFront }) : undefined
    signal.addEventListener('abort', () => indicator?.end())
    let fault: unknown
    const answer = await load(signal).catch(thrown => void (fault = thrown))
    if (signal !== latest.signal) return latestLoad
    if (signal.aborted) return
    indicator?.end()
    if (fault && inFront()) showLoadFault(fault, record.value !== undefined)
    reason.value = fault instanceof Refusal && fault.answer ? fault.message : ''
    loading.value = false
    failure.value = answer !== undefined ? undefined : isRetried(fault) ? 'unanswered' : 'refused'
    if (answer !== undefined) record.value = answer
  }
  useRetries(() => (loading.value ? undefined : failure.value), reload)
  return { record, loading, failed: computed(() => !!failure.value), reason, reload }
}

/** Like `useManualLoad`, but also loads immediately. */
export function useLoaded<T>(...reading: Parameters<typeof useManualLoad<T>>) {
  const read = useManualLoad<T>(...reading)
  read.reload()
  return read
}

/** Polls for somebody else's change: the returned function calls `reload` after pauses of 1, 5 and 30 seconds until `isDone`. */
export function usePolling(reload: () => Promise<unknown>, isDone: () => boolean) {
  const unmountSignal = useUnmountSignal()
  let asking = false
  return async () => {
    if (asking) return
    asking = true
    for (const delay of [1000, 5000, 30_000]) {
      await pause(delay)
      if (unmountSignal.aborted || isDone()) break
      await reload()
    }
    asking = false
  }
}

type Work<A extends unknown[]> = (...input: A) => Promise<unknown>

/**
 * Runs what a tap starts, and ignores further taps until it has ended. Meanwhile a waiting indicator blocks the page's content, but not
 * its title bar, the tab bar or the back key; with `false` there is none. If the task returns a function, that runs as soon as the page
 * is in front: messages, and opening or closing pages, belong there. The task itself isn't aborted when the page closes.
 */
export function useTask<A extends unknown[]>(task: Work<A>, waiting: MaybeRef<string> | false = '') {
  const place = useViewOrPage()
  const shows = useInFront()
  return useWork(task, () => (waiting === false ? { end() {} } : wait(waiting, { place, shows })))
}

/**
 * Like `useTask`, but blocks the whole app and the back key. For tasks whose result the user must not miss: payments, orders, bookings,
 * refunds, passwords, certification, publication, and forms whose text or photos go with their page.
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

function useWork<A extends unknown[]>(task: Work<A>, show: () => { end(): void }) {
  const running = ref(false)
  const unmountSignal = useUnmountSignal()
  const waitForFront = useWaitForFront()

  async function run(...input: A) {
    if (running.value || unmountSignal.aborted) return
    running.value = true
    try {
      const work = task(...input)
      const { end } = show()
      unmountSignal.addEventListener('abort', end)
      const finish = await work.finally(end)
      if (typeof finish === 'function' && !unmountSignal.aborted) {
        await waitForFront()
        const before = currentToast.value
        const finished = finish()
        // The next tap may come while a toast still shows.
        if (currentToast.value === before) await finished
        else outcome = currentToast.value
      }
    } catch (fault) {
      if (!unmountSignal.aborted) waitForFront().then(() => showFault(fault))
    }
    running.value = false
  }
  return { run, running }
}

/** The returned function waits until the calling page is in front. If the page closes before, its promise stays pending. */
export function useWaitForFront() {
  const scope = getCurrentScope()!
  const inFront = useInFront()
  return async () => {
    while (!inFront()) await new Promise(resolve => scope.run(() => watch(inFront, resolve, { once: true })))
  }
}

/** For messages that no tap of the user waits for: the returned function shows a toast only while the calling page is in front. */
export function useToastIfInFront() {
  const inFront = useInFront()
  return (...message: Parameters<typeof toast>) => {
    if (inFront()) toast(...message)
  }
}

/** Whether a form may be sent. Shows the first of the messages, if there is any. */
export function checksPass(faults: (string | false | undefined)[], tell: (text: string) => unknown = toast) {
  const fault = faults.find(Boolean)
  if (fault) tell(fault)
  return !fault
}
