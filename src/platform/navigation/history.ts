import { watch } from 'vue'

/**
 * The browser's back button is the phone's back key. Its history mirrors how deep the app is: one entry a layer
 * (page, opened view, dialog, picker), which holds the layer's number and nothing else.
 */

const current = (): number => history.state?.layer ?? 0

/** The layer of the entry that the browser stands at. */
let at = 0
let depth = () => 0
let pressed = () => {}
/** The app's own steps back, while they are under way. */
let steps: Promise<unknown> | undefined

export function mirrorDepth(layers: () => number, onPress: () => void) {
  depth = layers
  pressed = onPress
  at = current()
  if (!history.state) history.replaceState({ layer: 0 }, '')
  addEventListener('popstate', () => steps || arrive(at))
  watch(depth, follow, { flush: 'sync', immediate: true })
}

/** Further back than expected: somebody has pressed the key. */
function arrive(expected: number) {
  const back = current() < expected
  at = current()
  if (!back) return follow()
  pressed()
  // What the key has not closed by then has its entry again.
  setTimeout(follow)
}

/** What opens has its entry at once, for the key may be pressed at any time. Steps back wait: who closes often opens the next. */
function follow() {
  if (steps) return
  writeMissing()
  if (at > depth()) setTimeout(goBack)
}

/** The browser refuses entries that come too fast; the next change catches up. */
function writeMissing() {
  while (at < depth()) {
    try {
      history.pushState({ layer: at + 1 }, '')
    } catch {
      return
    }
    if (current() === at) return
    at = current()
  }
}

async function goBack() {
  const [from, to] = [at, depth()]
  if (steps || from <= to) return
  steps = (window.navigation ? traverse(window.navigation, from - to) : go(to - from)).catch(() => {
    // Overtaken by another step of the browser's.
  })
  await steps
  steps = undefined
  if (current() === from) writeMissing()
  else arrive(to)
}

/** Links followed inside a frame leave entries that outlive it, so steps are counted in entries of the app's own document. */
async function traverse(navigation: Navigation, layers: number) {
  const target = navigation.entries()[navigation.currentEntry!.index - layers]
  await navigation.traverseTo(target.key).finished
}

const go = (steps: number) =>
  new Promise(resolve => {
    addEventListener('popstate', resolve, { once: true })
    setTimeout(resolve, 500)
    history.go(steps)
  })

/** A page that came into sight during a step back would have no entry yet: it waits for this. */
export const stepsUnderWay = () => steps

/** For who leaves the document: a step that is still under way would call that off. */
export async function historyRests() {
  for (let tries = 0; tries < 50 && (steps || at !== depth()); tries++) await new Promise(resolve => setTimeout(resolve, 10))
}

/** Steps back as the browser's button does: inside a frame that has gone on, else in the app. */
export const stepBack = () => history.back()
