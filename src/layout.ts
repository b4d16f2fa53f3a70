import { computed } from 'vue'
import { system } from './platform/app'
import { area, toPx } from './platform/screen'

/** On iPhones the title bars of the newer layer are lower. */
export function setTitleBarHeight() {
  if (system === 'ios') document.documentElement.style.setProperty('--title-bar', '45px')
}

/** In px: the space for the tab bar that tab pages leave free at their bottom. */
export const paddingBottom = computed(() => area.bottom + toPx(110))
