import { reactive, ref } from 'vue'
import { area } from '@/platform/screen'

interface Offset {
  x: number
  y: number
}

const between = (least: number, value: number, most: number) => Math.min(most, Math.max(least, value))

/** In px. The size of the small picture in a video call, with a margin of 20 on each side. */
const SPACE = { width: 193, height: 244 }

/** Keeps the small picture on the screen after a drag. Offsets are in px, from its initial position at the upper right. */
export const keepOnScreen = ({ x, y }: Offset, { width, height }: { width: number; height: number }): Offset => ({
  x: between(SPACE.width - width, x, 0),
  y: between(0, y, height - SPACE.height),
})

/** Lets a finger drag the small picture. `dragged`: the last touch has moved the picture, so it was no tap. */
export function useDragging() {
  const offset = reactive<Offset>({ x: 0, y: 0 })
  const dragged = ref(false)
  let grip: Offset | undefined

  function hold(event: PointerEvent) {
    ;(event.currentTarget as HTMLElement).setPointerCapture(event.pointerId)
    grip = { x: event.clientX - offset.x, y: event.clientY - offset.y }
    dragged.value = false
  }

  function drag(event: PointerEvent) {
    if (!grip) return
    const to = { x: event.clientX - grip.x, y: event.clientY - grip.y }
    // A tap may move a little too.
    if (!dragged.value && Math.hypot(to.x - offset.x, to.y - offset.y) < 8) return
    dragged.value = true
    Object.assign(offset, to)
  }

  function drop() {
    grip = undefined
    Object.assign(offset, keepOnScreen(offset, area))
  }

  return { offset, dragged, hold, drag, drop }
}
