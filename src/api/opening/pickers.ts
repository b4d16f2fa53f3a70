import { pages, usePage, usePlace, type Given, type PagePicks } from '@/platform/pages'
import { copy } from '@/platform/settings'
import { openRoute, openWindow } from './openers'

/** Pages that are opened to pick something: an area's `params.ts` says what they hand back. */

type Picker = keyof PagePicks & string

/** Callbacks that take the choice, by the signal of the page that was opened for it. */
const callbacks = new WeakMap<AbortSignal, (picked?: unknown) => void>()

/** Returns the signal that aborts when the opened page closes. */
async function openForSignal(address: string, params?: object) {
  if (!address.startsWith('/')) return (await openWindow(address, { extras: params }))?.signal
  await openRoute(address, params)
  return pages.findLast(({ route }) => route === address)?.ending.signal
}

/** Opens a page of either layer. Settles with the choice, or with `undefined` once the page has closed without one. */
export async function openPicker<A extends Picker>(address: A, ...[params]: Given<A>) {
  const signal = await openForSignal(address, params)
  if (!signal || signal.aborted) return
  return new Promise<PagePicks[A] | undefined>(resolve => {
    callbacks.set(signal, picked => resolve(picked as PagePicks[A]))
    signal.addEventListener('abort', () => resolve(undefined))
  })
}

/**
 * For a page that was opened to pick something. The returned function hands a deep copy of the choice to the opener and closes the
 * page. If a link has opened the page, the function only closes it.
 */
export function usePicker<A extends Picker>() {
  const { page, view } = usePlace()
  const { leave } = usePage()
  return (picked: PagePicks[A]) => {
    callbacks.get(view?.signal ?? page.ending.signal)?.(copy(picked))
    // Pages that this one is still opening don't appear any more.
    if (!view) page.wasLeft = true
    return leave()
  }
}
