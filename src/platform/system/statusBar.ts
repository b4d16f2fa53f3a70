import { watch } from 'vue'
import { dialogs } from '../dialogs'
import { foremost } from '../navigation/findView'
import { overlays, topPage } from '../navigation/stack'
import { area } from '../screen'

/** In ms, for what moves into sight, and takes no touches until it has arrived. */
const ARRIVAL = 250

/**
 * A phone's clock lies over the head of what shows, and is to be read there: `tell` hears whether that head is dark, which its
 * light text shows.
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
