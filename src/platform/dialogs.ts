import { computed, getCurrentScope, onScopeDispose, shallowReactive, shallowRef, toValue, type MaybeRef } from 'vue'
import { frontView } from './navigation/findView'
import { drop } from './lists'
import { pages, urgentPageShows, rememberTab, type Page, type ShownView } from './navigation/stack'

export interface Dialog {
  title?: string
  text?: string
  icon?: 'success' | 'error'
  /** Entries of a list to choose from, above its buttons. */
  entries?: string[]
  buttons: { text: string; colour?: string; answer: number | undefined }[]
  /** Closes the dialog. Without a choice it counts as cancelled. */
  answer(chosen?: number): void
}

const openDialogs = shallowReactive<Dialog[]>([])
/** The visible dialogs, the foremost last. During a call there are none. */
export const dialogs = computed(() => (urgentPageShows.value ? [] : openDialogs))

export const currentToast = shallowRef<{ text: string; icon?: 'success'; blocksTaps?: boolean; end(): void }>()

interface Wait {
  /** A `ref` can report progress. */
  text: MaybeRef<string>
  /** Whatever the indicator covers takes no touches. */
  blocksTaps: boolean
  /** The page or view that the indicator covers. By default it covers the whole app. */
  place?: Page | ShownView
  /** Hides the indicator while this is false, as in a tab that isn't selected. */
  shows?(): boolean
}

/** What the user is waiting for, the latest last. */
const waits = shallowReactive<Wait[]>([])

/** The waiting indicator of a page or view, or without `place` that of the whole app; `undefined` if it doesn't show. */
export function indicatorOf(place?: Page | ShownView) {
  const shown = waits.filter(wait => wait.place === place && (wait.shows?.() ?? true))
  if (!shown.length || (!place && urgentPageShows.value)) return
  return {
    text: shown.map(({ text }) => toValue(text)).findLast(Boolean) ?? '',
    blocksTaps: shown.some(({ blocksTaps }) => blocksTaps),
  }
}

/** Settles when the toast has disappeared. Its time runs only while the app can be seen, and begins anew with each return. */
export function toast(text: string, options: { icon?: 'success'; time?: number; blocksTaps?: boolean } = {}) {
  currentToast.value?.end()
  return new Promise<void>(resolve => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const startTime = () => {
      clearTimeout(timer)
      if (document.visibilityState === 'visible') timer = setTimeout(end, options.time ?? 2000)
    }
    const end = () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', startTime)
      if (currentToast.value === shown) currentToast.value = undefined
      resolve()
    }
    const shown = { text: String(text ?? ''), ...options, end }
    currentToast.value = shown
    document.addEventListener('visibilitychange', startTime)
    startTime()
  })
}

const show = (dialog: Omit<Dialog, 'answer'>) =>
  new Promise<number | undefined>(resolve => {
    const shown: Dialog = {
      ...dialog,
      answer(chosen) {
        drop(openDialogs, shown)
        resolve(chosen)
      },
    }
    openDialogs.push(shown)
  })

/** Returns true if its button has closed the alert, false if the back key has. */
export async function showAlert(text: string, options: { title?: string; button?: string; icon?: 'success' | 'error' } = {}) {
  const { button = '确定', ...look } = options
  return (await show({ text, ...look, buttons: [{ text: button, colour: 'var(--accent)', answer: 1 }] })) === 1
}

/** "Yes" is the right button. `yesFirst` puts it on the left, for questions that most people answer with "no". */
export async function ask(
  text: string,
  options: { title?: string; yes?: string; no?: string; yesFirst?: boolean; colours?: [no: string, yes: string] } = {},
) {
  const [colourOfNo, colourOfYes] = options.colours ?? ['', 'var(--accent)']
  const no = { text: options.no ?? '取消', colour: colourOfNo, answer: 0 }
  const yes = { text: options.yes ?? '确定', colour: colourOfYes, answer: 1 }
  const answer = await show({ text, title: options.title, buttons: options.yesFirst ? [yes, no] : [no, yes] })
  return answer === 1
}

/** Shows a list. Returns the index of the chosen entry, or `undefined` if the user cancels. */
export const choose = (entries: string[], options: { title?: string; cancel?: string } = {}) =>
  show({ title: options.title, entries, buttons: [{ text: options.cancel ?? '取消', answer: undefined }] })

/**
 * Shows the waiting indicator until `end` is called or the calling component unmounts. Without a `place` it covers the whole
 * app but its dialogs; over a page or view it leaves the title bar and the tab bar free. Pass `blocksTaps: false` for work that no
 * tap has started.
 */
export function wait(text: MaybeRef<string> = '', { blocksTaps = true, place, shows }: Partial<Wait> = {}) {
  const shown = { text, blocksTaps, place, shows }
  waits.push(shown)
  const end = () => drop(waits, shown)
  if (getCurrentScope()) onScopeDispose(end)
  return { end }
}

/** Shows the waiting indicator until the work has settled: over the page in front, or over `place`. */
export async function withIndicator<T>(work: Promise<T>, text: MaybeRef<string> = '', place = frontPlace()): Promise<T> {
  const waiting = wait(text, { place, shows: rememberTab() })
  try {
    return await work
  } finally {
    waiting.end()
  }
}

/** Never a call, which the user must be able to end. */
function frontPlace(): Page | ShownView | undefined {
  const page = pages.findLast(({ options }) => !options.urgent)
  return frontView(page) ?? page
}

/** For the back key. Returns whether a dialog was open. */
export function closeTopDialog() {
  const top = dialogs.value.at(-1)
  top?.answer()
  return !!top
}
