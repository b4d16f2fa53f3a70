import { SystemBars, SystemBarsStyle, SystemBarType } from '@capacitor/core'
import { watch } from 'vue'
import { dialogs } from '../dialogs'
import { frontView } from '../navigation/findView'
import { overlays, topPage } from '../navigation/stack'
import { area } from '../screen'

/** In ms. `elementFromPoint` finds a new page only after this time, when it has slid in. */
const SLIDE_TIME = 250

/**
 * The phone's clock lies over the top of the page, so it has to be light over a dark page. If the page's text is light there, the
 * page is dark.
 */
export function keepClockReadable() {
  let wasDark = false
  let timer: ReturnType<typeof setTimeout>

  function update() {
    const topElement = document.elementFromPoint(innerWidth / 2, Math.max(1, area.top / 2))
    if (!topElement || dialogs.value.length) return
    const [red, green, blue] = (getComputedStyle(topElement).color.match(/\d+/g) ?? []).map(Number)
    const isDark = red + green + blue > 600
    if (isDark === wasDark) return
    wasDark = isDark
    SystemBars.setStyle({ style: isDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light, bar: SystemBarType.StatusBar })
  }

  const updateSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(update, SLIDE_TIME)
  }
  watch(() => [frontView(topPage()), topPage(), overlays.size, dialogs.value.length], updateSoon, {
    immediate: true,
    flush: 'post',
  })
  for (const event of ['click', 'animationend']) addEventListener(event, updateSoon, true)
}
