import { inject, ref, watchEffect, type InjectionKey } from 'vue'
import { AppStore } from '@/store'

/** How the tab shell, the page `/pages/index/IndexMenu` with the tab bar, works together with the components of its tabs. */

/** Methods that the shell calls on a tab. Each tab exposes those that it needs. */
export interface TabComponent {
  /** Loads data that the tab doesn't have yet; with `force`, reloads everything. */
  refreshPage?(force?: boolean): Promise<unknown> | void
  /** Like `refreshPage`, for "我的". */
  init?(force?: boolean): Promise<unknown> | void
  /** The tab has been selected. Retries what has failed to load. */
  showNativeView?(): void
  /** Another tab has been selected. Stops the video of the page that this tab hosts. */
  hideNativeView?(): void
  /** Reloads the news columns. The resident may have subscribed to one on another page. */
  refreshSubscribe?(): void
}

/** What the shell offers to its tabs. */
export interface Shell {
  switchTab(name: string): void
  /** The first tab calls this once its content shows. The shell then creates the other tabs. */
  firstTabShown(): void
}

export const shellKey: InjectionKey<Shell> = Symbol('shell')

/** `undefined` if the tab's component has been opened as a page of its own. */
export const useShell = () => inject(shellKey, undefined)

/** Becomes true when the tab is first selected. Always true if the tab's component has been opened as a page of its own. */
export function useOpened(tab: string) {
  const wasOpened = ref(!useShell())
  watchEffect(() => (wasOpened.value ||= AppStore.tabName === tab))
  return wasOpened
}
