import { computed } from 'vue'
import { system } from './platform/app'
import { area, u } from './platform/screen'
import { write } from './platform/storage'

/** Where pages place their content, in px. A title bar below the status bar, in each layer. */
export const titleBar = { newer: system === 'android' ? 50 : 45, hybrid: 44 }
/** Bottom edge of a page's title bar. */
export const CustomBar = computed(() => area.top + titleBar.newer)
/** What tab pages keep free below for the tab bar. */
export const paddingBottom = computed(() => area.bottom + u(110))

/** Pages of the hybrid layer read these from the store. */
export function storeLayout() {
  write('statusBarHeight', String(area.top))
  write('headerHeight', String(area.top + titleBar.hybrid))
}
