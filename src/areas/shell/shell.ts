import { inject, ref, watchEffect, type InjectionKey } from 'vue'
import { AppStore } from '@/store'

/** What the tab shell may ask of a tab; each offers what it needs, by `defineExpose`. */
export interface TabComponent {
  /** With force the tab reloads its content, without it at least what it has never loaded. */
  refreshPage?(force?: boolean): Promise<unknown> | void
  /** The same for "我的". */
  init?(force?: boolean): Promise<unknown> | void
  showNativeView?(): void
  /** Stops the hosted page's video and hides its web view. */
  hideNativeView?(): void
  refreshSubscribe?(): void
}

/** What a tab may ask of the shell. */
export interface Shell {
  switchTab(name: string): void
  /** The first tab stands: the others may be made. */
  settled(): void
}

export const shellKey: InjectionKey<Shell> = Symbol('shell')

/** Nothing where a tab stands as a page of its own. */
export const useShell = () => inject(shellKey, undefined)

/** True from the moment on when a tab is first selected, or stands as a page of its own. */
export function useOpened(tab: string) {
  const opened = ref(!useShell())
  watchEffect(() => (opened.value ||= AppStore.tabName === tab))
  return opened
}
