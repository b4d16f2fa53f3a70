import { watch } from 'vue'
import { viewInFront } from './navigation/findView'
import { topPage } from './navigation/stack'

/**
 * Guards against accidental double taps: the second tap must not hit what the first one has opened. For half a second after a
 * tap, an invisible shield covers whatever newly appears under the finger. A control that still has the same label can be tapped
 * again, so keypads and steppers stay quick.
 */

/** In ms. */
const PAUSE = 500
/** In px: the greatest distance between the taps of a double tap. */
const REACH = 30
/** In px: a finger that moves further scrolls or drags. */
const SLOP = 8

const shield = document.createElement('div')
shield.ariaHidden = 'true'
shield.style.cssText = 'position: fixed; z-index: 9999; border-radius: 50%'
// The focused field keeps the focus, and with it the keyboard.
shield.onmousedown = event => event.preventDefault()

let last = { x: 0, y: 0, time: 0 }
let tapped: ReturnType<typeof identify> | undefined
let end = 0
let frame = 0

function identify(element: Element) {
  const control = element.closest('button, a, label, [tabindex]')
  return { thing: control ?? element, says: control && `${control.ariaLabel} ${control.ariaPressed} ${control.textContent}` }
}

function lay({ x, y }: { x: number; y: number } = last, reach = REACH) {
  Object.assign(shield.style, {
    left: `${x - reach}px`,
    top: `${y - reach}px`,
    width: `${2 * reach}px`,
    height: `${2 * reach}px`,
  })
  if (!shield.isConnected) document.body.append(shield)
}

function look() {
  if (shield.isConnected) return
  const found = document.elementFromPoint(last.x, last.y)
  if (!found || !tapped) return
  const { thing, says } = identify(found)
  if (thing !== tapped.thing || says !== tapped.says) lay()
}

function guard() {
  end = performance.now() + PAUSE
  frame ||= requestAnimationFrame(keepLooking)
}

function keepLooking() {
  frame = 0
  if (performance.now() >= end) return shield.remove()
  look()
  frame = requestAnimationFrame(keepLooking)
}

function press(event: PointerEvent) {
  const { clientX: x, clientY: y, timeStamp: time, target } = event
  const isSecond = target === shield || (!!tapped && time - last.time < PAUSE && Math.hypot(x - last.x, y - last.y) < REACH)
  if (isSecond) look()
  last = { x, y, time }
  if (isSecond && shield.isConnected) {
    lay()
    // On a busy phone the second tap may come before the shield was laid.
    if (target !== shield) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  } else {
    shield.remove()
    tapped = identify(target as Element)
  }
  guard()
}

function release({ timeStamp }: PointerEvent) {
  if (!tapped) return
  last.time = timeStamp
  guard()
}

/** A finger that scrolls or drags isn't a second tap. */
function move({ clientX, clientY }: PointerEvent) {
  if (Math.hypot(clientX - last.x, clientY - last.y) < SLOP) return
  tapped = undefined
  end = 0
  shield.remove()
}

export function guardTaps() {
  addEventListener('pointerdown', press, true)
  addEventListener('pointerup', release, true)
  addEventListener('pointermove', move, true)
  // The app can't see where an iframe was tapped, so the shield then covers the whole screen.
  watch(
    () => [topPage(), topPage() && viewInFront(topPage()!)],
    () => {
      if (!(document.activeElement instanceof HTMLIFrameElement)) return
      lay({ x: 0, y: 0 }, 5000)
      guard()
    },
  )
}
