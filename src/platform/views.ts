import { inject } from 'vue'
import { findView, frontView, hybridPage } from './navigation/findView'
import { frameFor } from './navigation/frames'
import { loadPage } from './navigation/viewFiles'
import { topPage, viewKey, type View } from './navigation/stack'
import type { PageParams, Taken } from './pages'

/**
 * Web views are boxes within a page of the newer layer, or over it. What a view shows depends on its address:
 *
 * - a page of the hybrid layer (`src/hybrid`): its component
 * - a page of the main server: an iframe, which exchanges messages with the app (`navigation/bridge.ts`)
 * - another website: an iframe that gets no data from the app, if `VITE_FRAMED` lists its origin. Otherwise it opens in a browser
 *   window of its own, and the view closes when the user returns from there
 * - a document (PDF, Word, Excel): a browser window of its own
 * - anything else is refused
 *
 * Opening an address again over the same page, by the same name, brings its view to the front unchanged, unless `evenIfOpen` is set.
 */

export { open, type Opening } from './navigation/openView'
export { default as WebView } from './navigation/WebView.vue'
export type { View } from './navigation/stack'

/** Finds a view by its name, or by the end of its page's address. */
export const find = (name: string): View | undefined => findView(name)

/** The topmost visible view of the top page. */
export const top = (): View | undefined => frontView(topPage())

/** Whether a web view can show this address. */
export const canShow = (address: string) => !!(hybridPage(address) || frameFor(address))

/** Loads a hybrid page in advance, so that it opens at once later. */
export async function prepare(address: string) {
  const page = hybridPage(address)
  if (page) await loadPage(page)
}

/** Returns the web view that shows the calling page of the hybrid layer. */
export function useView<E extends keyof PageParams | object = Record<string, string>>() {
  const view = inject(viewKey)
  if (!view) throw new Error('Only within a web view')
  return view as Omit<typeof view, 'extras'> & { extras: Taken<E> }
}
