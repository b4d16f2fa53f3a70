import { inject, onScopeDispose, ref, watch, type MaybeRef, type Ref } from 'vue'
import { Refusal, report } from '@/api/answers'
import { hybrid, newer } from '@/api/requests'
import { during, toast, toasted, wait } from '@/platform/dialogs'
import { onEvent } from '@/platform/events'
import { onBack, useInFront } from '@/platform/pages'
import { pageKey, viewKey } from '@/platform/navigation/stack'
import { pause } from '@/shared/times'

/** What a page does with requests. Both end with the page, view or part that calls them: after that they tell nobody anything. */

/** Aborted when the component that calls it ends. */
export function useEnding() {
  const ending = new AbortController()
  onScopeDispose(() => ending.abort())
  return ending.signal
}

/** `get` and `post` as the layer asks that the page belongs to. */
export const useServer = () => (inject(viewKey, undefined) ? hybrid : newer)

/** `again` tries what a server has refused until the user proved who they are: to the city, the wallet or the charging operator. */
export function onAdmitted(again: () => unknown) {
  onEvent('signedIn', again)
  onEvent('walletUnlocked', again)
  onEvent('chargeLinked', again)
}

/**
 * Reads at `reload()`. Only the latest call's answer counts, and the signal ends requests that it has overtaken; a failed
 * reload keeps what is shown. The indicator shows while a page in front has nothing else to show, and leaves the way back open;
 * `false`: never.
 */
export function useReading<T>(load: (signal: AbortSignal) => Promise<T | undefined>, waiting: string | false = '') {
  const record = ref() as Ref<T | undefined>
  const loading = ref(false)
  const failed = ref(false)
  /** Why the server has refused, which another try may not change; '' if it hasn't. */
  const reason = ref('')
  const ending = useEnding()
  const inFront = useInFront()
  let latest: AbortController | undefined
  let indicator: { end(): void } | undefined
  const hide = () => indicator?.end()
  ending.addEventListener('abort', () => latest?.abort())
  watch(inFront, shows => shows || hide())

  async function reload() {
    latest?.abort()
    const { signal } = (latest = new AbortController())
    signal.addEventListener('abort', hide)
    loading.value = true
    if (waiting !== false && record.value === undefined && inFront()) indicator = wait(waiting, { blocks: false })
    let refused = ''
    const answer = await load(signal).catch(fault => {
      if (fault instanceof Refusal && fault.answer) refused = fault.message
      if (!signal.aborted) report(fault)
    })
    if (signal.aborted) return
    hide()
    reason.value = refused
    loading.value = false
    failed.value = answer === undefined
    if (answer !== undefined) record.value = answer
  }
  onAdmitted(() => failed.value && reload())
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

/**
 * What a tap starts: a second tap while it runs is ignored, and the page is blocked until it has ended, however it ends; the back
 * key waits too, so that nobody misses what became of it. What was sent runs on when its page has gone. A function that the task
 * returns runs once it has ended, unless the page has gone.
 */
export function useTask<A extends unknown[]>(
  task: (...input: A) => Promise<unknown>,
  waiting: MaybeRef<string> | false = '',
  { holds = true } = {},
) {
  const running = ref(false)
  const ending = useEnding()
  let underWay = false
  if (holds && waiting !== false && inject(pageKey, undefined)) onBack(() => underWay)

  /** The page shows that something is on its way, and stays. */
  async function watched(asked: Promise<unknown>) {
    underWay = true
    try {
      return await during(asked, waiting || '', ending)
    } finally {
      underWay = false
    }
  }

  async function run(...input: A) {
    if (running.value || ending.aborted) return
    running.value = true
    try {
      const asked = task(...input)
      const lastWord = await (waiting === false ? asked : watched(asked))
      if (typeof lastWord === 'function' && !ending.aborted) {
        const before = toasted.value
        const said = lastWord()
        // Nobody has to wait for a toast.
        if (toasted.value === before) await said
      }
    } catch (fault) {
      if (!ending.aborted) report(fault)
    }
    running.value = false
  }
  return { run, running }
}

/** What a tap looks up. It is the same, but who goes back meanwhile has lost nothing, and may. */
export const useLookUp = <A extends unknown[]>(task: (...input: A) => Promise<unknown>, waiting?: MaybeRef<string> | false) =>
  useTask(task, waiting, { holds: false })

/** The checks of a form in their order: the first that fails is told, and nothing is sent. */
export function passes(faults: (string | false | undefined)[], tell: (text: string) => unknown = toast) {
  const fault = faults.find(Boolean)
  if (fault) tell(fault)
  return !fault
}
