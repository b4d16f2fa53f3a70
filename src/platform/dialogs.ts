import { computed, getCurrentScope, onScopeDispose, shallowReactive, shallowRef, toValue, type MaybeRef } from 'vue'
import { foremost } from './navigation/findView'
import { drop } from './lists'
import { interrupted, topPage, type Place } from './navigation/stack'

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

const open = shallowReactive<Dialog[]>([])
/** The dialogs that show, the foremost last. */
export const dialogs = computed(() => (interrupted.value ? [] : open))

export const toasted = shallowRef<{ text: string; icon?: 'success'; blocks?: boolean; end(): void }>()

interface Wait {
  /** A `ref` can report progress. */
  text: MaybeRef<string>
  /** Whatever the indicator covers takes no touches. */
  blocks: boolean
  /** The page or view that has to wait; without one all do. */
  place?: Place
  /** Hides the indicator while this is false, as in a tab that isn't selected. */
  shows?(): boolean
}

/** All waits under way, the latest last. */
const waits = shallowReactive<Wait[]>([])

/** The state of that place's waiting indicator; `undefined` if it doesn't show. */
export function indicatorOf(place?: Place) {
  const here = waits.filter(wait => wait.place === place && (wait.shows?.() ?? true))
  if (!here.length || (!place && interrupted.value)) return
  return { text: here.map(({ text }) => toValue(text)).findLast(Boolean) ?? '', blocks: here.some(({ blocks }) => blocks) }
}

/** Settles when the toast has gone. */
export function toast(text: string, options: { icon?: 'success'; time?: number; blocks?: boolean } = {}) {
  toasted.value?.end()
  return new Promise<void>(resolve => {
    const end = () => {
      clearTimeout(timer)
      if (toasted.value === shown) toasted.value = undefined
      resolve()
    }
    const timer = setTimeout(end, options.time ?? 2000)
    const shown = { text: String(text ?? ''), ...options, end }
    toasted.value = shown
  })
}

const show = (dialog: Omit<Dialog, 'answer'>) =>
  new Promise<number | undefined>(resolve => {
    const shown: Dialog = {
      ...dialog,
      answer(chosen) {
        drop(open, shown)
        resolve(chosen)
      },
    }
    open.push(shown)
  })

/** Returns whether its button has closed it, not the back key. */
export async function showAlert(text: string, options: { title?: string; button?: string; icon?: 'success' | 'error' } = {}) {
  const { button = '确定', ...look } = options
  return (await show({ text, ...look, buttons: [{ text: button, colour: 'var(--accent)', answer: 1 }] })) === 1
}

/** "Yes" is the right button. `yesFirst` puts it on the left, for questions that most people answer with "no". */
export async function ask(
  text: string,
  options: { title?: string; yes?: string; no?: string; yesFirst?: boolean; colours?: [no: string, yes: string] } = {},
) {
  const [grey, red] = options.colours ?? ['', 'var(--accent)']
  const no = { text: options.no ?? '取消', colour: grey, answer: 0 }
  const yes = { text: options.yes ?? '确定', colour: red, answer: 1 }
  const answer = await show({ text, title: options.title, buttons: options.yesFirst ? [yes, no] : [no, yes] })
  return answer === 1
}

/** Returns the index of the chosen entry. */
export const choose = (entries: string[], options: { title?: string; cancel?: string } = {}) =>
  show({ title: options.title, entries, buttons: [{ text: options.cancel ?? '取消', answer: undefined }] })

/**
 * Shows the waiting indicator until `end` is called or the calling component unmounts. Without a `place` it lies over everything;
 * over a page or view it leaves the title bar, the tab bar and the back key free. Pass `blocks: false` for what no tap has
 * started.
 */
export function wait(text: MaybeRef<string> = '', { blocks = true, place, shows }: Partial<Wait> = {}) {
  const standing = { text, blocks, place, shows }
  waits.push(standing)
  const end = () => drop(waits, standing)
  if (getCurrentScope()) onScopeDispose(end)
  return { end }
}

/** Shows the indicator over the page in front, or over `place`, until the work has settled. */
export async function during<T>(work: Promise<T>, text: MaybeRef<string> = '', place = frontPlace()): Promise<T> {
  const waiting = wait(text, { place })
  try {
    return await work
  } finally {
    waiting.end()
  }
}

function frontPlace(): Place | undefined {
  const page = topPage()
  return foremost(page) ?? page
}

/** For the back key. Returns whether a dialog was open. */
export function closeTopDialog() {
  const top = dialogs.value.at(-1)
  top?.answer()
  return !!top
}
