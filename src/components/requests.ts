import { ref, shallowRef, type Ref } from 'vue'
import type { ApiResponse } from '@/api/records'
import { RequestFailure } from '@/api/http'
import { during, toast } from '@/platform/dialogs'

/** What a page does with requests. */

/** For a request that rejects: the client may have told the user already. */
export function report(fault: unknown): undefined {
  if (!(fault instanceof RequestFailure)) console.error(fault)
  else if (fault.told) return
  toast('接口请求异常')
}

const shown = <T>(work: Promise<T>, waiting: string | false) => (waiting === false ? work : during(work, waiting))

/** Reads as the page opens and at `reload()`. Only the latest call's answer counts; a failed reload keeps what is shown. */
export function useLoaded<T>(load: () => Promise<T | undefined>, waiting: string | false = '') {
  const record = shallowRef<T>()
  const loading = ref(false)
  const failed = ref(false)
  let latest = 0

  async function reload() {
    const call = ++latest
    loading.value = true
    const answer = await shown(load(), waiting).catch(fault => void (call === latest && report(fault)))
    if (call !== latest) return
    loading.value = false
    failed.value = answer === undefined
    if (answer !== undefined) record.value = answer
  }
  reload()
  return { record, loading, failed, reload } as {
    record: Ref<T | undefined>
    loading: Ref<boolean>
    failed: Ref<boolean>
    reload(): Promise<void>
  }
}

/** What a tap starts: a second tap while it runs is ignored, and the page is blocked until it has ended, however it ends. */
export function useTask<A extends unknown[]>(task: (...input: A) => Promise<unknown>, waiting: string | false = '') {
  const running = ref(false)
  async function run(...input: A) {
    if (running.value) return
    running.value = true
    await shown(task(...input), waiting).catch(report)
    running.value = false
  }
  return { run, running }
}

/** Tells why the server refused: its own text, else the page's. */
export function refused(answer: ApiResponse, otherwise = '接口请求异常', tell: (text: string) => unknown = toast): undefined {
  tell(answer.error_msg || answer.msg || otherwise)
}

/** The checks of a form in their order: the first that fails is told, and nothing is sent. */
export function passes(faults: (string | false | undefined)[], tell: (text: string) => unknown = toast) {
  const fault = faults.find(Boolean)
  if (fault) tell(fault)
  return !fault
}
