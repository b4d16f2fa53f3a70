import { pages, usePage, usePlace, type Given, type PagePicks } from '@/platform/pages'
import { copy } from '@/platform/settings'
import { openRoute, openWindow } from './openers'

/** Pages that are opened to pick something: an area's `params.ts` says what they hand back. */

type Picker = keyof PagePicks & string

/** By the signals of the open pages: who waits for what is picked there. */
const waiting = new WeakMap<AbortSignal, (picked?: unknown) => void>()

async function opened(address: string, params?: object) {
  if (!address.startsWith('/')) return (await openWindow(address, { extras: params }))?.signal
  await openRoute(address, params)
  return pages.findLast(({ route }) => route === address)?.ending.signal
}

/** Opens a page of either layer. Settles with what was picked there, or with nothing once it has closed without a choice. */
export async function openPicker<A extends Picker>(address: A, ...[params]: Given<A>) {
  const signal = await opened(address, params)
  if (!signal || signal.aborted) return
  return new Promise<PagePicks[A] | undefined>(resolve => {
    waiting.set(signal, picked => resolve(picked as PagePicks[A]))
    signal.addEventListener('abort', () => resolve(undefined))
  })
}

/** For such a page: the function hands its choice to the opener, and closes it. If a link has opened the page, it only closes. */
export function usePicker<A extends Picker>() {
  const { page, view } = usePlace()
  const { leave } = usePage()
  return (picked: PagePicks[A]) => {
    waiting.get(view?.signal ?? page.ending.signal)?.(copy(picked))
    // What it was still opening doesn't come.
    if (!view) page.left = true
    return leave()
  }
}
