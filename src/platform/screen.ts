import { reactive } from 'vue'

/** The heights of the status bar and of the inset at the bottom, and the app's size, in px. */
export const area = reactive({ top: 0, bottom: 0, width: 0, height: 0 })

/** Layout units in px: 750 to the app's width. */
export const u = (units: number) => (units * area.width) / 750

/** Settles after the next frame has been drawn. */
export const drawn = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)))

/** Raises the keyboard; call it in the tap's handler. */
export const focus = (field: HTMLElement) => field.focus()

/** Keeps `area` and `--keyboard`, the height that the soft keyboard covers, as the screen changes. */
export function watchScreen() {
  const app = document.getElementById('app')!
  const read = () => {
    const style = getComputedStyle(app)
    Object.assign(area, {
      top: parseFloat(style.scrollPaddingTop) || 0,
      bottom: parseFloat(style.scrollPaddingBottom) || 0,
      width: app.clientWidth,
      height: app.clientHeight,
    })
  }
  read()
  addEventListener('resize', read)
  visualViewport?.addEventListener('resize', () => {
    const covered = innerHeight - visualViewport!.height * visualViewport!.scale
    app.style.setProperty('--keyboard', `${covered > 80 ? Math.round(covered) : 0}px`)
  })
}
