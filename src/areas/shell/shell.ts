import { inject, ref, watchEffect, type InjectionKey } from 'vue'
import { AppStore } from '@/store'

/** Methods that the shell calls on a tab. Each tab exposes those that it needs. */
export interface TabComponent {
  /** Loads what has never loaded; with `force` everything. */
  refreshPage?(force?: boolean): Promise<unknown> | void
  /** Like `refreshPage`, for "我的". */
  init?(force?: boolean): Promise<unknown> | void
  showNativeView?(): void
  /** Stops the hosted page's video and hides its web view. */
  hideNativeView?(): void
  refreshSubscribe?(): void
}

/** What the shell offers to its tabs. */
export interface Shell {
  switchTab(name: string): void
  /** Called by the first tab once it shows; the shell then creates the others. */
  settled(): void
}

export const shellKey: InjectionKey<Shell> = Symbol('shell')

/** `undefined` where a tab's component is a page of its own. */
export const useShell = () => inject(shellKey, undefined)

/** Becomes true when the tab is first selected. Always true where its component is a page of its own. */
export function useOpened(tab: string) {
  const opened = ref(!useShell())
  watchEffect(() => (opened.value ||= AppStore.tabName === tab))
  return opened
}
