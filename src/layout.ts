import { computed } from 'vue'
import { system } from './platform/app'
import { area, u } from './platform/screen'

/** Title bars are lower on iPhones. */
export function lowerTitleBars() {
  if (system === 'ios') document.documentElement.style.setProperty('--title-bar', '45px')
}

/** What tab pages keep free below for the tab bar, in px. */
export const paddingBottom = computed(() => area.bottom + u(110))
