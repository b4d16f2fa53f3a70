import { reactive, ref } from 'vue'
import { area } from '@/platform/screen'

interface Place {
  x: number
  y: number
}

const between = (least: number, value: number, most: number) => Math.min(most, Math.max(least, value))

/** Keeps the small picture on the screen after a drag. Places are px from its first one, at the upper right. */
export const resting = ({ x, y }: Place, { width, height }: { width: number; height: number }): Place => ({
  x: between(193 - width, x, 0),
  y: between(0, y, height - 244),
})

/** Dragging of the small picture. `dragged`: the last touch has moved it, so it was no tap. */
export function useDragging() {
  const place = reactive<Place>({ x: 0, y: 0 })
  const dragged = ref(false)
  let grip: Place | undefined

  function hold(event: PointerEvent) {
    ;(event.currentTarget as HTMLElement).setPointerCapture(event.pointerId)
    grip = { x: event.clientX - place.x, y: event.clientY - place.y }
    dragged.value = false
  }

  function drag(event: PointerEvent) {
    if (!grip) return
    const to = { x: event.clientX - grip.x, y: event.clientY - grip.y }
    // A tap may move a little too.
    if (!dragged.value && Math.hypot(to.x - place.x, to.y - place.y) < 8) return
    dragged.value = true
    Object.assign(place, to)
  }

  function drop() {
    grip = undefined
    Object.assign(place, resting(place, area))
  }

  return { place, dragged, hold, drag, drop }
}
