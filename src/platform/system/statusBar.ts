import { SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { watch } from 'vue'
import { dialogs } from '../dialogs'
import { foremost } from '../navigation/findView'
import { overlays, topPage } from '../navigation/stack'
import { area } from '../screen'

/** In ms. New pages slide in and ignore touches until then, so `elementFromPoint` can't find them. */
const ARRIVAL = 250

/**
 * The phone's clock lies over the head of the page: its icons become light over a dark head. The colour of the head's text
 * tells which it is.
 */
export function keepClockReadable() {
  let wasDark = false
  let timer: ReturnType<typeof setTimeout>

  function look() {
    const head = document.elementFromPoint(innerWidth / 2, Math.max(1, area.top / 2))
    if (!head || dialogs.value.length) return
    const [red, green, blue] = (getComputedStyle(head).color.match(/\d+/g) ?? []).map(Number)
    const isDark = red + green + blue > 600
    if (isDark === wasDark) return
    wasDark = isDark
    SystemBars.setStyle({ style: isDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light, bar: SystemBarType.StatusBar })
  }

  const lookSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(look, ARRIVAL)
  }
  watch(() => [foremost(topPage()), topPage(), overlays.size, dialogs.value.length], lookSoon, { immediate: true, flush: 'post' })
  for (const event of ['click', 'animationend']) addEventListener(event, lookSoon, true)
}
