import { inject } from 'vue'
import { findView, foremost, packagePage } from './navigation/findView'
import { frameFor } from './navigation/frames'
import { loadPage } from './navigation/viewFiles'
import { topPage, viewKey, type View } from './navigation/stack'
import type { PageParams, Taken } from './pages'

/**
 * Web views: boxes within a newer page, or over it, that show what their address names.
 *
 * - a page of the package (`src/hybrid`): its component, with the store, the session and the other views
 * - a page of the main server: a frame that speaks with the app by `navigation/bridge.ts`
 * - another website: a frame that learns nothing, if `VITE_FRAMED` names its origin; else a window of its own, and coming back from
 *   it counts as `closed`
 * - a document (PDF, Word, Excel): a window of its own
 * - anything else: nothing, it is refused
 *
 * A view that is opened again over the same newer page comes to the front as it stands, unless `fresh` is set.
 */

export { open, type Opening } from './navigation/openView'
export { default as WebView } from './navigation/WebView.vue'
export type { View } from './navigation/stack'

/** By its name, or by the end of its page's address. */
export const find = (name: string): View | undefined => findView(name)

/** The view in front, if one is visible. */
export const top = (): View | undefined => foremost(topPage())

/** Whether a web view can show this address. */
export const canShow = (address: string) => !!(packagePage(address) || frameFor(address))

/** Loads a page of the package in advance, so that it shows at once later. */
export async function prepare(address: string) {
  const page = packagePage(address)
  if (page) await loadPage(page)
}

/** For a page that is shown in a web view. */
export function useView<E extends keyof PageParams | object = Record<string, string>>() {
  const view = inject(viewKey)
  if (!view) throw new Error('Only within a web view')
  return view as Omit<typeof view, 'extras'> & { extras: Taken<E> }
}
