import { watch } from 'vue'
import { dialogs } from '../dialogs'
import { foremost } from '../navigation/findView'
import { overlays, topPage } from '../navigation/stack'
import { area } from '../screen'

/** In ms. New pages slide in and ignore touches until then, so `elementFromPoint` can't find them. */
const ARRIVAL = 250

/**
 * The phone's clock lies over the head of the page. `tell` is called when that becomes dark or light, which the colour of its
 * text reveals.
 */
export function watchHead(tell: (dark: boolean) => void) {
  let told = false
  let timer: ReturnType<typeof setTimeout>

  function look() {
    const head = document.elementFromPoint(innerWidth / 2, Math.max(1, area.top / 2))
    if (!head || dialogs.value.length) return
    const [red, green, blue] =
      getComputedStyle(head)
        .color.match(/[\d.]+/g)
        ?.map(Number) ?? []
    const isDark = red + green + blue > 600
    if (isDark !== told) tell((told = isDark))
  }

  const lookSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(look, ARRIVAL)
  }
  watch(() => [foremost(topPage()), topPage(), overlays.size, dialogs.value.length], lookSoon, { immediate: true, flush: 'post' })
  for (const event of ['click', 'animationend']) addEventListener(event, lookSoon, true)
}
