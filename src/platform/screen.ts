import { reactive } from 'vue'

/** In px: the heights of the status bar (`top`) and of the gesture bar (`bottom`), and the app's size. */
export const area = reactive({ top: 0, bottom: 0, width: 0, height: 0 })

/** Converts layout units, `--u` in the styles, to px. The app is 750 units wide. */
export const toPx = (units: number) => (units * area.width) / 750

/** Settles after the next frame has been drawn. */
export const nextFrame = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)))

/** Focuses a field. The keyboard opens only if this is called in a tap's handler. */
export const focus = (field: HTMLElement) => field.focus()

/** Keeps `area` up to date, and the style property `--keyboard`: the height that the soft keyboard covers. */
export function watchScreen() {
  const app = document.getElementById('app')!
  const update = () => {
    // The styles give the app the heights of both bars as its scroll padding.
    const style = getComputedStyle(app)
    Object.assign(area, {
      top: parseFloat(style.scrollPaddingTop) || 0,
      bottom: parseFloat(style.scrollPaddingBottom) || 0,
      width: app.clientWidth,
      height: app.clientHeight,
    })
  }
  update()
  addEventListener('resize', update)
  visualViewport?.addEventListener('resize', () => {
    const covered = innerHeight - visualViewport!.height * visualViewport!.scale
    app.style.setProperty('--keyboard', `${covered > 80 ? Math.round(covered) : 0}px`)
  })
}
