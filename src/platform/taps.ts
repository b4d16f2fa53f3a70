import { watch } from 'vue'
import { coveringView } from './navigation/findView'
import { topPage } from './navigation/stack'

/**
 * Guards against accidental double taps: the second tap must not hit what the first one has opened. For half a second after a
 * tap, an invisible shield covers whatever newly appears under the finger. A control that still has the same label can be tapped
 * again, so keypads and steppers stay quick.
 */

/** In ms: the longest time between the taps of a double tap. */
const DOUBLE_TAP_TIME = 500
/** In ms: the longest time between taps in haste, of which there may be more than two. */
const HASTE = 300
/** In px: the greatest distance between the taps of a double tap. */
const DOUBLE_TAP_DISTANCE = 30
/** In px: a finger that moves further scrolls or drags. */
const MAX_MOVE = 8

const shield = document.createElement('div')
shield.ariaHidden = 'true'
shield.style.cssText = 'position: fixed; z-index: 9999; border-radius: 50%'
// The focused field keeps the focus, and with it the keyboard.
shield.onmousedown = event => event.preventDefault()
// A swallowed tap prolongs the guard only for taps in haste.
shield.onclick = ({ timeStamp }) => void (isSwallowed && (guardedUntil = Math.max(guardedBefore, timeStamp + HASTE)))

let lastTap = { x: 0, y: 0, time: 0 }
/** The control that the last tap has hit. */
let tapped: ReturnType<typeof identify> | undefined
let guardedUntil = 0
/** The shield has swallowed the latest tap. */
let isSwallowed = false
/** Until when the shield would have stayed without the swallowed tap. */
let guardedBefore = 0
/** The ID of the requested animation frame. */
let frame = 0

/** What a tap on the element hits, and the label that the user sees there. */
function identify(element: Element) {
  // The rows of a picker's wheel move under the finger.
  const control = element.closest('.van-picker__columns') ?? element.closest('button, a, label, [tabindex]')
  return { target: control ?? element, label: control && `${control.ariaLabel} ${control.ariaPressed} ${control.textContent}` }
}

function showShield({ x, y }: { x: number; y: number } = lastTap, radius = DOUBLE_TAP_DISTANCE) {
  Object.assign(shield.style, {
    left: `${x - radius}px`,
    top: `${y - radius}px`,
    width: `${2 * radius}px`,
    height: `${2 * radius}px`,
  })
  if (!shield.isConnected) document.body.append(shield)
}

/** Lays the shield over whatever has newly appeared under the finger. */
function checkElement() {
  if (shield.isConnected) return
  const found = document.elementFromPoint(lastTap.x, lastTap.y)
  if (!found || !tapped) return
  const { target, label } = identify(found)
  if (target !== tapped.target || label !== tapped.label) showShield()
}

function guard() {
  guardedUntil = performance.now() + DOUBLE_TAP_TIME
  frame ||= requestAnimationFrame(checkEachFrame)
}

function checkEachFrame() {
  frame = 0
  if (performance.now() >= guardedUntil) return shield.remove()
  checkElement()
  frame = requestAnimationFrame(checkEachFrame)
}

function press(event: PointerEvent) {
  const { clientX: x, clientY: y, timeStamp: time, target } = event
  const isSecond =
    target === shield ||
    (!!tapped && time - lastTap.time < DOUBLE_TAP_TIME && Math.hypot(x - lastTap.x, y - lastTap.y) < DOUBLE_TAP_DISTANCE)
  if (isSecond) checkElement()
  isSwallowed = isSecond && shield.isConnected
  lastTap = { x, y, time: isSwallowed ? lastTap.time : time }
  if (isSwallowed) {
    guardedBefore = guardedUntil
    showShield()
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
  if (!isSwallowed) lastTap.time = timeStamp
  guard()
}

/** A finger that scrolls or drags isn't a second tap. */
function move({ clientX, clientY }: PointerEvent) {
  if (Math.hypot(clientX - lastTap.x, clientY - lastTap.y) < MAX_MOVE) return
  tapped = undefined
  guardedUntil = 0
  shield.remove()
}

export function guardTaps() {
  addEventListener('pointerdown', press, true)
  addEventListener('pointerup', release, true)
  addEventListener('pointermove', move, true)
  // The app can't see where an iframe was tapped, so the shield then covers the whole screen.
  watch(
    () => [topPage(), topPage() && coveringView(topPage()!)],
    () => {
      if (!(document.activeElement instanceof HTMLIFrameElement)) return
      showShield({ x: 0, y: 0 }, 5000)
      guard()
    },
  )
}
